/** What a record has under a name from outside, which may be one that all objects know, as "constructor". */
export const entryOf = <T>(record: Readonly<Record<string, T>>, name = ''): T | undefined =>
  Object.hasOwn(record, name) ? record[name] : undefined
