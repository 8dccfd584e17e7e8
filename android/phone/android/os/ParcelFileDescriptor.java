package android.os;

import java.io.File;
import java.io.FileNotFoundException;

public class ParcelFileDescriptor {
  public final File file;

  private ParcelFileDescriptor(File file) {
    this.file = file;
  }

  public static ParcelFileDescriptor open(File file, int mode) throws FileNotFoundException {
    return new ParcelFileDescriptor(file);
  }

  public static int parseMode(String mode) {
    return 0;
  }
}
