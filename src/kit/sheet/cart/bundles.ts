import { sumQty, type DocumentLine } from '@/bll/product'
import { showChoice } from '@/common/wxp'
import { withQty } from './line'

interface State {
  lines: DocumentLine[]
}

interface Told<Cart extends State> {
  /** As the document was last read, and as it was sent since without an answer. */
  states: Cart[]
  entered: Cart
  /** What has been stored in the place of bundles. */
  parts: DocumentLine[]
}

/** The `ItemType` of goods that aren't made of others. */
const PLAIN = 'G'

export const holds = ({ lines }: State, { ItemId }: DocumentLine) =>
  lines.some((line) => line.ItemId === ItemId)

/**
 * Some back ends store the components of a bundle in its place. Where nobody heard that, they look
 * like a colleague's, so the operator is asked. Resolves with nothing when that was left open.
 */
export async function withoutBundles<Cart extends State>(
  now: Cart,
  told: Told<Cart>,
): Promise<Told<Cart> | undefined> {
  const [read, sent] = told.states
  if (!read || !sent) return told
  const gone = sent.lines.filter(
    (line) => line.ItemType !== PLAIN && !holds(read, line) && !holds(now, line),
  )
  const isKnown = ({ ItemId, Qty }: DocumentLine) =>
    told.states.some(({ lines }) => lines.some((one) => one.ItemId === ItemId && one.Qty === Qty))
  const parts = now.lines.filter((line) => !isKnown(line))
  if (gone.length === 0 || parts.length === 0) return told

  const bundles = gone.map(({ ItemName }) => `“${ItemName}”`).join('、')
  const found = parts.map(({ ItemName, Qty }) => `${ItemName} ${Qty}`).join('、')
  const isUnpacked = await showChoice({
    content: `已存单据中没有${bundles}，但有${found}。是否由${bundles}转换而来？`,
    confirmText: '是',
    cancelText: '否',
  })
  if (!isUnpacked) return isUnpacked === undefined ? undefined : told

  const without = (cart: Cart): Cart => ({
    ...cart,
    lines: [
      ...cart.lines.filter((line) => !holds({ lines: gone }, line)),
      // What has been taken out since is less than was sent.
      ...gone.flatMap((bundle) => {
        const line = cart.lines.find(({ ItemId }) => ItemId === bundle.ItemId)
        const more = sumQty(line?.Qty, -bundle.Qty)
        return more === 0 ? [] : withQty(line ?? bundle, more)
      }),
    ],
  })
  return { states: [without(sent)], entered: without(told.entered), parts }
}
