package velmo.manager;

import android.app.Activity;
import android.os.Bundle;
import android.view.Gravity;
import android.widget.TextView;

/** Says what helps where the phone has no web view: it is being updated, or switched off. */
public final class NoWebView extends Activity {
  @Override
  protected void onCreate(Bundle kept) {
    super.onCreate(kept);
    TextView text = new TextView(this);
    text.setGravity(Gravity.CENTER);
    text.setText("手机的网页组件正在更新，或已停用。请稍后重新打开；仍无法打开时，"
        + "请更新并启用“Android System WebView”（安卓7至9为“Chrome”）。");
    setContentView(text);
  }
}
