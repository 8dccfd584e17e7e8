/*
 * Ties the record of one goods file to the rights, the locks and the saving that surround it. A
 * save passes the load state, the picture upload, the checks, the question about cost and the
 * record's catching up, in that order, and then forks by mode into an edit or the filing of new
 * goods. What is returned spreads the record's members beside its own, so callers work on the same
 * file that the save reads.
 */
import { computed, ref, watchEffect } from 'vue'
import { firstFault } from '@/bll/goodsFile/checks'
import { NO_CODE } from '@/bll/goodsFile/file'
import { goodsRecord, withSalePrice } from '@/bll/goodsFile/record'
import { addPoint } from '@/bll/usagePoint'
import { isQuaden, isSolvane, isZB } from '@/common/edition'
import { usePicker } from '@/common/pick'
import { session } from '@/common/session'
import {
  exposeOperations,
  redirect,
  showMessage,
  showModal,
  showToast,
  useBar,
  useScrollToTop,
} from '@/common/wxp'
import { useSave } from '@/kit/form/useSave'
import { mayFile, useOpening } from '@/kit/goodsFile/opening'
import {
  asksAboutCost,
  COST_QUESTION,
  EDITOR,
  idOfNew,
  newGoodsOf,
  showSaved,
  useFiling,
  useLookAtFiles,
} from '@/kit/goodsFile/saved'
import { createItemInfo, editItemInfo } from '@/services/product'
import { basicFaults, moreFaults, type Locks } from './fileFaults'
import { useFileRecord } from './useFileRecord'

export type FileEditor = ReturnType<typeof useFileEditor>

/** The editor of one goods file, whose record both tabs share. */
export function useFileEditor() {
  const opening = useOpening()
  const { answer } = usePicker<'newGoods'>()
  const bar = useBar()
  const scrollToTop = useScrollToTop()
  const tab = ref<'basic' | 'more'>('basic')
  const record = useFileRecord(opening)
  const { file, picture, mode, isEditing, source, state, startAnew } = record

  const isReadOnly = isQuaden() && !isZB()
  // Worked out once at setup, unlike maySave, which follows the mode.
  const mayEdit = session.itemEditAuthority && !isReadOnly
  const maySave = computed(() => (isEditing.value ? mayEdit : mayFile(opening)))

  const locks = computed((): Locks => {
    // A new file has neither lock. In an edit the rate is locked as soon as either the basics or
    // the prices are.
    const areBasicsLocked = isEditing.value && !isZB()
    const arePricesLocked = isEditing.value && !record.settings.maySetPrices
    return { areBasicsLocked, isRateLocked: areBasicsLocked || arePricesLocked }
  })

  /** With the first stock of a new goods. */
  const sendsStock = computed(
    () => mode.value === 'copyAdd' || (mode.value === 'add' && isSolvane()),
  )

  // Runs again when the mode changes, as when a code that isn't on file turns an edit into an
  // addition. Without a branch name the title has no trailing dash.
  watchEffect(() => {
    const title = isEditing.value ? '商品编辑' : '商品新增'
    bar.title = [title, session.branchName].filter(Boolean).join('-')
  })
  addPoint(isEditing.value ? '商品档案-编辑' : '商品档案-新增')

  function getBackData() {
    mode.value = 'add'
    startAnew()
    tab.value = 'basic'
    scrollToTop()
  }
  exposeOperations({ getBackData })
  useLookAtFiles()

  const fileNew = useFiling()
  const save = useSave(async () => {
    if (state.value !== 'loaded') return
    if (picture.isUploading.value) return showToast('图片正在上传，请稍候再保存')
    if (!isSound()) return
    if (asksAboutCost(file) && !(await showModal({ content: COST_QUESTION }))) return
    // Both the question and the catching up are waited for, and the file may change meanwhile, so
    // the checks run again right before the record is built.
    if (!(await record.catchUp()) || !isSound()) return
    const goods = goodsRecord(file, sendsStock.value)
    if (isEditing.value) return record.finish(editItemInfo(goods), { failure: '请求失败' })
    const id = await idOfNew(await fileNew(file, () => createItemInfo(goods)))
    if (id) finishNew(id)
  })

  function isSound() {
    // Goes by the code of the stored goods, not by the one that stands on the form.
    const isNoCode = isEditing.value && source.value?.code === NO_CODE
    const fault = isNoCode
      ? '无码商品不允许编辑'
      : firstFault([...basicFaults(file, locks.value), ...moreFaults(file)])
    if (fault) void showMessage(fault)
    return !fault
  }

  function finishNew(id: number) {
    // Taken before getBackData, which refills the form and sets the mode to 'add'; isCopy read
    // after it would be false.
    const saved = withSalePrice(file)
    if (opening.isAwaited) return answer(newGoodsOf(saved, id))
    const isCopy = mode.value === 'copyAdd'
    getBackData()
    showSaved(saved, id, isCopy)
  }

  async function copyAndAdd() {
    if (!(await record.mayReplace())) return
    redirect(EDITOR, { from: 'copyAndAdd', item: { ItemCode: source.value?.code } })
  }

  return {
    ...record,
    tab,
    isFromShelf: opening.isFromShelf,
    isReadOnly,
    mayEdit,
    maySave,
    locks,
    sendsStock,
    save,
    copyAndAdd,
  }
}
