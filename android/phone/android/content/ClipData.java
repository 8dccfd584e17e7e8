package android.content;

import android.net.Uri;

public class ClipData {
  private final Item item;

  private ClipData(Item item) {
    this.item = item;
  }

  public static ClipData newPlainText(CharSequence label, CharSequence text) {
    return new ClipData(new Item(text, null));
  }

  public static ClipData newRawUri(CharSequence label, Uri address) {
    return new ClipData(new Item(address.toString(), address));
  }

  public int getItemCount() {
    return 1;
  }

  public Item getItemAt(int index) {
    return item;
  }

  public static class Item {
    private final CharSequence text;
    private final Uri address;

    Item(CharSequence text, Uri address) {
      this.text = text;
      this.address = address;
    }

    public CharSequence coerceToText(Context context) {
      return text;
    }

    public Uri getUri() {
      return address;
    }
  }
}
