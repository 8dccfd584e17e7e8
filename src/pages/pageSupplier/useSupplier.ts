/*
 * Holds the form of one supplier for an editor screen. The stored supplier comes in through the
 * screen's options, `read` fetches it anew by its Id, and `save` sends the form's vendor through
 * the record's `finish`, closing the screen once that is done. After a change, two events carry
 * the news to other screens.
 */
import { eventEmit } from '@/common/broadcast'
import { tiedOnto, type Together } from '@/common/changedOnto'
import type { ResponseEnvelope } from '@/common/records'
import { dataOf } from '@/common/succeeded'
import { closeScreen, useOptions, useScreen } from '@/common/wxp'
import { useRecord } from '@/kit/form/useRecord'
import {
  createVendor,
  GetVendorDetail,
  type ShortVendor,
  type StoredVendor,
  type Vendor,
} from '@/services/partner'

/** The supplier that the editor was opened with, or a new one. */
export function useSupplier<Form extends object>(
  blank: Form,
  formOf: (stored: StoredVendor) => NoInfer<Form>,
  together: Together<Form> = [],
) {
  const { supplierObj } = useOptions<{ supplierObj: StoredVendor }>()
  const screen = useScreen()

  // The answer is a list: an empty one becomes null, while a falsy answer passes through
  // unchanged, so the two stay distinct.
  async function read({ Id }: StoredVendor) {
    const found = await dataOf(GetVendorDetail({ Id }))
    return found && (found[0] ?? null)
  }

  const { finish, ...record } = useRecord({
    blank,
    stored: supplierObj,
    read: supplierObj && (() => read(supplierObj)),
    formOf,
    onto: tiedOnto(together),
    // Uses `record`, which is assigned only when useRecord returns, so this must not run during
    // that call.
    tell(reply?: ResponseEnvelope<string>) {
      // Where the back end gives the code, its answer tells it.
      const code = 'Code' in record.form ? record.form.Code : reply?.Data
      eventEmit('refershSuppliers', code)
      eventEmit('refreshSupplierDetail', { checkChange: true })
    },
    list: '../supplierList/supplierList',
  })

  const save = (vendor: Vendor | ShortVendor) =>
    finish(createVendor(vendor), { failure: '请求失败', done: () => closeScreen(screen) })

  return { ...record, save }
}
