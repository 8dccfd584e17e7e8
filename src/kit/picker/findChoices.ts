import type { Choice } from '@/common/pickers'

/** The entries whose name contains the text, then those whose code does. */
export function findChoices<Entry extends Choice>(entries: Entry[], text: string): Entry[] {
  // The back end leaves some names and codes out.
  const isNamed = ({ Name }: Entry) => (Name ?? '').includes(text)
  const isCoded = ({ Code }: Entry) => (Code ?? '').includes(text)
  return [
    ...entries.filter(isNamed),
    ...entries.filter((entry) => isCoded(entry) && !isNamed(entry)),
  ]
}
