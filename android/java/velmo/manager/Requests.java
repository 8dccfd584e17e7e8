package velmo.manager;

import android.util.Base64;
import java.io.ByteArrayOutputStream;
import java.io.File;
import java.io.FileOutputStream;
import java.io.IOException;
import java.io.InputStream;
import java.io.OutputStream;
import java.net.HttpURLConnection;
import java.net.SocketTimeoutException;
import java.net.URL;
import java.util.Iterator;
import org.json.JSONException;
import org.json.JSONObject;

/** Requests to the back ends, which answer no page of another origin. */
final class Requests {
  private static final int PIECE = 16_384;
  /** Milliseconds. */
  private static final int FIRST_TRY = 3000;
  private static final int PAUSE = 1000;

  static void send(Question question) throws IOException, JSONException {
    boolean isPost = question.about.optString("method").equals("POST");
    byte[] body = isPost ? bodyOf(question.about) : null;
    HttpURLConnection connection = connect(question, body);
    if (body != null) write(body, connection.getOutputStream(), question);
    int status = connection.getResponseCode();
    ByteArrayOutputStream answer = new ByteArrayOutputStream();
    copy(contentOf(connection, status), answer);
    question.answer(new JSONObject().put("status", status).put("body", answer.toString("UTF-8")));
  }

  static void fetchPicture(Question question) throws IOException, JSONException {
    HttpURLConnection connection = connect(question, null);
    ByteArrayOutputStream picture = new ByteArrayOutputStream();
    copy(connection.getInputStream(), picture);
    question.answer(new JSONObject()
        .put("type", connection.getContentType())
        .put("bytes", Base64.encodeToString(picture.toByteArray(), Base64.NO_WRAP)));
  }

  /** Answers with the status, and keeps the file only if that is 200. */
  static void download(Question question, File file) throws IOException, JSONException {
    HttpURLConnection connection = connect(question, null);
    int status = connection.getResponseCode();
    if (status == HttpURLConnection.HTTP_OK) {
      try (OutputStream kept = new FileOutputStream(file)) {
        copy(connection.getInputStream(), kept);
      } catch (IOException broken) {
        // Half of it would only take up room, which may be what was short.
        file.delete();
        throw broken;
      }
    }
    question.answer(status);
  }

  /**
   * A server may have several addresses, and the phone tries one after the other. Where none answers in
   * time, each gets twice as long, until the question has run out of its own: nothing has been sent yet.
   */
  private static HttpURLConnection connect(Question question, byte[] body)
      throws IOException, JSONException {
    int timeout = question.about.getInt("timeout");
    question.limit(timeout);
    // Nothing else ends an attempt to connect. The question's own limit comes first, and says why.
    long end = System.currentTimeMillis() + timeout + PAUSE;
    for (int patience = FIRST_TRY; ; patience *= 2) {
      final HttpURLConnection connection = open(question.about, body);
      long left = Math.max(PAUSE, end - System.currentTimeMillis());
      connection.setConnectTimeout((int) Math.min(patience, left));
      question.onClose(new Runnable() {
        @Override
        public void run() {
          connection.disconnect();
        }
      });
      try {
        connection.connect();
      } catch (SocketTimeoutException silent) {
        if (question.isOpen()) continue;
      }
      // Whoever has been told that there was no answer may have sent it again since.
      if (!question.isOpen()) throw new SocketTimeoutException("Too late");
      return connection;
    }
  }

  private static HttpURLConnection open(JSONObject about, byte[] body)
      throws IOException, JSONException {
    HttpURLConnection connection =
        (HttpURLConnection) new URL(about.getString("url")).openConnection();
    connection.setRequestMethod(about.optString("method", "GET"));
    JSONObject headers = about.optJSONObject("headers");
    if (headers != null) {
      for (Iterator<String> names = headers.keys(); names.hasNext(); ) {
        String name = names.next();
        connection.setRequestProperty(name, headers.getString(name));
      }
    }
    if (body != null) {
      connection.setDoOutput(true);
      // With its length known, the phone never sends a body a second time by itself.
      connection.setFixedLengthStreamingMode(body.length);
    }
    return connection;
  }

  private static byte[] bodyOf(JSONObject about) throws IOException, JSONException {
    if (about.has("bytes")) return Base64.decode(about.getString("bytes"), Base64.DEFAULT);
    return about.optString("body").getBytes("UTF-8");
  }

  /** Tells how much of a long body has gone out, in percent. */
  private static void write(byte[] body, OutputStream out, Question question) throws IOException {
    for (int sent = 0; sent < body.length; sent += PIECE) {
      out.write(body, sent, Math.min(PIECE, body.length - sent));
      if (body.length > PIECE) question.tell((int) (sent * 100L / body.length));
    }
    out.close();
  }

  private static InputStream contentOf(HttpURLConnection connection, int status)
      throws IOException {
    return status < 400 ? connection.getInputStream() : connection.getErrorStream();
  }

  private static void copy(InputStream from, OutputStream to) throws IOException {
    if (from == null) return;
    byte[] piece = new byte[PIECE];
    for (int length = from.read(piece); length >= 0; length = from.read(piece)) {
      to.write(piece, 0, length);
    }
  }
}
