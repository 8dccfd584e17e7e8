/** The form of a stored record. What the form doesn't know stays behind. */
export function formFrom<Form extends object>(blank: Form, stored: object): Form {
  const known = Object.entries(stored).filter(([field]) => field in blank)
  return { ...blank, ...Object.fromEntries(known) }
}
