package velmo.manager;

import android.Manifest;
import android.bluetooth.BluetoothAdapter;
import android.os.Build;
import android.provider.Settings;

/** The phone's Bluetooth, once the operator allows its use. */
final class Bluetooth {
  /** The app asks the operator something at this one. */
  static final String OFF = "蓝牙未打开";
  static final String NO_SEARCH = "搜索失败，请稍后重试";
  static final String NO_LOCATION = "请先打开手机的位置信息，再搜索蓝牙设备";

  private Bluetooth() {}

  static BluetoothAdapter adapter(MainActivity window) throws Exception {
    if (Build.VERSION.SDK_INT >= Build.VERSION_CODES.S
        && !window.isAllowed(
            Manifest.permission.BLUETOOTH_CONNECT, Manifest.permission.BLUETOOTH_SCAN)) {
      throw new Question.Refusal("没有使用蓝牙的权限，请在手机的应用设置中允许");
    }
    BluetoothAdapter adapter = BluetoothAdapter.getDefaultAdapter();
    if (adapter == null) throw new Question.Refusal("此设备没有蓝牙");
    return adapter;
  }

  static BluetoothAdapter switchedOn(MainActivity window) throws Exception {
    BluetoothAdapter adapter = adapter(window);
    if (!adapter.isEnabled()) throw new Question.Refusal(OFF);
    return adapter;
  }

  static BluetoothAdapter forSearch(MainActivity window) throws Exception {
    BluetoothAdapter adapter = switchedOn(window);
    if (Build.VERSION.SDK_INT < Build.VERSION_CODES.S
        && !window.isAllowed(Manifest.permission.ACCESS_FINE_LOCATION)) {
      throw new Question.Refusal("搜索蓝牙设备需要位置权限，请在手机的应用设置中允许");
    }
    return adapter;
  }

  /** Before Android 12, phones may find nothing while it is off, and don't say so. */
  static boolean needsLocation(MainActivity window) {
    return Build.VERSION.SDK_INT < Build.VERSION_CODES.S
        && Settings.Secure.getInt(window.getContentResolver(), Settings.Secure.LOCATION_MODE, 0)
            == Settings.Secure.LOCATION_MODE_OFF;
  }
}
