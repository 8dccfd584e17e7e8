package android.webkit;

import phone.Played;

/** The test carries its messages to a real browser, and back. */
public class WebMessagePort {
  private WebMessageCallback listener;
  private boolean isOpen = true;

  public void postMessage(WebMessage message) {
    Played.needThread(true);
    if (!isOpen) throw new IllegalStateException("The port is closed");
    Played.tell("message", message.getData());
  }

  public void setWebMessageCallback(WebMessageCallback listener) {
    this.listener = listener;
  }

  public void close() {
    Played.needThread(true);
    isOpen = false;
  }

  public void hear(String text) {
    if (isOpen) listener.onMessage(this, new WebMessage(text));
  }

  public abstract static class WebMessageCallback {
    public void onMessage(WebMessagePort from, WebMessage message) {}
  }
}
