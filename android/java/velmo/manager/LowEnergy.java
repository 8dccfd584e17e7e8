package velmo.manager;

import android.bluetooth.BluetoothAdapter;
import android.bluetooth.BluetoothDevice;
import android.bluetooth.le.BluetoothLeScanner;
import android.bluetooth.le.ScanCallback;
import android.bluetooth.le.ScanRecord;
import android.bluetooth.le.ScanResult;
import android.content.BroadcastReceiver;
import android.content.Context;
import android.content.Intent;
import java.util.HashMap;
import java.util.HashSet;
import java.util.Map;
import java.util.Set;
import org.json.JSONObject;

/** Devices that take bytes by Bluetooth Low Energy, as label printers do. */
final class LowEnergy {
  private final MainActivity window;
  private LowEnergyConnection connection;
  private volatile Runnable endOfSearch;

  LowEnergy(MainActivity window) {
    this.window = window;
  }

  /** Ends only when the page stops it, or the phone does. */
  void search(final Question question) throws Exception {
    final BluetoothAdapter adapter = Bluetooth.forSearch(window);
    if (Bluetooth.needsLocation(window)) throw new Question.Refusal(Bluetooth.NO_LOCATION);
    final BluetoothLeScanner scanner = adapter.getBluetoothLeScanner();
    if (scanner == null) throw new Question.Refusal(Bluetooth.NO_SEARCH);
    final ScanCallback ear = new ScanCallback() {
      /** Devices report several times a second. */
      private final Set<String> told = new HashSet<>();

      @Override
      public void onScanResult(int kind, ScanResult result) {
        String name = nameOf(result);
        String address = result.getDevice().getAddress();
        if (name == null || !told.add(address)) return;
        Map<String, String> facts = new HashMap<>();
        facts.put("deviceId", address);
        facts.put("name", name);
        question.tell(new JSONObject(facts));
      }

      @Override
      public void onScanFailed(int error) {
        question.fail(Bluetooth.NO_SEARCH);
      }
    };
    // Without Bluetooth, a search finds nothing more, and doesn't say so.
    Phone.listen(window, question, new BroadcastReceiver() {
      @Override
      public void onReceive(Context context, Intent news) {
        if (!adapter.isEnabled()) question.fail(Bluetooth.OFF);
      }
    }, BluetoothAdapter.ACTION_STATE_CHANGED);
    Runnable end = new Runnable() {
      @Override
      public void run() {
        if (adapter.isEnabled()) scanner.stopScan(ear);
      }
    };
    scanner.startScan(ear);
    endOfSearch = end;
    question.onClose(end);
  }

  private static String nameOf(ScanResult result) {
    ScanRecord record = result.getScanRecord();
    String name = record == null ? null : record.getDeviceName();
    return name == null ? result.getDevice().getName() : name;
  }

  synchronized void connect(Question question) throws Exception {
    BluetoothAdapter adapter = Bluetooth.switchedOn(window);
    close();
    // Some phones can't connect while they search. What the page has stopped may still be going on.
    if (endOfSearch != null) endOfSearch.run();
    BluetoothDevice device = adapter.getRemoteDevice(question.about.getString("deviceId"));
    connection = new LowEnergyConnection(window, device, question);
  }

  synchronized void write(Question question) throws Exception {
    Bluetooth.switchedOn(window);
    if (connection == null) throw new Question.Refusal(LowEnergyConnection.LOST);
    connection.write(question);
  }

  synchronized void close() {
    if (connection != null) connection.close();
    connection = null;
  }
}
