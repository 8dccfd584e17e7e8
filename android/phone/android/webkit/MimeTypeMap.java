package android.webkit;

public class MimeTypeMap {
  public static MimeTypeMap getSingleton() {
    return new MimeTypeMap();
  }

  public String getMimeTypeFromExtension(String ending) {
    if (ending.equals("apk")) return "application/vnd.android.package-archive";
    return java.net.URLConnection.guessContentTypeFromName("a." + ending);
  }
}
