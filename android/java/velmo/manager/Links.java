package velmo.manager;

import android.app.Activity;
import android.content.ActivityNotFoundException;
import android.content.Intent;
import android.net.Uri;
import java.util.Arrays;
import java.util.List;

/** Addresses that the phone's other programs open. */
final class Links {
  private static final List<String> WEB = Arrays.asList("https", "http");
  private static final List<String> OTHERS = Arrays.asList("tel", "mailto");

  static boolean isWeb(Uri url) {
    return WEB.contains(url.getScheme());
  }

  /** False when no program opens it, or when it would command one instead of showing something. */
  static boolean open(Activity window, Uri url) {
    if (!isWeb(url) && !OTHERS.contains(url.getScheme())) return false;
    // The dialer shows the number, and calls only when told to.
    String action = "tel".equals(url.getScheme()) ? Intent.ACTION_DIAL : Intent.ACTION_VIEW;
    return open(window, new Intent(action, url));
  }

  static boolean open(Activity window, Intent intent) {
    try {
      window.startActivity(intent);
      return true;
    } catch (ActivityNotFoundException none) {
      return false;
    }
  }
}
