package android.webkit;

import android.content.Context;
import android.net.Uri;
import android.os.Bundle;
import android.view.View;
import phone.Played;

/** A real browser shows the page; the test carries everything there and back. */
public class WebView extends View {
  private static final String HISTORY = "WEBVIEW_CHROMIUM_STATE";

  public WebViewClient client;
  public WebChromeClient wishes;
  public WebMessagePort port;

  public WebView(Context context) {
    Played.needThread(true);
    if (Played.lacksWebView) throw new RuntimeException("No WebView installed");
    Played.web = this;
  }

  public WebSettings getSettings() {
    return new WebSettings() {
      @Override
      public void setJavaScriptEnabled(boolean isOn) {}

      @Override
      public void setDomStorageEnabled(boolean isOn) {}

      @Override
      public void setMediaPlaybackRequiresUserGesture(boolean isOn) {}

      @Override
      public void setAllowFileAccess(boolean isOn) {}

      @Override
      public void setAllowContentAccess(boolean isOn) {}
    };
  }

  public void setWebViewClient(WebViewClient client) {
    this.client = client;
  }

  public void setWebChromeClient(WebChromeClient wishes) {
    this.wishes = wishes;
  }

  public void loadUrl(String address) {
    Played.needThread(true);
    Played.tell("load", address);
  }

  public WebBackForwardList saveState(Bundle kept) {
    kept.putString(HISTORY, "");
    return new WebBackForwardList() {};
  }

  /** The page comes back with all that its history holds. */
  public WebBackForwardList restoreState(Bundle kept) {
    Played.needThread(true);
    if (kept.getString(HISTORY) == null) return null;
    Played.tell("restore", true);
    return new WebBackForwardList() {};
  }

  public WebMessagePort[] createWebMessageChannel() {
    Played.needThread(true);
    port = new WebMessagePort();
    return new WebMessagePort[] {port, new WebMessagePort()};
  }

  public void postWebMessage(WebMessage message, Uri origin) {
    Played.tell("port", message.getData());
  }

  public void onResume() {
    Played.tell("visibility", "visible");
  }

  public void onPause() {
    Played.tell("visibility", "hidden");
  }

  public void destroy() {}
}
