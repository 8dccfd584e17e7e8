package velmo.manager;

import android.bluetooth.BluetoothDevice;
import android.bluetooth.BluetoothGatt;
import android.bluetooth.BluetoothGattCallback;
import android.bluetooth.BluetoothGattCharacteristic;
import android.bluetooth.BluetoothGattService;
import android.bluetooth.BluetoothProfile;
import android.content.Context;
import android.util.Base64;
import java.util.HashMap;
import java.util.Map;
import java.util.UUID;
import java.util.concurrent.atomic.AtomicReference;
import org.json.JSONArray;
import org.json.JSONObject;

/** One device, asked one thing at a time. Whatever fails or takes too long ends the connection. */
final class LowEnergyConnection extends BluetoothGattCallback {
  static final String LOST = "蓝牙未连接";
  /** Milliseconds. */
  private static final long LONGEST_TRY = 15_000;
  private static final long LONGEST_WRITE = 10_000;

  /** What the device has yet to answer. */
  private final AtomicReference<Question> waiting = new AtomicReference<>();
  private final BluetoothGatt device;
  /** What the operator is told when the connection breaks. */
  private volatile String reason = "连接蓝牙失败";

  LowEnergyConnection(Context context, BluetoothDevice found, Question question) throws Exception {
    waiting.set(question);
    // Of printers that speak both kinds of Bluetooth, the phone might choose the other.
    device = found.connectGatt(context, false, this, BluetoothDevice.TRANSPORT_LE);
    if (device == null) throw new Question.Refusal(reason);
    endWithQuestion(question, LONGEST_TRY);
  }

  void write(Question question) throws Exception {
    JSONObject about = question.about;
    BluetoothGattService service = device.getService(UUID.fromString(about.getString("service")));
    UUID name = UUID.fromString(about.getString("characteristic"));
    BluetoothGattCharacteristic entry = service == null ? null : service.getCharacteristic(name);
    if (entry == null) throw new Question.Refusal("蓝牙不支持写入数据");
    // Otherwise the phone answers as soon as the bytes are on their way.
    if (has(entry, BluetoothGattCharacteristic.PROPERTY_WRITE)) {
      entry.setWriteType(BluetoothGattCharacteristic.WRITE_TYPE_DEFAULT);
    }
    entry.setValue(Base64.decode(about.getString("bytes"), Base64.DEFAULT));
    waiting.set(question);
    endWithQuestion(question, LONGEST_WRITE);
    if (!device.writeCharacteristic(entry)) throw new Question.Refusal(LOST);
  }

  void close() {
    end(device);
  }

  private void end(BluetoothGatt gatt) {
    Question question = waiting.getAndSet(null);
    if (question != null) question.fail(reason);
    gatt.disconnect();
    gatt.close();
  }

  /** A late answer would else be taken for that to the next question. */
  private void endWithQuestion(final Question question, long limit) {
    question.onClose(new Runnable() {
      @Override
      public void run() {
        if (waiting.get() == question) close();
      }
    });
    question.limit(limit);
  }

  @Override
  public void onConnectionStateChange(BluetoothGatt gatt, int status, int state) {
    boolean isOpen = state == BluetoothProfile.STATE_CONNECTED;
    if (status != BluetoothGatt.GATT_SUCCESS || !isOpen || !gatt.discoverServices()) end(gatt);
  }

  @Override
  public void onServicesDiscovered(BluetoothGatt gatt, int status) {
    JSONArray services = new JSONArray();
    for (BluetoothGattService service : gatt.getServices()) services.put(factsOf(service));
    hear(gatt, status, services);
  }

  @Override
  public void onCharacteristicWrite(
      BluetoothGatt gatt, BluetoothGattCharacteristic entry, int status) {
    hear(gatt, status, null);
  }

  private void hear(BluetoothGatt gatt, int status, Object answer) {
    if (status != BluetoothGatt.GATT_SUCCESS) {
      end(gatt);
      return;
    }
    reason = LOST;
    Question question = waiting.getAndSet(null);
    if (question != null) question.answer(answer);
  }

  private static JSONObject factsOf(BluetoothGattService service) {
    JSONArray entries = new JSONArray();
    for (BluetoothGattCharacteristic entry : service.getCharacteristics()) {
      Map<String, Object> facts = new HashMap<>();
      facts.put("uuid", entry.getUuid().toString());
      facts.put("reads", has(entry, BluetoothGattCharacteristic.PROPERTY_READ));
      facts.put("writes", has(entry, BluetoothGattCharacteristic.PROPERTY_WRITE
          | BluetoothGattCharacteristic.PROPERTY_WRITE_NO_RESPONSE));
      entries.put(new JSONObject(facts));
    }
    Map<String, Object> facts = new HashMap<>();
    facts.put("uuid", service.getUuid().toString());
    facts.put("characteristics", entries);
    return new JSONObject(facts);
  }

  private static boolean has(BluetoothGattCharacteristic entry, int properties) {
    return (entry.getProperties() & properties) != 0;
  }
}
