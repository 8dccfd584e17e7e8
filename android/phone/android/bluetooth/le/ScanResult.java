package android.bluetooth.le;

import android.bluetooth.BluetoothDevice;

public final class ScanResult {
  private final String name;

  ScanResult(String name) {
    this.name = name;
  }

  public BluetoothDevice getDevice() {
    return new BluetoothDevice(null);
  }

  public ScanRecord getScanRecord() {
    return new ScanRecord(name);
  }
}
