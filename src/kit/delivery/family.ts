/*
 * Puts together what shipments and receipts share, from the calls of either end. Saving, removing
 * and approving go to the calls passed in; the wording comes from the title, and `end` decides how
 * a stored document reads and prints. The calls exclude `list`, so the caller has to bring its own
 * listing.
 */
import { session } from '@/common/session'
import type { SheetListing, SheetReading } from '@/kit/sheet/family'
import type { DistributionHeader } from '@/services/distributionCalls'
import type { SheetCalls } from '@/services/sheetCalls'
import { distributionDetail, distributionSuccess, withRefresh } from './distribution'
import { distributionRecord } from './shipmentRecord'

/** What the documents of both ends have in common by which goods go from one branch to another. */
export function distributionFamily(
  end: Parameters<typeof distributionDetail>[0],
  title: string,
  calls: Omit<SheetCalls<DistributionHeader>, 'list'>,
) {
  // The title 调拨 makes 调拨单, while the points below take the bare title.
  const name = `${title}单`
  return {
    name,
    points: {
      list: `${title}单据列表`,
      query: `${title}-单据查询条件`,
      cart: `${title}-选择商品`,
      detail: `${title}详情`,
      success: `${title}-审核成功`,
    },
    list: {
      remove: calls.remove,
      staysAfterRefusal: true,
      // A function, so that the grant is read when a list asks, not when the family is built.
      showsAmounts: () => session.hasDeliveryPriceGrant,
      hidesTotal: true,
    } satisfies Partial<SheetListing>,
    saving: {
      load: calls.detail,
      add: calls.add,
      edit: calls.edit,
      words: { save: '保存单据' },
    },
    detail: {
      ...distributionDetail(end, name),
      // The lines go back as they came.
      memo: { record: ({ header, stored }) => distributionRecord(header, stored) },
      // `ModifiedCount` tells the back end which state was seen. An outdated one ends in a message
      // and undefined.
      approve: ({ Id, ModifiedCount }) => withRefresh(calls.approve({ Id, ModifiedCount })),
    } satisfies SheetReading<DistributionHeader>,
    success: distributionSuccess,
  }
}
