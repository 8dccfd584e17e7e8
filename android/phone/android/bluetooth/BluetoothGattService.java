package android.bluetooth;

import java.util.Collections;
import java.util.List;
import java.util.UUID;

public class BluetoothGattService {
  static final UUID PRINTING = UUID.fromString("0000ff00-0000-1000-8000-00805f9b34fb");
  private final BluetoothGattCharacteristic entry = new BluetoothGattCharacteristic();

  public UUID getUuid() {
    return PRINTING;
  }

  public List<BluetoothGattCharacteristic> getCharacteristics() {
    return Collections.singletonList(entry);
  }

  public BluetoothGattCharacteristic getCharacteristic(UUID name) {
    return name.equals(entry.getUuid()) ? entry : null;
  }
}
