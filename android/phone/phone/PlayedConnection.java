package phone;

import java.io.IOException;
import java.io.InputStream;
import java.io.OutputStream;
import java.net.HttpURLConnection;
import java.net.SocketTimeoutException;
import java.net.URL;

/** Tries one address of the server after the other, as Android does. */
final class PlayedConnection extends HttpURLConnection {
  private final HttpURLConnection real;

  PlayedConnection(URL url, URL backend) throws IOException {
    super(url);
    real = (HttpURLConnection) backend.openConnection();
  }

  @Override
  public void connect() throws IOException {
    if (connected) return;
    reach();
    real.setRequestMethod(method);
    getRequestProperties().forEach((name, values) -> real.setRequestProperty(name, values.get(0)));
    real.setDoOutput(doOutput);
    if (doOutput) real.setFixedLengthStreamingMode(fixedContentLength);
    real.connect();
    connected = true;
  }

  private void reach() throws IOException {
    for (int delay : Played.addresses) {
      try {
        Thread.sleep(Math.min(delay, getConnectTimeout()));
      } catch (InterruptedException ended) {
        throw new IOException(ended);
      }
      if (delay < getConnectTimeout()) return;
    }
    throw new SocketTimeoutException("connect timed out");
  }

  @Override
  public OutputStream getOutputStream() throws IOException {
    connect();
    return real.getOutputStream();
  }

  @Override
  public int getResponseCode() throws IOException {
    connect();
    return real.getResponseCode();
  }

  @Override
  public InputStream getInputStream() throws IOException {
    connect();
    return real.getInputStream();
  }

  @Override
  public InputStream getErrorStream() {
    return real.getErrorStream();
  }

  @Override
  public String getContentType() {
    return real.getContentType();
  }

  @Override
  public void disconnect() {
    real.disconnect();
  }

  @Override
  public boolean usingProxy() {
    return false;
  }
}
