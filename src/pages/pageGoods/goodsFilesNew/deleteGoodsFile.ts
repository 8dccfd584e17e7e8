/*
 * Asks, deletes, tells other screens by `updateStatus`, and goes back only once the backend has
 * confirmed.
 */
import { eventEmit } from '@/common/broadcast'
import { toNothing } from '@/common/failures'
import { refused } from '@/common/succeeded'
import { back, showMessage, showModal } from '@/common/wxp'
import { deleteGoods, getGoodSettingsNew } from '@/services/product'

const WARNING = `所选商品如存在发生业务情况下删除，会影响业务单据、报表统计查看及使用，是否进行删除？
删除后30天内可以在商品回收站恢复！
否则超过时间，将无法恢复！`

const TILLS = '后台数据已发生修改，请及时在收银机下传更新，以免发生销售差异.'

/** Deletes a goods after a question, and leaves its editor. */
export async function deleteGoodsFile(id: number) {
  // Settings that can't be loaded don't stop the deletion. They count as not allowing goods with
  // business history, which leads to the short question.
  const settings = await getGoodSettingsNew(undefined, true).catch(toNothing)
  const mayHaveHistory =
    settings?.Code === 0 && settings.Data.BasicSetting.AllowDeleteBusinessItem === 'Y'
  const isSure = await showModal(
    mayHaveHistory
      ? { title: '商品删除提示', content: WARNING, confirmText: '继续删除' }
      : { title: '你确定删除当前商品？', content: '' },
  )
  if (!isSure) return
  const reply = await deleteGoods({ ItemIds: [String(id)] }).catch(toNothing)
  if (refused(reply, '删除商品失败')) return
  // Sent before the check for a missing reply, since a deletion whose answer got lost may have
  // happened all the same.
  eventEmit('updateStatus')
  if (!reply) return
  await showMessage(`成功删除1条数据！${reply.Data || TILLS}`)
  back()
}
