package android.bluetooth.le;

import java.util.ArrayList;
import java.util.List;
import java.util.Set;
import java.util.concurrent.ConcurrentHashMap;
import phone.Played;

/** Ignores who searches too often, and doesn't say so. */
public final class BluetoothLeScanner {
  private static final int MOST_STARTS = 5;
  private static final long WITHIN = 30_000;

  private static final Set<ScanCallback> searches = ConcurrentHashMap.newKeySet();
  private static final List<Long> starts = new ArrayList<>();

  public static boolean isSearching() {
    return !searches.isEmpty();
  }

  public synchronized void startScan(ScanCallback ear) {
    long now = System.currentTimeMillis();
    starts.removeIf(start -> start < now - WITHIN);
    if (starts.size() == MOST_STARTS) return;
    starts.add(now);
    searches.add(ear);
    report();
  }

  /** Devices report again and again, the first time perhaps without their names. */
  public static void report() {
    if (!Played.isPrinterOn) return;
    for (String name : new String[] {null, "Label printer", "Label printer"}) {
      for (ScanCallback ear : searches) {
        Played.onWindowThread(() -> ear.onScanResult(1, new ScanResult(name)));
      }
    }
  }

  public void stopScan(ScanCallback ear) {
    searches.remove(ear);
  }
}
