package velmo.manager;

import android.app.Activity;
import android.content.ActivityNotFoundException;
import android.content.Intent;
import android.content.pm.ActivityInfo;
import android.content.pm.PackageManager;
import android.content.res.Configuration;
import android.os.Bundle;
import android.os.Parcel;
import android.webkit.WebSettings;
import android.webkit.WebView;
import java.util.concurrent.CountDownLatch;

/** The app's window: a web view that shows the app, and what only a window can ask the operator. */
public final class MainActivity extends Activity {
  /** Bytes. The phone ends an app that wants more kept for it. */
  private static final int MOST_STATE = 200_000;
  /** The narrower side of tablets, and of terminals that stand on a counter. */
  private static final int NARROWEST_TABLET = 600;
  private static final String ADDRESS = "address";

  Bridge bridge;
  /** Hears that the operator wants to go back, once the page listens. */
  volatile Question back;
  /** Hears what comes of the page's file chooser. */
  volatile Question chooser;
  private final AppPage page = new AppPage(this);
  private WebView web;

  private final Object turn = new Object();
  private CountDownLatch answered = new CountDownLatch(0);
  private Intent result;
  private boolean isDone;

  @Override
  protected void onCreate(Bundle kept) {
    super.onCreate(kept);
    bridge = new Bridge(this);
    keepUpright(getResources().getConfiguration());
    try {
      web = new WebView(this);
    } catch (RuntimeException missing) {
      startActivity(new Intent(this, NoWebView.class));
      finish();
      return;
    }
    WebSettings settings = web.getSettings();
    settings.setJavaScriptEnabled(true);
    settings.setDomStorageEnabled(true);
    settings.setMediaPlaybackRequiresUserGesture(false);
    settings.setAllowFileAccess(false);
    settings.setAllowContentAccess(false);
    web.setWebViewClient(page);
    web.setWebChromeClient(new PageWishes(this));
    setContentView(web);
    if (kept != null && web.restoreState(kept) != null) return;
    web.loadUrl(kept == null ? AppPage.START : kept.getString(ADDRESS, AppPage.START));
  }

  @Override
  public void onConfigurationChanged(Configuration configuration) {
    super.onConfigurationChanged(configuration);
    keepUpright(configuration);
  }

  /** Phones alone: sideways, their keyboard leaves next to nothing. */
  private void keepUpright(Configuration configuration) {
    setRequestedOrientation(configuration.smallestScreenWidthDp < NARROWEST_TABLET
        ? ActivityInfo.SCREEN_ORIENTATION_PORTRAIT
        : ActivityInfo.SCREEN_ORIENTATION_UNSPECIFIED);
  }

  @Override
  protected void onSaveInstanceState(Bundle kept) {
    super.onSaveInstanceState(kept);
    Bundle history = new Bundle();
    web.saveState(history);
    if (sizeOf(history) < MOST_STATE) kept.putAll(history);
    kept.putString(ADDRESS, page.address);
  }

  private static int sizeOf(Bundle bundle) {
    Parcel parcel = Parcel.obtain();
    try {
      parcel.writeBundle(bundle);
      return parcel.dataSize();
    } finally {
      parcel.recycle();
    }
  }

  @Override
  protected void onStart() {
    super.onStart();
    web.onResume();
  }

  @Override
  protected void onStop() {
    web.onPause();
    super.onStop();
  }

  @Override
  protected void onDestroy() {
    bridge.disconnect();
    answered.countDown();
    if (web != null) web.destroy();
    super.onDestroy();
  }

  @Override
  public void onBackPressed() {
    Question listener = back;
    if (listener == null || !listener.tell(true)) moveTaskToBack(true);
  }

  void keepAwake(final boolean isWanted) {
    runOnUiThread(new Runnable() {
      @Override
      public void run() {
        web.setKeepScreenOn(isWanted);
      }
    });
  }

  /**
   * Whether the operator allows all of it, now or earlier. Waits for the answer, as `start` does,
   * and so is never called on the window's own thread.
   */
  boolean isAllowed(final String... permissions) throws InterruptedException {
    synchronized (turn) {
      if (!holds(permissions)) {
        waitFor(new Runnable() {
          @Override
          public void run() {
            requestPermissions(permissions, 0);
          }
        });
      }
      return holds(permissions);
    }
  }

  boolean holds(String... permissions) {
    for (String permission : permissions) {
      if (checkSelfPermission(permission) != PackageManager.PERMISSION_GRANTED) return false;
    }
    return true;
  }

  /** Opens another program, and waits for what it gives back: nothing when the operator left it. */
  Intent start(final Intent intent) throws InterruptedException {
    synchronized (turn) {
      isDone = false;
      result = null;
      waitFor(new Runnable() {
        @Override
        public void run() {
          startActivityForResult(intent, 0);
        }
      });
      if (!isDone) return null;
      return result == null ? new Intent() : result;
    }
  }

  private void waitFor(final Runnable question) throws InterruptedException {
    answered = new CountDownLatch(1);
    runOnUiThread(new Runnable() {
      @Override
      public void run() {
        // A window that has gone gets no answers.
        if (isDestroyed()) answered.countDown();
        else question.run();
      }
    });
    answered.await();
  }

  @Override
  public void onRequestPermissionsResult(int code, String[] permissions, int[] results) {
    answered.countDown();
  }

  @Override
  protected void onActivityResult(int code, int outcome, Intent data) {
    isDone = outcome == RESULT_OK;
    result = data;
    answered.countDown();
  }
}
