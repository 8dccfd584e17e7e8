package phone;

import android.bluetooth.BluetoothAdapter;
import android.bluetooth.le.BluetoothLeScanner;
import android.content.BroadcastReceiver;
import android.content.Context;
import android.content.Intent;
import android.content.IntentFilter;
import android.content.SharedPreferences;
import android.net.Uri;
import android.os.Bundle;
import android.provider.MediaStore;
import android.webkit.PermissionRequest;
import android.webkit.ValueCallback;
import android.webkit.WebChromeClient.FileChooserParams;
import android.webkit.WebResourceRequest;
import android.webkit.WebResourceResponse;
import android.webkit.WebView;
import java.io.BufferedReader;
import java.io.File;
import java.io.IOException;
import java.io.InputStreamReader;
import java.io.PrintStream;
import java.net.URL;
import java.net.URLConnection;
import java.net.URLStreamHandler;
import java.nio.file.Files;
import java.nio.file.StandardCopyOption;
import java.util.Arrays;
import java.util.Base64;
import java.util.HashMap;
import java.util.HashSet;
import java.util.Map;
import java.util.Set;
import java.util.concurrent.ConcurrentHashMap;
import java.util.concurrent.ExecutorService;
import java.util.concurrent.Executors;
import java.util.zip.ZipFile;
import org.json.JSONArray;
import org.json.JSONException;
import org.json.JSONObject;
import velmo.manager.MainActivity;
import velmo.manager.SharedFiles;

/**
 * A phone that runs the classes of the finished package. A test tells it what happens, one JSON
 * record a line, and hears in the same way what the app does.
 */
public final class Played {
  public interface Answer {
    void is(Object value);
  }

  public static final Set<String> allowed = ConcurrentHashMap.newKeySet();
  public static final Set<String> programs =
      new HashSet<>(Arrays.asList(
          Intent.ACTION_VIEW, Intent.ACTION_DIAL, "android.intent.action.CHOOSER",
          "android.settings.APPLICATION_DETAILS_SETTINGS"));
  public static final Map<BroadcastReceiver, IntentFilter> ears = new ConcurrentHashMap<>();
  public static final File folder = new File(System.getProperty("folder"));
  public static final SharedPreferences preferences = new Preferences();
  public static Context context;
  public static WebView web;
  public static volatile boolean isBluetoothOn = true;
  public static volatile boolean isLocationOn = true;
  public static volatile boolean lacksWebView;
  /** In units of which a phone's screen is some 400 wide. */
  public static volatile int narrowerSide = 411;
  /** Bytes until the printer goes out of reach. Below 0 it asks for its code, which nobody enters. */
  public static volatile int printerPatience = Integer.MAX_VALUE;

  /** Once it is off, the phone still takes what is to be printed for a while. */
  public static volatile boolean isPrinterOn = true;
  /** How long each address of a server takes to connect, in milliseconds. */
  public static volatile int[] addresses = {0};
  public static volatile boolean isKeptAwake;
  /** Bytes that the history of the page takes. */
  public static volatile int historySize;

  private static final PrintStream out = System.out;
  private static final Map<Integer, Answer> answers = new ConcurrentHashMap<>();
  private static Thread windowThread;
  private static final ExecutorService window =
      Executors.newSingleThreadExecutor(work -> windowThread = new Thread(work));
  private static final ExecutorService loaders = Executors.newCachedThreadPool();
  private static int lastId;
  private static MainActivity activity;

  public static void main(String[] words) throws Exception {
    PlayedKeyStore.install();
    URL.setURLStreamHandlerFactory(name -> name.equals("https") ? new LocalBackend() : null);
    onWindowThread(() -> launch(null));
    BufferedReader lines = new BufferedReader(new InputStreamReader(System.in, "UTF-8"));
    for (String line = lines.readLine(); line != null; line = lines.readLine()) {
      JSONObject event = new JSONObject(line);
      // Web views load on threads of their own.
      (event.has("load") ? loaders : window).execute(() -> happen(event));
    }
    System.exit(0);
  }

  private static void launch(Bundle kept) {
    context = null;
    activity = new MainActivity();
    context = activity;
    call("onCreate", kept);
  }

  public static Object create(Class<?> kind) {
    try {
      return kind.getDeclaredConstructor().newInstance();
    } catch (ReflectiveOperationException error) {
      throw new IllegalStateException(error);
    }
  }

  /** What the phone alone may call. */
  private static void call(String name, Bundle... kept) {
    try {
      Class<?>[] types = new Class<?>[kept.length];
      Arrays.fill(types, Bundle.class);
      java.lang.reflect.Method method = MainActivity.class.getDeclaredMethod(name, types);
      method.setAccessible(true);
      method.invoke(activity, (Object[]) kept);
    } catch (ReflectiveOperationException error) {
      throw new IllegalStateException(error);
    }
  }

  public static void restart() {
    Bundle kept = new Bundle();
    call("onSaveInstanceState", kept);
    call("onDestroy");
    launch(kept);
  }

  public static void onWindowThread(Runnable work) {
    window.execute(() -> {
      try {
        work.run();
      } catch (Throwable crash) {
        crash.printStackTrace();
        tell("crash", crash.toString());
      }
    });
  }

  /** Android throws where the window is touched from elsewhere, or waits for the network. */
  public static void needThread(boolean ofWindow) {
    if (ofWindow == (Thread.currentThread() == windowThread)) return;
    tell("crash", "On the wrong thread");
    throw new IllegalStateException("On the wrong thread");
  }

  public static synchronized void tell(String what, Object value) {
    out.println(new JSONObject(Map.of(what, value)));
  }

  public static synchronized void ask(String what, Object about, Answer answer) {
    answers.put(++lastId, answer);
    out.println(new JSONObject(Map.of(what, about, "id", lastId)));
  }

  public static void broadcast(Intent intent) {
    ears.forEach((ear, filter) -> {
      if (!filter.actions.contains(intent.getAction())) return;
      onWindowThread(() -> {
        ear.onReceive(context, intent);
        // What the app makes of it has gone to the page by then.
        onWindowThread(() -> tell("heard", true));
      });
    });
  }

  public static ZipFile openPackage() {
    try {
      return new ZipFile(System.getProperty("package"));
    } catch (IOException error) {
      throw new IllegalStateException(error);
    }
  }

  public static void takePhoto(Intent camera) {
    if (!camera.grants(Intent.FLAG_GRANT_WRITE_URI_PERMISSION)
        || !camera.grants(Intent.FLAG_GRANT_READ_URI_PERMISSION)) {
      throw new SecurityException("Some cameras read their photo again");
    }
    try {
      Uri place = (Uri) camera.extras.get(MediaStore.EXTRA_OUTPUT);
      Files.copy(new File(folder, "photo").toPath(), fileOf(place).toPath(),
          StandardCopyOption.REPLACE_EXISTING);
    } catch (IOException error) {
      throw new IllegalStateException(error);
    }
  }

  private static File fileOf(Uri address) throws IOException {
    return new SharedFiles().openFile(address, "rw").file;
  }

  private static void happen(JSONObject event) {
    try {
      switch (event.keys().next()) {
        case "answer" -> answers.remove(event.getInt("id")).is(event.get("answer"));
        case "load" -> load(event.getInt("id"), requestOf(event));
        case "follow" -> {
          boolean isHeld = web.client.shouldOverrideUrlLoading(web, requestOf(event));
          tell("held", isHeld);
        }
        case "started" -> web.client.onPageStarted(web, event.getString("started"), null);
        case "finished" -> web.client.onPageFinished(web, event.getString("finished"));
        case "visited" -> web.client.doUpdateVisitedHistory(web, event.getString("visited"), false);
        case "message" -> web.port.hear(event.getString("message"));
        case "back" -> activity.onBackPressed();
        case "behind" -> call(event.getBoolean("behind") ? "onStop" : "onStart");
        case "broadcast" -> {
          Intent intent = new Intent(event.getString("broadcast"));
          intent.putExtra(event.getString("extra"), event.getString("code"));
          if (ears.isEmpty()) tell("heard", false);
          else broadcast(intent);
        }
        case "wish" -> wish(event.getString("wish"), event.getString("origin"));
        case "choose" -> web.wishes.onShowFileChooser(web, chosen(), chooser(
            event.getBoolean("isForCamera")));
        case "bluetooth" -> {
          isBluetoothOn = event.getBoolean("bluetooth");
          broadcast(new Intent(BluetoothAdapter.ACTION_STATE_CHANGED));
        }
        case "location" -> isLocationOn = event.getBoolean("location");
        case "printer" -> printerPatience = event.getInt("printer");
        case "printerOn" -> {
          isPrinterOn = event.getBoolean("printerOn");
          BluetoothLeScanner.report();
        }
        case "untouched" -> {
          // For so long that a phone goes dark.
          boolean goesDark = !isKeptAwake;
          if (goesDark) call("onStop");
          tell("dark", goesDark);
        }
        case "addresses" -> {
          JSONArray delays = event.getJSONArray("addresses");
          int[] all = new int[delays.length()];
          for (int index = 0; index < all.length; index++) all[index] = delays.getInt(index);
          addresses = all;
        }
        case "historySize" -> historySize = event.getInt("historySize");
        case "webView" -> lacksWebView = !event.getBoolean("webView");
        case "narrowerSide" -> {
          narrowerSide = event.getInt("narrowerSide");
          activity.onConfigurationChanged(activity.getResources().getConfiguration());
        }
        case "lockKeys" -> PlayedKeyStore.lock();
        case "crash" -> web.client.onRenderProcessGone(web, null);
        default -> throw new IllegalArgumentException(event.toString());
      }
    } catch (Throwable crash) {
      crash.printStackTrace();
      tell("crash", crash.toString());
    }
  }

  private static WebResourceRequest requestOf(JSONObject event) throws JSONException {
    Uri url = Uri.parse(event.getString("url"));
    return new WebResourceRequest() {
      @Override
      public Uri getUrl() {
        return url;
      }

      @Override
      public boolean isForMainFrame() {
        return event.optBoolean("isMain");
      }
    };
  }

  private static void load(int id, WebResourceRequest request) throws IOException {
    WebResourceResponse response = web.client.shouldInterceptRequest(web, request);
    String content = Base64.getEncoder().encodeToString(response.content.readAllBytes());
    tell("loaded", Map.of(
        "id", id, "status", response.status, "type", response.type, "content", content));
  }

  private static void wish(String resource, String origin) {
    web.wishes.onPermissionRequest(new PermissionRequest() {
      @Override
      public Uri getOrigin() {
        return Uri.parse(origin);
      }

      @Override
      public String[] getResources() {
        return new String[] {resource};
      }

      @Override
      public void grant(String[] resources) {
        needThread(true);
        tell("granted", true);
      }

      @Override
      public void deny() {
        needThread(true);
        tell("granted", false);
      }
    });
  }

  private static FileChooserParams chooser(boolean isForCamera) {
    return new FileChooserParams() {
      @Override
      public int getMode() {
        return 0;
      }

      @Override
      public boolean isCaptureEnabled() {
        return isForCamera;
      }

      @Override
      public Intent createIntent() {
        return new Intent("android.intent.action.GET_CONTENT").setType("image/*");
      }
    };
  }

  private static ValueCallback<Uri[]> chosen() {
    return files -> {
      needThread(true);
      JSONArray paths = new JSONArray();
      try {
        for (Uri file : files == null ? new Uri[0] : files) paths.put(fileOf(file).getPath());
      } catch (IOException error) {
        throw new IllegalStateException(error);
      }
      tell("chosen", paths);
    };
  }

  /** Stands for every server there is. */
  private static final class LocalBackend extends URLStreamHandler {
    @Override
    protected URLConnection openConnection(URL url) throws IOException {
      needThread(false);
      return new PlayedConnection(url, new URL(System.getProperty("backend") + url.getFile()));
    }
  }

  private static final class Preferences implements SharedPreferences, SharedPreferences.Editor {
    private final Map<String, String> texts = new HashMap<>();

    @Override
    public String getString(String name, String otherwise) {
      return texts.getOrDefault(name, otherwise);
    }

    @Override
    public Editor edit() {
      return this;
    }

    @Override
    public Editor putString(String name, String value) {
      texts.put(name, value);
      return this;
    }

    @Override
    public Editor remove(String name) {
      texts.remove(name);
      return this;
    }

    @Override
    public boolean commit() {
      return true;
    }
  }
}
