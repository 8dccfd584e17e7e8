/**
 * Another site could lay the app, unseen, over buttons of its own, and so have the operator approve a
 * document with a tap that was meant for them.
 */
export function isInForeignFrame(): boolean {
  try {
    for (let page: Window = window; page !== page.parent; page = page.parent) {
      // Another site doesn't even tell where it is.
      if (page.parent.location.origin !== location.origin) return true
    }
    return false
  } catch {
    return true
  }
}
