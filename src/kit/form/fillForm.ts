/** Fills in a stored record. What the form doesn't know stays behind. */
export function fillForm(form: object, stored: object) {
  const known = Object.entries(stored).filter(([field]) => field in form)
  Object.assign(form, Object.fromEntries(known))
}
