/** Only the ends of a phone number; a landline with its dash stays readable. */
export const maskedPhone = (phone: string | null) =>
  (phone ?? '').replace(/^(\d{3})\d*(\d{3})$/, '$1*****$2')

/** Only the first character of a name. */
export function maskedContact(contact: string | null): string {
  const [first = '', ...others] = contact ?? ''
  return first + '*'.repeat(others.length)
}
