/** A date and time of the server's as operators read it, to the second. */
export function getDate(text: string): string {
  return text.replace('T', ' ').slice(0, 19)
}
