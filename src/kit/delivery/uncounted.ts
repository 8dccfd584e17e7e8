/** Stands in the memo of what was shipped as long as nobody has counted it. Other phones see it too. */
const MARK = '待验收'
const marked = new RegExp(`^${MARK}(：|$)`)
const LONGEST_MEMO = 64

type Noted = { Memo?: string | null }

export const isUncounted = ({ Memo }: Noted) => marked.test(Memo ?? '')

/** What the memo says besides. */
export const withoutMark = ({ Memo }: Noted) => (Memo ?? '').replace(marked, '')

/** The memo behind the mark, or alone where both are too long to be stored. */
export function withMark({ Memo }: Noted): string {
  const both = Memo ? `${MARK}：${Memo}` : MARK
  return Memo && both.length > LONGEST_MEMO ? Memo : both
}
