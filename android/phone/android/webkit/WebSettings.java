package android.webkit;

public abstract class WebSettings {
  public abstract void setJavaScriptEnabled(boolean isOn);

  public abstract void setDomStorageEnabled(boolean isOn);

  public abstract void setMediaPlaybackRequiresUserGesture(boolean isOn);

  public abstract void setAllowFileAccess(boolean isOn);

  public abstract void setAllowContentAccess(boolean isOn);
}
