package android.os;

import java.util.HashMap;
import java.util.Map;

public final class Bundle {
  private final Map<String, String> texts = new HashMap<>();

  public void putAll(Bundle other) {
    texts.putAll(other.texts);
  }

  public void putString(String name, String value) {
    texts.put(name, value);
  }

  public String getString(String name) {
    return texts.get(name);
  }

  public String getString(String name, String otherwise) {
    return texts.containsKey(name) ? texts.get(name) : otherwise;
  }
}
