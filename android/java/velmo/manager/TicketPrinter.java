package velmo.manager;

import android.bluetooth.BluetoothAdapter;
import android.bluetooth.BluetoothDevice;
import android.bluetooth.BluetoothSocket;
import android.content.BroadcastReceiver;
import android.content.Context;
import android.content.Intent;
import android.util.Base64;
import java.io.IOException;
import java.util.HashMap;
import java.util.Map;
import java.util.UUID;
import java.util.concurrent.atomic.AtomicReference;
import org.json.JSONArray;
import org.json.JSONObject;

/** Receipt printers, whose Bluetooth connection plays a serial one. */
final class TicketPrinter {
  private static final UUID SERIAL = UUID.fromString("00001101-0000-1000-8000-00805f9b34fb");
  // The app asks the operator something at this one.
  private static final String NOT_CONNECTED = "尚未连接设备";
  /** Milliseconds. */
  private static final long LONGEST_SEARCH = 20_000;
  /** A printer that is new to the phone asks for its code first. */
  private static final long LONGEST_TRY = 40_000;
  private static final int PIECE = 1024;
  /** Printers take no more than they can print, and a ticket may be metres long. */
  private static final long LONGEST_PIECE = 30_000;

  private final MainActivity window;
  /** The latest one, which may still be on its way. */
  private final AtomicReference<BluetoothSocket> connection = new AtomicReference<>();

  TicketPrinter(MainActivity window) {
    this.window = window;
  }

  void ask(String name, Question question) throws Exception {
    switch (name) {
      case "pairedPrinters":
        question.answer(paired());
        return;
      case "searchPrinters":
        search(question);
        return;
      case "connectPrinter":
        connect(question, question.about.getString("btAddress"));
        return;
      case "connectedPrinter":
        BluetoothSocket open = connection.get();
        boolean isOpen = open != null && open.isConnected();
        question.answer(isOpen ? open.getRemoteDevice().getAddress() : null);
        return;
      case "disconnectPrinter":
        disconnect();
        question.answer(null);
        return;
      case "print":
        print(question, Base64.decode(question.about.getString("bytes"), Base64.DEFAULT));
        return;
      case "turnOnBluetooth":
        Bluetooth.adapter(window);
        question.answer(window.start(new Intent(BluetoothAdapter.ACTION_REQUEST_ENABLE)) != null);
        return;
      default:
        throw new IllegalArgumentException(name);
    }
  }

  private JSONArray paired() throws Exception {
    JSONArray printers = new JSONArray();
    for (BluetoothDevice device : Bluetooth.switchedOn(window).getBondedDevices()) {
      printers.put(factsOf(device));
    }
    return printers;
  }

  private static JSONObject factsOf(BluetoothDevice device) {
    Map<String, String> facts = new HashMap<>();
    facts.put("btAddress", device.getAddress());
    facts.put("btName", device.getName() == null ? device.getAddress() : device.getName());
    return new JSONObject(facts);
  }

  private void search(final Question question) throws Exception {
    final BluetoothAdapter adapter = Bluetooth.forSearch(window);
    final BroadcastReceiver ear = new BroadcastReceiver() {
      private boolean hasBegun;

      @Override
      public void onReceive(Context context, Intent news) {
        switch (news.getAction()) {
          case BluetoothAdapter.ACTION_DISCOVERY_STARTED:
            hasBegun = true;
            return;
          case BluetoothAdapter.ACTION_DISCOVERY_FINISHED:
            // An earlier search may end only now.
            if (hasBegun) question.answer(null);
            return;
          default:
            BluetoothDevice found = news.getParcelableExtra(BluetoothDevice.EXTRA_DEVICE);
            question.tell(factsOf(found));
        }
      }
    };
    adapter.cancelDiscovery();
    // Older printers tell their name only once they have been found.
    Phone.listen(window, question, ear, BluetoothAdapter.ACTION_DISCOVERY_STARTED,
        BluetoothAdapter.ACTION_DISCOVERY_FINISHED, BluetoothDevice.ACTION_FOUND,
        BluetoothDevice.ACTION_NAME_CHANGED);
    question.onClose(new Runnable() {
      @Override
      public void run() {
        adapter.cancelDiscovery();
      }
    });
    question.limit(LONGEST_SEARCH);
    if (!adapter.startDiscovery()) {
      boolean needsLocation = Bluetooth.needsLocation(window);
      throw new Question.Refusal(needsLocation ? Bluetooth.NO_LOCATION : Bluetooth.NO_SEARCH);
    }
  }

  private void connect(Question question, String address) throws Exception {
    BluetoothAdapter adapter = Bluetooth.switchedOn(window);
    // A search would slow the connection down.
    adapter.cancelDiscovery();
    BluetoothSocket socket =
        adapter.getRemoteDevice(address).createRfcommSocketToServiceRecord(SERIAL);
    replaceBy(socket);
    Use use = new Use(socket);
    question.onClose(use);
    question.limit(LONGEST_TRY);
    try {
      socket.connect();
    } catch (IOException refused) {
      throw new Question.Refusal("连接失败");
    }
    use.isDone = true;
    // The page may have gone by now.
    if (!question.answer(null)) close(socket);
  }

  /** One ticket at a time, or their lines would mix. */
  private synchronized void print(Question question, byte[] ticket) throws Exception {
    Bluetooth.switchedOn(window);
    BluetoothSocket socket = connection.get();
    if (socket == null || !socket.isConnected()) throw new Question.Refusal(NOT_CONNECTED);
    Use use = new Use(socket);
    question.onClose(use);
    int sent = 0;
    try {
      for (; sent < ticket.length; sent += PIECE) {
        question.limit(LONGEST_PIECE);
        socket.getOutputStream().write(ticket, sent, Math.min(PIECE, ticket.length - sent));
      }
    } catch (IOException lost) {
      // Only a ticket of which nothing has been printed may be sent again unasked.
      throw new Question.Refusal(sent == 0 ? NOT_CONNECTED : "打印中断，小票可能不完整");
    }
    use.isDone = true;
    question.answer(null);
  }

  /** Ends with its question: a call that nobody waits for any longer would hold its thread for good. */
  private static final class Use implements Runnable {
    private final BluetoothSocket socket;
    volatile boolean isDone;

    Use(BluetoothSocket socket) {
      this.socket = socket;
    }

    @Override
    public void run() {
      if (!isDone) close(socket);
    }
  }

  void disconnect() {
    replaceBy(null);
  }

  /** Also ends an attempt to connect that is still going on. */
  private void replaceBy(BluetoothSocket next) {
    BluetoothSocket before = connection.getAndSet(next);
    if (before != null) close(before);
  }

  private static void close(BluetoothSocket socket) {
    try {
      socket.close();
    } catch (IOException closed) {
      // It needn't be closed any more.
    }
  }
}
