package android.content;

import phone.Played;

public class ClipboardManager {
  ClipboardManager() {
    Played.needThread(true);
  }

  public void setPrimaryClip(ClipData clip) {
    Played.tell("copied", clip.text);
  }
}
