package android.app;

import android.content.ActivityNotFoundException;
import android.content.Context;
import android.content.Intent;
import android.content.res.Configuration;
import android.net.Uri;
import android.os.Bundle;
import android.view.View;
import java.util.Arrays;
import phone.Played;

public class Activity extends Context {
  public static final int RESULT_OK = -1;

  protected void onCreate(Bundle kept) {}

  protected void onSaveInstanceState(Bundle kept) {}

  protected void onStart() {}

  protected void onStop() {}

  protected void onDestroy() {}

  public void onBackPressed() {}

  public void onRequestPermissionsResult(int code, String[] permissions, int[] results) {}

  protected void onActivityResult(int code, int outcome, Intent data) {}

  public void onConfigurationChanged(Configuration configuration) {}

  public void setRequestedOrientation(int orientation) {
    Played.tell("orientation", orientation);
  }

  public void setContentView(View view) {}

  public void finish() {
    onDestroy();
  }

  public boolean isDestroyed() {
    return false;
  }

  public final void runOnUiThread(Runnable work) {
    Played.onWindowThread(work);
  }

  public boolean moveTaskToBack(boolean always) {
    Played.tell("left", true);
    return true;
  }

  public void recreate() {
    Played.restart();
  }

  /** The operator allows what the test says. */
  public final void requestPermissions(final String[] permissions, final int code) {
    Played.ask("permission", permissions[0], new Played.Answer() {
      @Override
      public void is(Object isAllowed) {
        if ((Boolean) isAllowed) Played.allowed.addAll(Arrays.asList(permissions));
        onRequestPermissionsResult(code, permissions, new int[0]);
      }
    });
  }

  public void startActivity(Intent intent) {
    if (intent.own != null) {
      intent.own.onCreate(null);
      return;
    }
    Played.tell("opened", intent.describe());
    if (Played.programs.contains(intent.getAction())) return;
    throw new ActivityNotFoundException();
  }

  /** Answered with the address of a chosen file, "photo" or false. The other program covers this one. */
  public void startActivityForResult(Intent intent, final int code) {
    onStop();
    Played.ask("result", intent.describe(), new Played.Answer() {
      @Override
      public void is(Object outcome) {
        onStart();
        Intent data = null;
        if ("photo".equals(outcome)) Played.takePhoto(intent.camera());
        else if (outcome instanceof String) data = new Intent("", Uri.parse((String) outcome));
        onActivityResult(code, Boolean.FALSE.equals(outcome) ? 0 : RESULT_OK, data);
      }
    });
  }
}
