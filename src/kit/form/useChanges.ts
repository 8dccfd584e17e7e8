export interface Changes {
  hasChanges: () => boolean
  /** What stands there now is no change any more. */
  settle: () => void
}

/**
 * Tells whether what is entered differs from what stood there at first, or when `settle` was last
 * called.
 */
export function useChanges(entered: () => unknown): Changes {
  const read = () => JSON.stringify(entered())
  let settled = read()
  return {
    hasChanges: () => read() !== settled,
    settle: () => void (settled = read()),
  }
}
