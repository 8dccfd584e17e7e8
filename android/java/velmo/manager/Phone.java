package velmo.manager;

import android.Manifest;
import android.content.BroadcastReceiver;
import android.content.ClipData;
import android.content.ClipboardManager;
import android.content.ContentResolver;
import android.content.ContentValues;
import android.content.Context;
import android.content.Intent;
import android.content.IntentFilter;
import android.content.pm.PackageInfo;
import android.net.Uri;
import android.os.Build;
import android.provider.MediaStore;
import android.provider.Settings;
import android.util.Base64;
import java.io.File;
import java.io.IOException;
import java.io.OutputStream;
import java.util.HashMap;
import java.util.Map;
import org.json.JSONObject;

/** Answers the page. Each question is named and typed in `src/platform/android/questions.ts`. */
final class Phone {
  private final MainActivity window;
  private final ClipboardManager clipboard;
  private final Secrets secrets;
  private final TicketPrinter printer;
  private final LowEnergy lowEnergy;

  Phone(MainActivity window) {
    this.window = window;
    // Older phones give it to the window's own thread alone.
    clipboard = (ClipboardManager) window.getSystemService(Context.CLIPBOARD_SERVICE);
    secrets = new Secrets(window);
    printer = new TicketPrinter(window);
    lowEnergy = new LowEnergy(window);
  }

  /** Runs on a thread of the question's own, so it may wait. */
  void ask(String name, Question question) throws Exception {
    JSONObject about = question.about;
    switch (name) {
      case "send":
        Requests.send(question);
        return;
      case "download":
        Requests.download(question, SharedFiles.create(window, about.getString("name")));
        return;
      case "fetchPicture":
        Requests.fetchPicture(question);
        return;
      case "show":
        show(question, about.getString("name"));
        return;
      case "savePicture":
        savePicture(question);
        return;
      case "readSecret":
        question.answer(secrets.read(about.getString("name")));
        return;
      case "keepSecret":
        secrets.keep(about.getString("name"), about.getString("secret"));
        question.answer(null);
        return;
      case "forgetSecret":
        secrets.forget(about.getString("name"));
        question.answer(null);
        return;
      case "writeClipboard":
        clipboard.setPrimaryClip(ClipData.newPlainText(null, about.getString("text")));
        question.answer(null);
        return;
      case "share":
        share(about.getString("text"));
        question.answer(null);
        return;
      case "openUrl":
        question.answer(Links.open(window, Uri.parse(about.getString("url"))));
        return;
      case "openSettings":
        Uri app = Uri.fromParts("package", window.getPackageName(), null);
        question.answer(
            Links.open(window, new Intent(Settings.ACTION_APPLICATION_DETAILS_SETTINGS, app)));
        return;
      case "keepAwake":
        keepAwake(question);
        return;
      case "expectChooser":
        window.chooser = question;
        question.tell(true);
        return;
      case "holdsCamera":
        question.answer(window.holds(Manifest.permission.CAMERA));
        return;
      case "allowCamera":
        question.answer(window.isAllowed(Manifest.permission.CAMERA));
        return;
      case "hearBack":
        window.back = question;
        return;
      case "leave":
        window.moveTaskToBack(true);
        question.answer(null);
        return;
      case "hearBroadcasts":
        hearBroadcasts(question, about.getString("action"));
        return;
      case "searchDevices":
        lowEnergy.search(question);
        return;
      case "connectDevice":
        lowEnergy.connect(question);
        return;
      case "writeToDevice":
        lowEnergy.write(question);
        return;
      case "closeDevice":
        lowEnergy.close();
        question.answer(null);
        return;
      default:
        printer.ask(name, question);
    }
  }

  /** The page has gone. Printers stay busy, and out of everybody's reach, while they are connected. */
  void letGo() {
    printer.disconnect();
    lowEnergy.close();
  }

  /** Hands a file that has been fetched to whatever program shows such files, or installs them. */
  private void show(Question question, String name) {
    String type = SharedFiles.typeOf(name);
    if (type.equals("application/vnd.android.package-archive") && !isOurs(name)) {
      question.answer(false);
      return;
    }
    Uri address = SharedFiles.addressOf(new File(name));
    Intent view = new Intent(Intent.ACTION_VIEW).setDataAndType(address, type);
    view.addFlags(Intent.FLAG_GRANT_READ_URI_PERMISSION);
    question.answer(Links.open(window, view));
  }

  /** The installer asks who signed a package only where it has the name of an installed app. */
  private boolean isOurs(String name) {
    String path = SharedFiles.fileOf(window, name).getPath();
    PackageInfo app = window.getPackageManager().getPackageArchiveInfo(path, 0);
    return app != null && window.getPackageName().equals(app.packageName);
  }

  private void keepAwake(Question question) {
    window.keepAwake(true);
    question.onClose(new Runnable() {
      @Override
      public void run() {
        window.keepAwake(false);
      }
    });
  }

  private void savePicture(Question question) throws Exception {
    boolean isOpenToAll = Build.VERSION.SDK_INT >= Build.VERSION_CODES.Q;
    if (!isOpenToAll && !window.isAllowed(Manifest.permission.WRITE_EXTERNAL_STORAGE)) {
      throw new Question.Refusal("没有保存到相册的权限，请在手机的应用设置中允许");
    }
    ContentValues facts = new ContentValues();
    facts.put(MediaStore.MediaColumns.DISPLAY_NAME, question.about.getString("name"));
    facts.put(MediaStore.MediaColumns.MIME_TYPE, question.about.getString("type"));
    ContentResolver album = window.getContentResolver();
    Uri address = album.insert(MediaStore.Images.Media.EXTERNAL_CONTENT_URI, facts);
    if (address == null) throw new Question.Refusal("相册无法写入");
    try (OutputStream picture = album.openOutputStream(address)) {
      picture.write(Base64.decode(question.about.getString("bytes"), Base64.DEFAULT));
    } catch (IOException full) {
      album.delete(address, null, null);
      throw full;
    }
    question.answer(null);
  }

  private void share(String text) {
    Intent content = new Intent(Intent.ACTION_SEND).setType("text/plain");
    content.putExtra(Intent.EXTRA_TEXT, text);
    window.startActivity(Intent.createChooser(content, null));
  }

  /** Hands on the texts that come with each broadcast, until the question is closed. */
  private void hearBroadcasts(final Question question, String action) {
    listen(window, question, new BroadcastReceiver() {
      @Override
      public void onReceive(Context context, Intent broadcast) {
        Map<String, String> texts = new HashMap<>();
        for (String name : new String[] {"data", "result"}) {
          String text = broadcast.getStringExtra(name);
          if (text != null) texts.put(name, text);
        }
        texts.put("time", String.valueOf(System.currentTimeMillis()));
        question.tell(new JSONObject(texts));
      }
    }, action);
  }

  static void listen(
      Context window, Question question, final BroadcastReceiver ear, String... actions) {
    // The window itself may go before the question is closed.
    final Context context = window.getApplicationContext();
    IntentFilter filter = new IntentFilter();
    for (String action : actions) filter.addAction(action);
    if (Build.VERSION.SDK_INT >= Build.VERSION_CODES.TIRAMISU) {
      context.registerReceiver(ear, filter, Context.RECEIVER_EXPORTED);
    } else {
      context.registerReceiver(ear, filter);
    }
    question.onClose(new Runnable() {
      @Override
      public void run() {
        context.unregisterReceiver(ear);
      }
    });
  }
}
