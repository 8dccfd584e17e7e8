package android.bluetooth.le;

public final class ScanRecord {
  private final String name;

  ScanRecord(String name) {
    this.name = name;
  }

  public String getDeviceName() {
    return name;
  }
}
