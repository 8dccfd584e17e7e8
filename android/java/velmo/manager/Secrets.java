package velmo.manager;

import android.content.Context;
import android.content.SharedPreferences;
import android.security.keystore.KeyGenParameterSpec;
import android.security.keystore.KeyProperties;
import android.util.Base64;
import java.io.IOException;
import java.security.GeneralSecurityException;
import java.security.Key;
import java.security.KeyStore;
import java.security.ProviderException;
import javax.crypto.Cipher;
import javax.crypto.KeyGenerator;
import javax.crypto.spec.GCMParameterSpec;

/** Passwords and tokens, encrypted with a key that never leaves the phone's key store. */
final class Secrets {
  private static final String STORE = "AndroidKeyStore";
  private static final String KEY = "credentials";
  private static final String CIPHER = "AES/GCM/NoPadding";
  private static final int TAG_BITS = 128;

  private final SharedPreferences kept;

  Secrets(Context context) {
    kept = context.getSharedPreferences("credentials", Context.MODE_PRIVATE);
  }

  /** Nothing where the key has gone, as in another phone's backup: the operator logs in again. */
  synchronized String read(String name) throws IOException {
    String[] parts = kept.getString(name, "").split(" ");
    if (parts.length != 2) return null;
    try {
      Cipher cipher = Cipher.getInstance(CIPHER);
      cipher.init(Cipher.DECRYPT_MODE, key(), new GCMParameterSpec(TAG_BITS, decode(parts[0])));
      return new String(cipher.doFinal(decode(parts[1])), "UTF-8");
    } catch (GeneralSecurityException | ProviderException lost) {
      return null;
    }
  }

  synchronized void keep(String name, String secret) throws IOException, GeneralSecurityException {
    String sealed;
    try {
      sealed = seal(secret);
    } catch (GeneralSecurityException | ProviderException lost) {
      // A key that the phone has locked for good gives way to a new one.
      store().deleteEntry(KEY);
      sealed = seal(secret);
    }
    kept.edit().putString(name, sealed).commit();
  }

  synchronized void forget(String name) {
    kept.edit().remove(name).commit();
  }

  private static String seal(String secret) throws IOException, GeneralSecurityException {
    Cipher cipher = Cipher.getInstance(CIPHER);
    cipher.init(Cipher.ENCRYPT_MODE, key());
    byte[] sealed = cipher.doFinal(secret.getBytes("UTF-8"));
    return encode(cipher.getIV()) + " " + encode(sealed);
  }

  private static Key key() throws IOException, GeneralSecurityException {
    Key known = store().getKey(KEY, null);
    if (known != null) return known;
    KeyGenerator generator = KeyGenerator.getInstance(KeyProperties.KEY_ALGORITHM_AES, STORE);
    int purposes = KeyProperties.PURPOSE_ENCRYPT | KeyProperties.PURPOSE_DECRYPT;
    generator.init(new KeyGenParameterSpec.Builder(KEY, purposes)
        .setBlockModes(KeyProperties.BLOCK_MODE_GCM)
        .setEncryptionPaddings(KeyProperties.ENCRYPTION_PADDING_NONE)
        .build());
    return generator.generateKey();
  }

  private static KeyStore store() throws IOException, GeneralSecurityException {
    KeyStore store = KeyStore.getInstance(STORE);
    store.load(null);
    return store;
  }

  private static String encode(byte[] bytes) {
    return Base64.encodeToString(bytes, Base64.NO_WRAP);
  }

  private static byte[] decode(String text) {
    return Base64.decode(text, Base64.NO_WRAP);
  }
}
