package velmo.manager;

import android.webkit.WebMessagePort;
import java.util.ArrayList;
import java.util.HashMap;
import java.util.List;
import java.util.Map;
import java.util.concurrent.Executors;
import java.util.concurrent.ScheduledExecutorService;
import java.util.concurrent.TimeUnit;
import org.json.JSONObject;

/** What the page asks of the phone. It gets one answer or one error, perhaps after some news. */
final class Question {
  private static final ScheduledExecutorService CLOCK = Executors.newScheduledThreadPool(2);

  /** A failure whose reason the operator can read. */
  static final class Refusal extends Exception {
    Refusal(String reason) {
      super(reason);
    }
  }

  final JSONObject about;
  private final int id;
  private final WebMessagePort port;
  private final Bridge bridge;
  private boolean isOpen = true;
  private final List<Runnable> ends = new ArrayList<>();

  Question(int id, JSONObject about, WebMessagePort port, Bridge bridge) {
    this.id = id;
    this.about = about;
    this.port = port;
    this.bridge = bridge;
  }

  void answer(Object value) {
    if (close()) send("answer", value);
  }

  void fail(String reason) {
    if (close()) send("error", reason);
  }

  /** False when nobody waits for it any more. */
  synchronized boolean tell(Object news) {
    if (isOpen) send("news", news);
    return isOpen;
  }

  /** The page doesn't wait any longer, or has gone. */
  synchronized boolean close() {
    if (!isOpen) return false;
    isOpen = false;
    bridge.forget(id);
    // Closing a connection may take a while.
    for (Runnable end : ends) CLOCK.execute(end);
    return true;
  }

  /** What ends the work behind this question, however the question ends. */
  synchronized void onClose(Runnable work) {
    if (isOpen) ends.add(work);
    else work.run();
  }

  /** Says after so many milliseconds that there is no answer. */
  void limit(long milliseconds) {
    Runnable giveUp = new Runnable() {
      @Override
      public void run() {
        if (close()) send("timedOut", true);
      }
    };
    CLOCK.schedule(giveUp, milliseconds, TimeUnit.MILLISECONDS);
  }

  private void send(String kind, Object value) {
    Map<String, Object> message = new HashMap<>();
    message.put("id", id);
    message.put(kind, value);
    bridge.post(port, new JSONObject(message).toString());
  }
}
