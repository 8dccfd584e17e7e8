package android.os;

import phone.Played;

public final class Parcel {
  public static Parcel obtain() {
    return new Parcel();
  }

  public void writeBundle(Bundle bundle) {}

  public int dataSize() {
    return Played.historySize;
  }

  public void recycle() {}
}
