package android.bluetooth;

import android.os.Parcelable;
import java.util.UUID;

public final class BluetoothDevice implements Parcelable {
  public static final String ACTION_FOUND = "android.bluetooth.device.action.FOUND";
  public static final String EXTRA_DEVICE = "android.bluetooth.device.extra.DEVICE";

  public String getAddress() {
    return "00:11:22:33:44:55";
  }

  public String getName() {
    return "Printer";
  }

  public BluetoothSocket createRfcommSocketToServiceRecord(UUID service) {
    return new BluetoothSocket(this);
  }
}
