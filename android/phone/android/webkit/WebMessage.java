package android.webkit;

public class WebMessage {
  private final String text;

  public WebMessage(String text) {
    this.text = text;
  }

  public WebMessage(String text, WebMessagePort[] ports) {
    this(text);
  }

  public String getData() {
    return text;
  }
}
