package android.content;

import android.database.Cursor;
import android.net.Uri;
import android.os.ParcelFileDescriptor;
import java.io.FileNotFoundException;
import phone.Played;

public abstract class ContentProvider {
  public final Context getContext() {
    return Played.context;
  }

  public abstract boolean onCreate();

  public ParcelFileDescriptor openFile(Uri address, String mode) throws FileNotFoundException {
    throw new FileNotFoundException();
  }

  public abstract String getType(Uri address);

  public abstract Cursor query(
      Uri address, String[] wanted, String where, String[] values, String order);

  public abstract Uri insert(Uri address, ContentValues values);

  public abstract int delete(Uri address, String where, String[] values);

  public abstract int update(
      Uri address, ContentValues values, String where, String[] whereValues);
}
