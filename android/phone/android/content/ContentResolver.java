package android.content;

import android.net.Uri;
import java.io.ByteArrayOutputStream;
import java.io.OutputStream;
import phone.Played;

/** The album. */
public class ContentResolver {
  public final Uri insert(Uri address, ContentValues facts) {
    return Uri.parse(address + "/1");
  }

  public final OutputStream openOutputStream(Uri address) {
    return new ByteArrayOutputStream() {
      @Override
      public void close() {
        Played.tell("picture", size());
      }
    };
  }

  public final int delete(Uri address, String where, String[] values) {
    return 1;
  }
}
