package android.content.res;

import phone.Played;

public final class Configuration {
  public int smallestScreenWidthDp = Played.narrowerSide;
}
