package android.bluetooth;

import java.util.UUID;

public class BluetoothGattCharacteristic {
  public static final int PROPERTY_READ = 2;
  public static final int PROPERTY_WRITE_NO_RESPONSE = 4;
  public static final int PROPERTY_WRITE = 8;
  public static final int WRITE_TYPE_DEFAULT = 2;

  byte[] value;

  public UUID getUuid() {
    return UUID.fromString("0000ff02-0000-1000-8000-00805f9b34fb");
  }

  public int getProperties() {
    return PROPERTY_WRITE | PROPERTY_WRITE_NO_RESPONSE;
  }

  public void setWriteType(int type) {}

  public boolean setValue(byte[] bytes) {
    value = bytes;
    return true;
  }
}
