package phone;

import java.io.InputStream;
import java.io.OutputStream;
import java.security.Key;
import java.security.KeyStoreSpi;
import java.security.Provider;
import java.security.SecureRandom;
import java.security.Security;
import java.security.cert.Certificate;
import java.security.spec.AlgorithmParameterSpec;
import java.util.Collections;
import java.util.Date;
import java.util.Enumeration;
import java.util.Map;
import java.util.concurrent.ConcurrentHashMap;
import javax.crypto.KeyGeneratorSpi;
import javax.crypto.SecretKey;
import javax.crypto.spec.SecretKeySpec;

/** The phone's key store. */
public final class PlayedKeyStore extends KeyStoreSpi {
  static final Map<String, Key> KEYS = new ConcurrentHashMap<>();

  /** As when the operator changes the screen lock: none of the keys works any more. */
  static void lock() {
    KEYS.replaceAll((name, key) -> new SecretKeySpec(new byte[1], "AES"));
  }

  static void install() {
    Security.addProvider(new PhoneProvider());
  }

  private static final class PhoneProvider extends Provider {
    PhoneProvider() {
      super("AndroidKeyStore", "1", "");
      put("KeyStore.AndroidKeyStore", PlayedKeyStore.class.getName());
      put("KeyGenerator.AES", Generator.class.getName());
    }
  }

  public static final class Generator extends KeyGeneratorSpi {
    @Override
    protected void engineInit(SecureRandom random) {}

    @Override
    protected void engineInit(AlgorithmParameterSpec wish, SecureRandom random) {}

    @Override
    protected void engineInit(int size, SecureRandom random) {}

    @Override
    protected SecretKey engineGenerateKey() {
      SecretKey key = new SecretKeySpec(new SecureRandom().generateSeed(32), "AES");
      KEYS.put("credentials", key);
      return key;
    }
  }

  @Override
  public Key engineGetKey(String name, char[] password) {
    return KEYS.get(name);
  }

  @Override
  public void engineDeleteEntry(String name) {
    KEYS.remove(name);
  }

  @Override
  public void engineLoad(InputStream from, char[] password) {}

  @Override
  public Certificate[] engineGetCertificateChain(String name) {
    return null;
  }

  @Override
  public Certificate engineGetCertificate(String name) {
    return null;
  }

  @Override
  public Date engineGetCreationDate(String name) {
    return null;
  }

  @Override
  public void engineSetKeyEntry(String name, Key key, char[] password, Certificate[] chain) {}

  @Override
  public void engineSetKeyEntry(String name, byte[] key, Certificate[] chain) {}

  @Override
  public void engineSetCertificateEntry(String name, Certificate certificate) {}

  @Override
  public Enumeration<String> engineAliases() {
    return Collections.enumeration(KEYS.keySet());
  }

  @Override
  public boolean engineContainsAlias(String name) {
    return KEYS.containsKey(name);
  }

  @Override
  public int engineSize() {
    return KEYS.size();
  }

  @Override
  public boolean engineIsKeyEntry(String name) {
    return true;
  }

  @Override
  public boolean engineIsCertificateEntry(String name) {
    return false;
  }

  @Override
  public String engineGetCertificateAlias(Certificate certificate) {
    return null;
  }

  @Override
  public void engineStore(OutputStream to, char[] password) {}
}
