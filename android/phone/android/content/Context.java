package android.content;

import android.content.pm.PackageManager;
import android.content.res.AssetManager;
import android.content.res.Resources;
import android.os.Build;
import java.io.File;
import phone.Played;

public class Context {
  public static final String CLIPBOARD_SERVICE = "clipboard";
  public static final int MODE_PRIVATE = 0;
  public static final int RECEIVER_EXPORTED = 2;

  public AssetManager getAssets() {
    needWindow();
    return new AssetManager();
  }

  public Resources getResources() {
    needWindow();
    return new Resources();
  }

  public File getCacheDir() {
    needWindow();
    return Played.folder;
  }

  public Context getApplicationContext() {
    needWindow();
    return this;
  }

  public PackageManager getPackageManager() {
    needWindow();
    return new PackageManager();
  }

  public String getPackageName() {
    needWindow();
    return "velmo.manager";
  }

  public ContentResolver getContentResolver() {
    needWindow();
    return new ContentResolver();
  }

  public Object getSystemService(String name) {
    needWindow();
    return new ClipboardManager();
  }

  public SharedPreferences getSharedPreferences(String name, int mode) {
    needWindow();
    return Played.preferences;
  }

  public int checkSelfPermission(String permission) {
    needWindow();
    return Played.allowed.contains(permission) ? PackageManager.PERMISSION_GRANTED : -1;
  }

  public Intent registerReceiver(BroadcastReceiver ear, IntentFilter filter) {
    if (Build.VERSION.SDK_INT >= Build.VERSION_CODES.TIRAMISU) {
      throw new SecurityException("One of RECEIVER_EXPORTED or RECEIVER_NOT_EXPORTED is needed");
    }
    return registerReceiver(ear, filter, 0);
  }

  public Intent registerReceiver(BroadcastReceiver ear, IntentFilter filter, int flags) {
    Played.ears.put(ear, filter);
    return null;
  }

  public void unregisterReceiver(BroadcastReceiver ear) {
    if (Played.ears.remove(ear) == null) throw new IllegalArgumentException("Not registered");
  }

  /** An activity can do nothing before it has been created. */
  private static void needWindow() {
    if (Played.context == null) throw new NullPointerException("The activity has no context yet");
  }
}
