package android.bluetooth;

import android.bluetooth.le.BluetoothLeScanner;
import android.util.Base64;
import java.util.Collections;
import java.util.List;
import java.util.UUID;
import java.util.concurrent.ExecutorService;
import java.util.concurrent.Executors;
import phone.Played;

/** A label printer, which goes out of reach after as many bytes as the test says. */
public final class BluetoothGatt implements BluetoothProfile {
  public static final int GATT_SUCCESS = 0;
  private static final int GATT_ERROR = 133;
  private static final int MOST_BYTES = 20;

  private final BluetoothGattCallback ear;
  private final BluetoothGattService service = new BluetoothGattService();
  private final ExecutorService radio = Executors.newSingleThreadExecutor();
  private volatile boolean isKnown;
  private volatile boolean isBusy;
  private volatile boolean isClosed;

  BluetoothGatt(BluetoothGattCallback ear) {
    this.ear = ear;
    later(() -> {
      boolean isThere = Played.printerPatience > 0 && Played.isPrinterOn;
      // Many phones can't do both at once.
      if (isThere && !BluetoothLeScanner.isSearching()) ear.onConnectionStateChange(this, GATT_SUCCESS, STATE_CONNECTED);
      else ear.onConnectionStateChange(this, GATT_ERROR, STATE_DISCONNECTED);
    });
  }

  /** Who has closed the connection hears nothing more. */
  private void later(Runnable news) {
    radio.execute(() -> {
      if (!isClosed) news.run();
    });
  }

  public boolean discoverServices() {
    later(() -> {
      isKnown = true;
      ear.onServicesDiscovered(this, GATT_SUCCESS);
    });
    return true;
  }

  public List<BluetoothGattService> getServices() {
    return isKnown ? Collections.singletonList(service) : Collections.emptyList();
  }

  public BluetoothGattService getService(UUID name) {
    return isKnown && name.equals(service.getUuid()) ? service : null;
  }

  /** Takes one piece at a time. */
  public boolean writeCharacteristic(BluetoothGattCharacteristic entry) {
    byte[] piece = entry.value;
    if (isClosed || isBusy || piece.length > MOST_BYTES) return false;
    isBusy = true;
    later(() -> {
      isBusy = false;
      if (Played.printerPatience < piece.length) {
        ear.onConnectionStateChange(this, GATT_SUCCESS, STATE_DISCONNECTED);
        return;
      }
      Played.printerPatience -= piece.length;
      Played.tell("printed", Base64.encodeToString(piece, Base64.NO_WRAP));
      ear.onCharacteristicWrite(this, entry, GATT_SUCCESS);
    });
    return true;
  }

  public void disconnect() {}

  public void close() {
    if (isKnown && !isClosed) Played.tell("released", true);
    isClosed = true;
  }
}
