/*
 * Describes the tabs of the transfer list as data: which call loads a tab, which rows belong to it
 * and where a row leads. A requisition in the first tab becomes a transfer through convert, which
 * then appears under picking and, once approved, under the finished ones. The session is read
 * whenever stages is called, so it has to be filled by then.
 */
import { BadgeCheck, PackageSearch, Truck } from '@lucide/vue'
import { toNothing } from '@/common/failures'
import { session } from '@/common/session'
import { succeeded } from '@/common/succeeded'
import { showModal } from '@/common/wxp'
import type { Stage } from '@/kit/delivery/stages'
import type { DistributionRow } from '@/services/distributionCalls'
import {
  approveTransferPickingRecive,
  getTransferOrder,
  getTransferPickingOrder,
  QUESTION,
} from '@/services/transferOrder'
import { openTransfer } from '../transfer'
import { routes } from '../transferRoutes'

/** From the requisitions that wait for their goods to the transfers that have left. */
export const stages = (): Stage[] => [
  {
    name: '待配送',
    icon: Truck,
    task: '配送',
    emptyText: '暂无要货单~~',
    isAsked: true,
    load: getTransferOrder,
    // Otherwise its requisitions become documents of the newer distribution.
    advance: session.isUseNewDelivery
      ? undefined
      : { question: '确定将该要货单从待配送状态变成待拣货状态吗？', run: convert },
  },
  {
    name: '待拣货',
    icon: PackageSearch,
    task: '拣货',
    emptyText: '暂无调货单~~',
    query: routes.query,
    form: session.isUseNewDelivery ? undefined : routes.form,
    load: (query) => getTransferPickingOrder({ ...query, Status: 0 }),
    holds: ({ Status }) => Status === 0,
    open: (row) => openTransfer(routes.pick, 'DB', row),
  },
  {
    name: '已完成',
    icon: BadgeCheck,
    emptyText: '暂无调货单~~',
    tellsMaker: true,
    query: routes.query,
    load: (query) => getTransferPickingOrder({ ...query, Status: 1 }),
    // The request asks for status 1, but its answer can hold rows of status 2, which are finished
    // as well.
    holds: ({ Status }) => Status === 1 || Status === 2,
    open: (row) => openTransfer(routes.detail, 'DB', row),
  },
]

async function convert({ Id }: DistributionRow): Promise<boolean> {
  const send = (ask: Parameters<typeof approveTransferPickingRecive>[0]) =>
    approveTransferPickingRecive(ask).catch(toNothing)
  // The first request goes without ConfirmSave, so the server can answer with a question instead
  // of converting.
  const reply = await send({ Id })
  if (reply?.Code !== QUESTION) return succeeded(reply)
  const isSure = await showModal({ title: '订单状态转换', content: reply.Message ?? '' })
  // Only a yes sends the request again, now with ConfirmSave; a no gives false and converts
  // nothing.
  return isSure && succeeded(await send({ Id, ConfirmSave: true }))
}
