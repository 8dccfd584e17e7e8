package android.content.pm;

import java.io.IOException;
import java.nio.file.Files;
import java.nio.file.Paths;

public class PackageManager {
  public static final int PERMISSION_GRANTED = 0;

  /** A package that a test has served holds nothing but its name, as JSON. */
  public PackageInfo getPackageArchiveInfo(String path, int flags) {
    try {
      PackageInfo app = new PackageInfo();
      app.packageName = new String(Files.readAllBytes(Paths.get(path))).replace("\"", "");
      return app;
    } catch (IOException unreadable) {
      return null;
    }
  }
}
