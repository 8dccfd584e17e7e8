package android.content;

import phone.Played;

public class ClipboardManager {
  private static ClipData kept;

  ClipboardManager() {
    Played.needThread(true);
  }

  public void setPrimaryClip(ClipData clip) {
    kept = clip;
  }

  public ClipData getPrimaryClip() {
    return kept;
  }
}
