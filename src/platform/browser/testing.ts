/**
 * Gives this test the locks of a browser, which frees one some time after it was given back. Answers
 * what another tab takes them with.
 */
export function connectLocks() {
  const taken = new Set<string>()
  const take = (name: string) => {
    taken.add(name)
    return () => taken.delete(name)
  }
  async function request(name: string, _: LockOptions, hold: (lock: object | null) => unknown) {
    if (taken.has(name)) return hold(null)
    const free = take(name)
    await hold({ name })
    await new Promise((freed) => setTimeout(freed, 5))
    free()
  }
  Object.defineProperty(navigator, 'locks', { value: { request }, configurable: true })
  return take
}
