package android.bluetooth;

import android.util.Base64;
import java.io.Closeable;
import java.io.IOException;
import java.io.OutputStream;
import java.util.Arrays;
import phone.Played;

public final class BluetoothSocket implements Closeable {
  private final BluetoothDevice device;
  private volatile boolean isOpen;
  private volatile boolean isClosed;

  BluetoothSocket(BluetoothDevice device) {
    this.device = device;
  }

  public void connect() throws IOException {
    Played.needThread(false);
    boolean waitsForCode = Played.printerPatience < 0;
    while (waitsForCode && !isClosed) Thread.onSpinWait();
    if (isClosed || Played.printerPatience == 0 || !Played.isPrinterOn) {
      throw new IOException("read failed, socket might be closed");
    }
    isOpen = true;
  }

  public boolean isConnected() {
    return isOpen;
  }

  public BluetoothDevice getRemoteDevice() {
    return device;
  }

  /** The printer goes out of reach after as many bytes as the test says. */
  public OutputStream getOutputStream() {
    return new OutputStream() {
      @Override
      public void write(int one) throws IOException {
        write(new byte[] {(byte) one}, 0, 1);
      }

      @Override
      public void write(byte[] bytes, int from, int length) throws IOException {
        if (!isOpen || Played.printerPatience < length) throw new IOException("Broken pipe");
        if (!Played.isPrinterOn) return;
        Played.printerPatience -= length;
        byte[] piece = Arrays.copyOfRange(bytes, from, from + length);
        Played.tell("printed", Base64.encodeToString(piece, Base64.NO_WRAP));
      }
    };
  }

  @Override
  public void close() throws IOException {
    if (isOpen) Played.tell("released", true);
    isOpen = false;
    isClosed = true;
  }
}
