package velmo.manager;

import android.content.ContentProvider;
import android.content.ContentValues;
import android.content.Context;
import android.database.Cursor;
import android.database.MatrixCursor;
import android.net.Uri;
import android.os.ParcelFileDescriptor;
import android.provider.OpenableColumns;
import android.webkit.MimeTypeMap;
import java.io.File;
import java.io.FileNotFoundException;

/** Files that another program may use for as long as it is asked to: photos, documents, updates. */
public final class SharedFiles extends ContentProvider {
  private static final String ADDRESS = "content://velmo.manager.files/";
  /** Milliseconds. By then, whoever was to use a file has done so. */
  private static final long LIFE = 24 * 3_600_000;

  static File create(Context context, String name) {
    File file = fileOf(context, name);
    File[] others = file.getParentFile().listFiles();
    for (File other : others == null ? new File[0] : others) {
      if (other.lastModified() < System.currentTimeMillis() - LIFE) other.delete();
    }
    return file;
  }

  static File fileOf(Context context, String name) {
    File folder = new File(context.getCacheDir(), "shared");
    folder.mkdirs();
    return new File(folder, new File(name).getName());
  }

  static Uri addressOf(File file) {
    return Uri.parse(ADDRESS + Uri.encode(file.getName()));
  }

  static String typeOf(String name) {
    String ending = name.substring(name.lastIndexOf('.') + 1).toLowerCase();
    String type = MimeTypeMap.getSingleton().getMimeTypeFromExtension(ending);
    return type == null ? "application/octet-stream" : type;
  }

  private File fileOf(Uri address) {
    return fileOf(getContext(), String.valueOf(address.getLastPathSegment()));
  }

  @Override
  public boolean onCreate() {
    return true;
  }

  @Override
  public ParcelFileDescriptor openFile(Uri address, String mode) throws FileNotFoundException {
    return ParcelFileDescriptor.open(fileOf(address), ParcelFileDescriptor.parseMode(mode));
  }

  @Override
  public String getType(Uri address) {
    return typeOf(fileOf(address).getName());
  }

  @Override
  public Cursor query(
      Uri address, String[] wanted, String where, String[] values, String order) {
    File file = fileOf(address);
    String[] columns = {OpenableColumns.DISPLAY_NAME, OpenableColumns.SIZE};
    MatrixCursor facts = new MatrixCursor(columns);
    facts.addRow(new Object[] {file.getName(), file.length()});
    return facts;
  }

  @Override
  public Uri insert(Uri address, ContentValues values) {
    throw new UnsupportedOperationException();
  }

  @Override
  public int delete(Uri address, String where, String[] values) {
    throw new UnsupportedOperationException();
  }

  @Override
  public int update(Uri address, ContentValues values, String where, String[] whereValues) {
    throw new UnsupportedOperationException();
  }
}
