package android.view;

import phone.Played;

public class View {
  public void setKeepScreenOn(boolean isOn) {
    Played.needThread(true);
    Played.isKeptAwake = isOn;
  }
}
