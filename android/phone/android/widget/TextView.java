package android.widget;

import android.content.Context;
import android.view.View;
import phone.Played;

public class TextView extends View {
  public TextView(Context context) {}

  public void setGravity(int gravity) {}

  public final void setText(CharSequence text) {
    Played.tell("text", text);
  }
}
