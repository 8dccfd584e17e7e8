/**
 * Tells whether what is entered differs from what stood there at first, or when `settle` was last
 * called.
 */
export function useChanges(entered: () => unknown) {
  const read = () => JSON.stringify(entered())
  let settled = read()
  return {
    hasChanges: () => read() !== settled,
    settle: () => void (settled = read()),
  }
}
