package velmo.manager;

import android.graphics.Bitmap;
import android.net.Uri;
import android.webkit.RenderProcessGoneDetail;
import android.webkit.WebResourceRequest;
import android.webkit.WebResourceResponse;
import android.webkit.WebView;
import android.webkit.WebViewClient;
import java.io.ByteArrayInputStream;
import java.io.IOException;
import java.util.Collections;

/** Shows the app from the package, under an address that browsers hold for a safe one. */
final class AppPage extends WebViewClient {
  static final String ORIGIN = "https://localhost";
  static final String START = ORIGIN + "/";

  private final MainActivity window;
  /** Where the operator is. */
  String address = START;

  AppPage(MainActivity window) {
    this.window = window;
  }

  static boolean isOurs(Uri url) {
    return "https".equals(url.getScheme()) && "localhost".equals(url.getAuthority());
  }

  @Override
  public WebResourceResponse shouldInterceptRequest(WebView web, WebResourceRequest request) {
    if (!isOurs(request.getUrl())) return null;
    String path = request.getUrl().getPath();
    String file = path == null || path.length() < 2 ? "/index.html" : path;
    try {
      return new WebResourceResponse(typeOf(file), "utf-8", window.getAssets().open("www" + file));
    } catch (IOException missing) {
      return new WebResourceResponse("text/plain", "utf-8", 404, "Not Found",
          Collections.<String, String>emptyMap(), new ByteArrayInputStream(new byte[0]));
    }
  }

  /** Browsers run no script and draw no picture of another type. */
  private static String typeOf(String file) {
    switch (file.substring(file.lastIndexOf('.') + 1)) {
      case "html": return "text/html";
      case "js": return "text/javascript";
      case "css": return "text/css";
      case "json": return "application/json";
      case "wasm": return "application/wasm";
      case "woff2": return "font/woff2";
      case "svg": return "image/svg+xml";
      case "png": return "image/png";
      case "jpg": return "image/jpeg";
      case "webp": return "image/webp";
      default: return "application/octet-stream";
    }
  }

  /** The window shows the app alone. Frames show what they like. */
  @Override
  public boolean shouldOverrideUrlLoading(WebView web, WebResourceRequest request) {
    Uri url = request.getUrl();
    if (isOurs(url) || (!request.isForMainFrame() && Links.isWeb(url))) return false;
    Links.open(window, url);
    return true;
  }

  @Override
  public void onPageStarted(WebView web, String url, Bitmap icon) {
    window.bridge.disconnect();
    // What a form in a frame opens in its place doesn't ask above.
    if (!isOurs(Uri.parse(url))) web.loadUrl(START);
  }

  @Override
  public void onPageFinished(WebView web, String url) {
    window.bridge.connect(web);
  }

  @Override
  public void doUpdateVisitedHistory(WebView web, String url, boolean isReload) {
    address = url;
  }

  /** Phones short of memory end the page alone. The window comes back where it was. */
  @Override
  public boolean onRenderProcessGone(WebView web, RenderProcessGoneDetail detail) {
    window.recreate();
    return true;
  }
}
