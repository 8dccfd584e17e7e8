package velmo.manager;

import android.webkit.WebMessagePort;
import java.util.ArrayList;
import java.util.HashMap;
import java.util.List;
import java.util.Map;
import java.util.concurrent.Future;
import java.util.concurrent.ScheduledThreadPoolExecutor;
import java.util.concurrent.TimeUnit;
import org.json.JSONObject;

/** What the page asks of the phone. It gets one answer or one error, perhaps after some news. */
final class Question {
  private static final ScheduledThreadPoolExecutor CLOCK = new ScheduledThreadPoolExecutor(1);

  static {
    // A question may carry a photo, which nobody needs once there is an answer.
    CLOCK.setRemoveOnCancelPolicy(true);
  }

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
  private Future<?> alarm;
  private final List<Runnable> ends = new ArrayList<>();

  Question(int id, JSONObject about, WebMessagePort port, Bridge bridge) {
    this.id = id;
    this.about = about;
    this.port = port;
    this.bridge = bridge;
  }

  /** False when nobody waits for it any more. */
  boolean answer(Object value) {
    boolean isWaiting = close();
    if (isWaiting) send("answer", value);
    return isWaiting;
  }

  void fail(String reason) {
    if (close()) send("error", reason);
  }

  /** False when nobody waits for it any more. */
  synchronized boolean tell(Object news) {
    if (isOpen) send("news", news);
    return isOpen;
  }

  synchronized boolean isOpen() {
    return isOpen;
  }

  /** The page doesn't wait any longer, or has gone. */
  synchronized boolean close() {
    if (!isOpen) return false;
    isOpen = false;
    bridge.forget(id);
    if (alarm != null) alarm.cancel(false);
    // Closing a connection may take a while.
    for (Runnable end : ends) bridge.work(end);
    return true;
  }

  /** What ends the work behind this question, however the question ends. */
  synchronized void onClose(Runnable work) {
    if (isOpen) ends.add(work);
    else work.run();
  }

  /** Says after so many milliseconds that there is no answer. Each call begins anew. */
  synchronized void limit(long milliseconds) {
    if (alarm != null) alarm.cancel(false);
    if (!isOpen) return;
    Runnable giveUp = new Runnable() {
      @Override
      public void run() {
        if (close()) send("timedOut", true);
      }
    };
    alarm = CLOCK.schedule(giveUp, milliseconds, TimeUnit.MILLISECONDS);
  }

  private void send(String kind, Object value) {
    Map<String, Object> message = new HashMap<>();
    message.put("id", id);
    message.put(kind, value);
    bridge.post(port, new JSONObject(message).toString());
  }
}
