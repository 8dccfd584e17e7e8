package android.content;

import android.app.Activity;
import android.net.Uri;
import android.os.Parcelable;
import java.util.HashMap;
import java.util.Map;
import phone.Played;

public class Intent implements Parcelable {
  public static final String ACTION_DIAL = "android.intent.action.DIAL";
  public static final String ACTION_SEND = "android.intent.action.SEND";
  public static final String ACTION_VIEW = "android.intent.action.VIEW";
  public static final String EXTRA_ALLOW_MULTIPLE = "android.intent.extra.ALLOW_MULTIPLE";
  public static final String EXTRA_INITIAL_INTENTS = "android.intent.extra.INITIAL_INTENTS";
  public static final String EXTRA_TEXT = "android.intent.extra.TEXT";
  public static final int FLAG_GRANT_READ_URI_PERMISSION = 1;
  public static final int FLAG_GRANT_WRITE_URI_PERMISSION = 2;
  private static final String ACTION_CHOOSER = "android.intent.action.CHOOSER";

  public final Map<String, Object> extras = new HashMap<>();
  public Activity own;
  private final String action;
  private Uri data;
  private String type;
  private Intent chosen;
  private int flags;

  public Intent() {
    this("");
  }

  public Intent(String action) {
    this(action, null);
  }

  public Intent(String action, Uri data) {
    this.action = action;
    this.data = data;
  }

  /** Opens another window of the app. */
  public Intent(Context context, Class<?> window) {
    this("");
    own = (Activity) Played.create(window);
  }

  public static Intent createChooser(Intent chosen, CharSequence title) {
    Intent chooser = new Intent(ACTION_CHOOSER);
    chooser.chosen = chosen;
    return chooser;
  }

  public String describe() {
    if (chosen != null) return "choose " + chosen.describe();
    Object text = extras.get(EXTRA_TEXT);
    return action.replace("android.intent.action.", "") + " " + (text == null ? data : text)
        + (type == null ? "" : " " + type);
  }

  public Intent camera() {
    Intent[] others = (Intent[]) extras.get(EXTRA_INITIAL_INTENTS);
    return others == null ? chosen : others[0];
  }

  public String getAction() {
    return action;
  }

  public Uri getData() {
    return data;
  }

  public ClipData getClipData() {
    return null;
  }

  public void setClipData(ClipData files) {}

  public Intent setType(String type) {
    this.type = type;
    return this;
  }

  public Intent setDataAndType(Uri data, String type) {
    this.data = data;
    return setType(type);
  }

  public boolean grants(int right) {
    return (flags & right) != 0;
  }

  public Intent addFlags(int more) {
    flags |= more;
    return this;
  }

  public Intent putExtra(String name, boolean value) {
    return keep(name, value);
  }

  public Intent putExtra(String name, String value) {
    return keep(name, value);
  }

  public Intent putExtra(String name, Parcelable value) {
    return keep(name, value);
  }

  public Intent putExtra(String name, Parcelable[] value) {
    return keep(name, value);
  }

  private Intent keep(String name, Object value) {
    extras.put(name, value);
    return this;
  }

  public String getStringExtra(String name) {
    return (String) extras.get(name);
  }

  @SuppressWarnings("unchecked")
  public <T extends Parcelable> T getParcelableExtra(String name) {
    return (T) extras.get(name);
  }
}
