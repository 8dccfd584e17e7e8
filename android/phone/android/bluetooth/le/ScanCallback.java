package android.bluetooth.le;

public abstract class ScanCallback {
  public void onScanResult(int kind, ScanResult result) {}

  public void onScanFailed(int error) {}
}
