package android.provider;

import android.content.ContentResolver;
import phone.Played;

public final class Settings {
  public static final String ACTION_APPLICATION_DETAILS_SETTINGS =
      "android.settings.APPLICATION_DETAILS_SETTINGS";

  public static final class Secure {
    public static final String LOCATION_MODE = "location_mode";
    public static final int LOCATION_MODE_OFF = 0;

    public static int getInt(ContentResolver content, String name, int otherwise) {
      return Played.isLocationOn ? 3 : LOCATION_MODE_OFF;
    }
  }
}
