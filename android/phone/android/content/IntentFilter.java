package android.content;

import java.util.HashSet;
import java.util.Set;

public class IntentFilter {
  public final Set<String> actions = new HashSet<>();

  public final void addAction(String action) {
    actions.add(action);
  }
}
