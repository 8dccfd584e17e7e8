export interface Changes<Entered = unknown> {
  hasChanges: () => boolean
  /** What stands there now is no change any more, or else what is `stored`. */
  settle: (stored?: Entered) => void
}

/**
 * Tells whether what is entered differs from what stood there at first, or when `settle` was last
 * called.
 */
export function useChanges<Entered>(entered: () => Entered): Changes<Entered> {
  let settled = JSON.stringify(entered())
  return {
    hasChanges: () => JSON.stringify(entered()) !== settled,
    settle: (stored = entered()) => void (settled = JSON.stringify(stored)),
  }
}
