type GiveBack = () => Promise<unknown>

/** A page that has just been reloaded may hold its claims for a moment longer. */
const LONGEST_PARTING = 300

/** Claims a name among all tabs; see `DeviceStorage`. */
export async function claim(name: string): Promise<GiveBack | undefined> {
  // Browsers have locks only where the address is a safe one.
  const { locks }: { locks?: LockManager | null } = navigator
  if (!locks) return async () => undefined
  const first = await lock(locks, name)
  if (first) return first
  await new Promise((resolve) => setTimeout(resolve, LONGEST_PARTING))
  return lock(locks, name)
}

const lock = (locks: LockManager, name: string) =>
  new Promise<GiveBack | undefined>((resolve) => {
    const freed = locks.request(name, { ifAvailable: true }, (held) => {
      if (!held) return resolve(undefined)
      return new Promise<void>((free) => {
        resolve(() => {
          free()
          return freed
        })
      })
    })
    // Where the browser refuses its locks, nobody waits for one.
    freed.catch(() => resolve(async () => undefined))
  })
