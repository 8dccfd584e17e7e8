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
import android.net.Uri;
import android.os.Build;
import android.provider.MediaStore;
import android.provider.Settings;
import android.util.Base64;
import java.io.IOException;
import java.io.OutputStream;
import java.util.HashMap;
import java.util.Map;
import org.json.JSONObject;

/** Answers the page. Each question is named and typed in `src/platform/android/questions.ts`. */
final class Phone {
  private final MainActivity window;
  private final Secrets secrets;
  private final TicketPrinter printer;

  Phone(MainActivity window) {
    this.window = window;
    secrets = new Secrets(window);
    printer = new TicketPrinter(window);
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
      case "readClipboard":
      case "writeClipboard":
        useClipboard(question, about.optString("text", null));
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
      default:
        printer.ask(name, question);
    }
  }

  /** Hands a file that has been fetched to whatever program shows such files, or installs them. */
  private void show(Question question, String name) {
    Uri address = SharedFiles.addressOf(SharedFiles.create(window, name));
    Intent view = new Intent(Intent.ACTION_VIEW).setDataAndType(address, SharedFiles.typeOf(name));
    view.addFlags(Intent.FLAG_GRANT_READ_URI_PERMISSION);
    question.answer(Links.open(window, view));
  }

  private void savePicture(Question question) throws Exception {
    boolean isOpenToAll = Build.VERSION.SDK_INT >= Build.VERSION_CODES.Q;
    if (!isOpenToAll && !window.isAllowed(Manifest.permission.WRITE_EXTERNAL_STORAGE)) {
      throw new Question.Refusal("没有保存到相册的权限");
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

  /** Older phones have a clipboard only for the window's own thread. */
  private void useClipboard(final Question question, final String text) {
    window.runOnUiThread(new Runnable() {
      @Override
      public void run() {
        Object service = window.getSystemService(Context.CLIPBOARD_SERVICE);
        ClipboardManager clipboard = (ClipboardManager) service;
        if (text != null) clipboard.setPrimaryClip(ClipData.newPlainText(null, text));
        ClipData kept = clipboard.getPrimaryClip();
        boolean isEmpty = kept == null || kept.getItemCount() == 0;
        question.answer(isEmpty ? "" : kept.getItemAt(0).coerceToText(window).toString());
      }
    });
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
        question.tell(new JSONObject(texts));
      }
    }, action);
  }

  static void listen(
      final Context context, Question question, final BroadcastReceiver ear, String... actions) {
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
