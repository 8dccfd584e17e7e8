package android.webkit;

import android.content.Intent;
import android.net.Uri;

public class WebChromeClient {
  public void onPermissionRequest(PermissionRequest request) {
    request.deny();
  }

  public boolean onShowFileChooser(
      WebView web, ValueCallback<Uri[]> callback, FileChooserParams wish) {
    return false;
  }

  public abstract static class FileChooserParams {
    public static final int MODE_OPEN_MULTIPLE = 1;

    public abstract int getMode();

    public abstract boolean isCaptureEnabled();

    public abstract Intent createIntent();
  }
}
