package velmo.manager;

import android.Manifest;
import android.content.ClipData;
import android.content.Intent;
import android.net.Uri;
import android.provider.MediaStore;
import android.webkit.PermissionRequest;
import android.webkit.ValueCallback;
import android.webkit.WebChromeClient;
import android.webkit.WebView;
import java.io.File;
import java.util.ArrayList;
import java.util.List;

/** What the page can ask of any browser: camera, microphone, pictures. */
final class PageWishes extends WebChromeClient {
  private final MainActivity window;

  PageWishes(MainActivity window) {
    this.window = window;
  }

  @Override
  public void onPermissionRequest(final PermissionRequest request) {
    final List<String> permissions = new ArrayList<>();
    for (String wish : request.getResources()) {
      if (wish.equals(PermissionRequest.RESOURCE_VIDEO_CAPTURE)) {
        // The page has had the operator asked before. Android takes a second refusal as final.
        if (window.holds(Manifest.permission.CAMERA)) permissions.add(Manifest.permission.CAMERA);
      } else if (wish.equals(PermissionRequest.RESOURCE_AUDIO_CAPTURE)) {
        permissions.add(Manifest.permission.RECORD_AUDIO);
      }
    }
    boolean isPossible = permissions.size() == request.getResources().length;
    if (!isPossible || !AppPage.isOurs(request.getOrigin())) {
      request.deny();
      return;
    }
    inBackground(new Work() {
      @Override
      public void run() throws InterruptedException {
        final boolean isAllowed = window.isAllowed(permissions.toArray(new String[0]));
        window.runOnUiThread(new Runnable() {
          @Override
          public void run() {
            if (isAllowed) request.grant(request.getResources());
            else request.deny();
          }
        });
      }
    });
  }

  @Override
  public boolean onShowFileChooser(
      WebView web, final ValueCallback<Uri[]> callback, final FileChooserParams wish) {
    final Question chooser = window.chooser;
    window.chooser = null;
    inBackground(new Work() {
      @Override
      public void run() throws InterruptedException {
        // The scanner's album offers the camera too, but not to who has just refused it.
        boolean withCamera = chooser == null
            ? window.holds(Manifest.permission.CAMERA)
            : chooser.about.optBoolean("withCamera");
        final Uri[] chosen = choose(wish, withCamera);
        window.runOnUiThread(new Runnable() {
          @Override
          public void run() {
            callback.onReceiveValue(chosen);
          }
        });
        if (chooser != null) chooser.answer(chosen != null);
      }
    });
    return true;
  }

  /** Opens the camera, or offers the album, and the camera if wanted and the operator allows it. */
  private Uri[] choose(FileChooserParams wish, boolean withCamera) throws InterruptedException {
    File photo = SharedFiles.create(window, System.currentTimeMillis() + ".jpg");
    boolean hasCamera = withCamera && window.isAllowed(Manifest.permission.CAMERA);
    Intent chooser;
    if (wish.isCaptureEnabled()) {
      if (!hasCamera) return null;
      chooser = Intent.createChooser(cameraFor(photo), null);
    } else {
      boolean isForSeveral = wish.getMode() == FileChooserParams.MODE_OPEN_MULTIPLE;
      Intent album = wish.createIntent().putExtra(Intent.EXTRA_ALLOW_MULTIPLE, isForSeveral);
      chooser = Intent.createChooser(album, null);
      if (hasCamera) {
        chooser.putExtra(Intent.EXTRA_INITIAL_INTENTS, new Intent[] {cameraFor(photo)});
      }
    }
    Intent result = window.start(chooser);
    if (result == null) return null;
    if (photo.length() > 0) return new Uri[] {SharedFiles.addressOf(photo)};
    List<Uri> chosen = new ArrayList<>();
    ClipData several = result.getClipData();
    if (several == null || several.getItemCount() == 0) add(result.getData(), chosen);
    else {
      for (int index = 0; index < several.getItemCount(); index++) {
        add(several.getItemAt(index).getUri(), chosen);
      }
    }
    return chosen.isEmpty() ? null : chosen.toArray(new Uri[0]);
  }

  /** By its path, another program could name a file that only this app may read. */
  private static void add(Uri file, List<Uri> chosen) {
    if (file != null && "content".equals(file.getScheme())) chosen.add(file);
  }

  private static Intent cameraFor(File photo) {
    Intent camera = new Intent(MediaStore.ACTION_IMAGE_CAPTURE);
    camera.putExtra(MediaStore.EXTRA_OUTPUT, SharedFiles.addressOf(photo));
    // Only what an intent carries in this way is open to the program that it opens. Some cameras read
    // their photo again.
    camera.setClipData(ClipData.newRawUri(null, SharedFiles.addressOf(photo)));
    return camera.addFlags(
        Intent.FLAG_GRANT_READ_URI_PERMISSION | Intent.FLAG_GRANT_WRITE_URI_PERMISSION);
  }

  private interface Work {
    void run() throws InterruptedException;
  }

  /** The window goes on while the operator decides. */
  private static void inBackground(final Work work) {
    new Thread() {
      @Override
      public void run() {
        try {
          work.run();
        } catch (InterruptedException ended) {
          // Only the end of the app interrupts it.
        }
      }
    }.start();
  }
}
