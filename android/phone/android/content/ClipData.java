package android.content;

import android.net.Uri;

public class ClipData {
  final CharSequence text;

  private ClipData(CharSequence text) {
    this.text = text;
  }

  public static ClipData newPlainText(CharSequence label, CharSequence text) {
    return new ClipData(text);
  }

  public static ClipData newRawUri(CharSequence label, Uri address) {
    return new ClipData(address.toString());
  }

  public int getItemCount() {
    return 0;
  }

  public Item getItemAt(int index) {
    throw new IndexOutOfBoundsException();
  }

  public abstract static class Item {
    public abstract Uri getUri();
  }
}
