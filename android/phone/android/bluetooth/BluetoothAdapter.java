package android.bluetooth;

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

  public static BluetoothAdapter getDefaultAdapter() {
    return new BluetoothAdapter();
  }

  public boolean isEnabled() {
    return Played.isBluetoothOn;
  }

  public Set<BluetoothDevice> getBondedDevices() {
    return Collections.singleton(new BluetoothDevice());
  }

  public BluetoothDevice getRemoteDevice(String address) {
    return new BluetoothDevice();
  }

  public boolean startDiscovery() {
    Intent found = new Intent(BluetoothDevice.ACTION_FOUND);
    found.extras.put(BluetoothDevice.EXTRA_DEVICE, new BluetoothDevice());
    Played.broadcast(new Intent(ACTION_DISCOVERY_STARTED));
    Played.broadcast(found);
    Played.broadcast(new Intent(ACTION_DISCOVERY_FINISHED));
    return true;
  }

  public boolean cancelDiscovery() {
    return true;
  }
}
