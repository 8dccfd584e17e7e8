package android.net;

import android.os.Parcelable;
import java.io.UnsupportedEncodingException;
import java.net.URI;
import java.net.URLEncoder;

public final class Uri implements Parcelable {
  private final URI address;

  private Uri(URI address) {
    this.address = address;
  }

  public static Uri parse(String text) {
    return new Uri(URI.create(text));
  }

  public static Uri fromParts(String scheme, String part, String fragment) {
    return parse(scheme + ":" + part);
  }

  public static String encode(String text) {
    try {
      return URLEncoder.encode(text, "UTF-8").replace("+", "%20");
    } catch (UnsupportedEncodingException impossible) {
      throw new IllegalStateException(impossible);
    }
  }

  public String getScheme() {
    return address.getScheme();
  }

  public String getAuthority() {
    return address.getAuthority();
  }

  public String getPath() {
    return address.getPath();
  }

  public String getLastPathSegment() {
    return getPath().substring(getPath().lastIndexOf('/') + 1);
  }

  @Override
  public String toString() {
    return address.toString();
  }
}
