// Keeps a text from being read in passing, in a settings file or in a link between apps. It is no
// encryption: secrets belong into the credential store.

export function encrpyt(text: string): string {
  const bytes = new TextEncoder().encode(text).toReversed()
  return btoa(String.fromCharCode(...bytes))
}

/** The text that `encrpyt` scrambled. */
export function decrpyt(scrambled: string): string {
  const bytes = Uint8Array.from(atob(scrambled), (letter) => letter.charCodeAt(0))
  return new TextDecoder().decode(bytes.toReversed())
}
