package velmo.manager;

import android.net.Uri;
import android.os.Build;
import android.util.Log;
import android.webkit.WebMessage;
import android.webkit.WebMessagePort;
import android.webkit.WebView;
import java.util.Map;
import java.util.concurrent.ConcurrentHashMap;
import java.util.concurrent.ExecutorService;
import java.util.concurrent.Executors;
import org.json.JSONException;
import org.json.JSONObject;

/**
 * Carries the page's questions to the phone. Only the page in the window gets the port that they
 * come through: an interface of the web view would be open to every page in a frame.
 */
final class Bridge extends WebMessagePort.WebMessageCallback {
  private final MainActivity window;
  private final Phone phone;
  private final ExecutorService workers = Executors.newCachedThreadPool();
  private final Map<Integer, Question> questions = new ConcurrentHashMap<>();
  private WebMessagePort port;

  Bridge(MainActivity window) {
    this.window = window;
    phone = new Phone(window);
  }

  /** The page has loaded, and waits for its port. */
  void connect(WebView web) {
    if (port != null) return;
    WebMessagePort[] ends = web.createWebMessageChannel();
    port = ends[0];
    port.setWebMessageCallback(this);
    Uri ours = Uri.parse(AppPage.ORIGIN);
    web.postWebMessage(new WebMessage(Build.MODEL, new WebMessagePort[] {ends[1]}), ours);
  }

  /** The page has gone, and with it whoever waited for an answer. */
  void disconnect() {
    if (port == null) return;
    port.close();
    port = null;
    for (Question question : questions.values()) question.close();
    work(new Runnable() {
      @Override
      public void run() {
        phone.letGo();
      }
    });
  }

  void work(Runnable work) {
    workers.execute(work);
  }

  void forget(int id) {
    questions.remove(id);
  }

  void post(final WebMessagePort to, final String text) {
    window.runOnUiThread(new Runnable() {
      @Override
      public void run() {
        // The port of a page that has gone takes nothing more.
        if (to == port) to.postMessage(new WebMessage(text));
      }
    });
  }

  @Override
  public void onMessage(WebMessagePort from, WebMessage message) {
    try {
      JSONObject asked = new JSONObject(message.getData());
      int id = asked.getInt("id");
      if (asked.has("ask")) {
        ask(id, asked.getString("ask"), asked.getJSONObject("about"));
        return;
      }
      // The page gives it up, perhaps while it is being answered.
      Question question = questions.get(id);
      if (question != null) question.close();
    } catch (JSONException mistake) {
      throw new IllegalArgumentException(mistake);
    }
  }

  private void ask(final int id, final String name, JSONObject about) {
    final Question question = new Question(id, about, port, this);
    questions.put(id, question);
    work(new Runnable() {
      @Override
      public void run() {
        try {
          phone.ask(name, question);
        } catch (Question.Refusal refusal) {
          question.fail(refusal.getMessage());
        } catch (Exception error) {
          Log.w("Bridge", name, error);
          question.fail("手机无法完成此操作");
        }
      }
    });
  }
}
