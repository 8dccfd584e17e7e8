package android.bluetooth;

import android.bluetooth.le.BluetoothLeScanner;
import android.content.Intent;
import java.util.Collections;
import java.util.Set;
import phone.Played;

/** Knows one printer, which the test switches on and off. */
public final class BluetoothAdapter {
  public static final String ACTION_DISCOVERY_FINISHED =
      "android.bluetooth.adapter.action.DISCOVERY_FINISHED";
  public static final String ACTION_DISCOVERY_STARTED =
      "android.bluetooth.adapter.action.DISCOVERY_STARTED";
  public static final String ACTION_REQUEST_ENABLE =
      "android.bluetooth.adapter.action.REQUEST_ENABLE";
  public static final String ACTION_STATE_CHANGED =
      "android.bluetooth.adapter.action.STATE_CHANGED";

  public static BluetoothAdapter getDefaultAdapter() {
    return new BluetoothAdapter();
  }

  public boolean isEnabled() {
    return Played.isBluetoothOn;
  }

  public Set<BluetoothDevice> getBondedDevices() {
    return Collections.singleton(new BluetoothDevice("Printer"));
  }

  public BluetoothDevice getRemoteDevice(String address) {
    return new BluetoothDevice("Printer");
  }

  public boolean startDiscovery() {
    Played.broadcast(new Intent(ACTION_DISCOVERY_STARTED));
    Played.broadcast(about(BluetoothDevice.ACTION_FOUND, null));
    Played.broadcast(about(BluetoothDevice.ACTION_NAME_CHANGED, "Printer"));
    Played.broadcast(new Intent(ACTION_DISCOVERY_FINISHED));
    return true;
  }

  private static Intent about(String action, String name) {
    Intent news = new Intent(action);
    news.extras.put(BluetoothDevice.EXTRA_DEVICE, new BluetoothDevice(name));
    return news;
  }

  public BluetoothLeScanner getBluetoothLeScanner() {
    return isEnabled() ? new BluetoothLeScanner() : null;
  }

  public boolean cancelDiscovery() {
    return true;
  }
}
