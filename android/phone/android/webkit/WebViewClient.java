package android.webkit;

import android.graphics.Bitmap;

public class WebViewClient {
  public WebResourceResponse shouldInterceptRequest(WebView web, WebResourceRequest request) {
    return null;
  }

  public boolean shouldOverrideUrlLoading(WebView web, WebResourceRequest request) {
    return false;
  }

  public void onPageStarted(WebView web, String url, Bitmap icon) {}

  public void onPageFinished(WebView web, String url) {}

  public void doUpdateVisitedHistory(WebView web, String url, boolean isReload) {}

  public boolean onRenderProcessGone(WebView web, RenderProcessGoneDetail detail) {
    return false;
  }
}
