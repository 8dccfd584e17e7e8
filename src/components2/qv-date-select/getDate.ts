/** A date and time of the server's as operators read it, to the second; empty without one. */
export function getDate(text?: string | null): string {
  return (text ?? '').replace('T', ' ').slice(0, 19)
}
