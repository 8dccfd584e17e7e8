package android.content.res;

import java.io.FileNotFoundException;
import java.io.IOException;
import java.io.InputStream;
import java.util.zip.ZipEntry;
import java.util.zip.ZipFile;
import phone.Played;

/** Reads from the finished package. */
public final class AssetManager {
  private static final ZipFile PACKAGE = Played.openPackage();

  public InputStream open(String name) throws IOException {
    ZipEntry file = PACKAGE.getEntry("assets/" + name);
    if (file == null) throw new FileNotFoundException(name);
    return PACKAGE.getInputStream(file);
  }
}
