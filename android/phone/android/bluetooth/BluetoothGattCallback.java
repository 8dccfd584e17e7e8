package android.bluetooth;

public abstract class BluetoothGattCallback {
  public void onConnectionStateChange(BluetoothGatt gatt, int status, int state) {}

  public void onServicesDiscovered(BluetoothGatt gatt, int status) {}

  public void onCharacteristicWrite(
      BluetoothGatt gatt, BluetoothGattCharacteristic entry, int status) {}
}
