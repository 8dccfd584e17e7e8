package android.bluetooth;

import android.content.Context;
import android.os.Parcelable;
import java.util.UUID;

public final class BluetoothDevice implements Parcelable {
  public static final String ACTION_FOUND = "android.bluetooth.device.action.FOUND";
  public static final String ACTION_NAME_CHANGED = "android.bluetooth.device.action.NAME_CHANGED";
  public static final String EXTRA_DEVICE = "android.bluetooth.device.extra.DEVICE";
  public static final int TRANSPORT_LE = 2;

  private final String name;

  public BluetoothDevice(String name) {
    this.name = name;
  }

  public String getAddress() {
    return "00:11:22:33:44:55";
  }

  public String getName() {
    return name;
  }

  public BluetoothSocket createRfcommSocketToServiceRecord(UUID service) {
    return new BluetoothSocket(this);
  }

  public BluetoothGatt connectGatt(
      Context context, boolean waits, BluetoothGattCallback ear, int transport) {
    return new BluetoothGatt(ear);
  }
}
