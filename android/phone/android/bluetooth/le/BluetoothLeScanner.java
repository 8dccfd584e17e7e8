package android.bluetooth.le;

import phone.Played;

public final class BluetoothLeScanner {
  public void startScan(ScanCallback ear) {
    // Devices report again and again, the first time perhaps without their names.
    for (String name : new String[] {null, "Label printer", "Label printer"}) {
      Played.onWindowThread(() -> ear.onScanResult(1, new ScanResult(name)));
    }
  }

  public void stopScan(ScanCallback ear) {}
}
