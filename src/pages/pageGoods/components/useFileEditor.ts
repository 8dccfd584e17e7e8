/*
 * Holds the state and the actions of one goods editor, from the first load to the save. `begin`
 * fetches the defaults first, because new files and library goods are built on them, and then
 * fills the form with the goods that the opening asks for. After that, scans and typed codes
 * refill it through `search` and `confirmCode`. `mode` steers all of this and decides whether a
 * save creates or edits; it turns to 'add' when a code proves not to be on file. `source`
 * remembers the stored goods that the form was filled from.
 */
import { computed, ref, shallowRef, watchEffect } from 'vue'
import { firstFault } from '@/bll/goodsFile/checks'
import { blankFile, copyOf, NO_CODE, type GoodsFile, type StoredGoods } from '@/bll/goodsFile/file'
import { takeRecognised } from '@/bll/goodsFile/recognised'
import { goodsRecord, withSalePrice } from '@/bll/goodsFile/record'
import { mnemonicOf } from '@/bll/goodsFile/rules'
import { defaultUnit, settingsFrom, withoutPrices } from '@/bll/goodsFile/settings'
import { findById, findInLibrary, findOnFile, libraryGoods } from '@/bll/goodsFile/sources'
import { addPoint } from '@/bll/usagePoint'
import { useScan } from '@/bll/useScan'
import { eventEmit } from '@/common/broadcast'
import { isQuaden, isQuadenAndPro, isSolvane, isVarsen, isZB } from '@/common/edition'
import { usePicker } from '@/common/pick'
import { session } from '@/common/session'
import { succeeded } from '@/common/succeeded'
import {
  back,
  exposeOperations,
  redirect,
  showMessage,
  showModal,
  showToast,
  useBar,
  useOptions,
} from '@/common/wxp'
import { useLoaded } from '@/kit/form/useLoaded'
import { useSave } from '@/kit/form/useSave'
import { openingOf, type EditorOptions } from '@/kit/goodsFile/opening'
import { asksAboutCost, COST_QUESTION, EDITOR, newGoodsOf, showSaved } from '@/kit/goodsFile/saved'
import { useGoodsFile } from '@/kit/goodsFile/useGoodsFile'
import { mayAddGoods } from '@/pagebm/modules'
import { createItemInfo, editItemInfo, getGoodSettingsNew } from '@/services/product'
import { basicFaults, moreFaults } from './fileFaults'

export type FileEditor = ReturnType<typeof useFileEditor>

/**
 * A function rather than a constant, so that each call gives a fresh object and asks for the
 * edition at that moment.
 */
const blank = (): GoodsFile => ({
  ...blankFile(),
  UpperStock: '99999999',
  UnifiedWay: isQuadenAndPro() ? 2 : 1,
})

/** What a stored goods doesn't forbid is allowed. */
const stored = (): GoodsFile => ({
  ...blankFile(),
  UnifiedWay: blank().UnifiedWay,
  AllowDiscount: true,
  AllowChangePrice: true,
  AllowGive: true,
})

/** The editor of one goods file, whose record both tabs share. */
export function useFileEditor() {
  const opening = openingOf(useOptions<EditorOptions>())
  const { answer } = usePicker<'newGoods'>()
  const bar = useBar()
  const form = useGoodsFile(blank())
  const { file, settings, picture } = form

  // `opening.mode` keeps what the page was opened for, while this one moves on. Several decisions
  // below need the first, so the two can't be swapped.
  const mode = ref(opening.mode)
  const isEditing = computed(() => mode.value === 'edit')
  /** What stands on the form came from this goods. */
  const source = shallowRef<{ id: number; kind: string; code: string }>()
  /** What new goods begin with. */
  let defaults: StoredGoods = {}

  const isReadOnly = isQuaden() && !isZB()
  const mayEdit = session.itemEditAuthority && !isReadOnly
  // Example: a page opened to edit a code that isn't on file ends up in mode 'add', while
  // `opening.mode` is still 'edit'. Then `mayAddGoods()` decides.
  const maySave = computed(() => {
    if (isEditing.value) return mayEdit
    // Whoever came to edit a goods that isn't on file hasn't been asked for this right yet.
    return !isReadOnly && (opening.mode !== 'edit' || mayAddGoods())
  })

  watchEffect(() => {
    const title = isEditing.value ? '商品编辑' : '商品新增'
    bar.title = [title, session.branchName].filter(Boolean).join('-')
  })
  // Runs once during setup, so it counts the mode the page was opened in and not a later change.
  addPoint(isEditing.value ? '商品档案-编辑' : '商品档案-新增')

  // A failed request leaves settings and defaults as they are, and the form still opens.
  async function loadDefaults() {
    const reply = isVarsen()
      ? await getGoodSettingsNew(undefined, true).catch(() => undefined)
      : undefined
    if (reply?.Code === 0) {
      Object.assign(settings, settingsFrom(reply.Data))
      defaults = withoutPrices(reply.Data.DefaultValue)
    }
    // The unit is fetched separately when the defaults bring none, which is also the case after a
    // failure and in editions without these settings.
    if (!defaults.UnitId) defaults = { ...defaults, ...(await defaultUnit()) }
  }

  // `Code` comes after the defaults, so the given code wins even when it is empty. Clearing
  // `source` cuts the tie to whatever goods was shown before.
  function startAnew(Code = '') {
    source.value = undefined
    form.load({ ...defaults, Code }, isVarsen() ? stored() : blank())
  }

  // `goods` is what `source` remembers, `changes` what goes onto the form. They differ for a copy,
  // where `begin` passes altered data but the origin is still the stored goods.
  function take(goods: StoredGoods, changes: StoredGoods = goods) {
    const { Id, ItemType, Code } = goods
    source.value = { id: Number(Id), kind: String(ItemType || 'G'), code: String(Code) }
    // Only the goods being edited may be changed or deleted here.
    form.load(isEditing.value ? changes : { ...changes, Id: undefined }, stored())
  }

  // The form is begun anew even if the library knows nothing, so the code is kept and the rest
  // returns to the defaults. This happens after the lookup, leaving the old content in place until
  // the reply is there.
  async function takeFromLibrary(code: string) {
    const found = await findInLibrary(code)
    startAnew(code)
    if (!found) return
    form.load({ ...libraryGoods(found, defaults), Code: found.Code || code }, stored())
    // Has to follow the load, which brings the sale price that is copied here.
    if (settings.isVipPriceFollowing) file.VipPrice = file.SalePrice
  }

  /** A code that isn't on file yet is to be added. */
  async function addCode(code: string) {
    mode.value = 'add'
    await takeFromLibrary(code)
  }

  /** The copy gets another code, with the name and price that the library knows for it. */
  async function copyTo(code: string) {
    // Set before the lookup, so the copy has its new code even if the library doesn't know it.
    file.Code = code
    const found = await findInLibrary(code)
    if (!found) return
    const Name = String(found.Name ?? '')
    const SalePrice = (found.SalePrice as number) || '0'
    Object.assign(file, { Name, Mnemonic: mnemonicOf(Name), SalePrice })
    if (settings.isVipPriceFollowing) file.VipPrice = SalePrice
  }

  // A copy keeps its content and takes little more than the code. A page opened to add a given
  // code goes straight to the library. Otherwise the goods on file come first: `null` means there
  // is none and the code is added, while `undefined` leaves the form as it is.
  async function search(code: string) {
    if (mode.value === 'copyAdd') return copyTo(code)
    if (!isEditing.value) file.Code = code
    if (opening.mode === 'add' && opening.code) return takeFromLibrary(code)
    const goods = await findOnFile(code, !isEditing.value)
    if (goods) take(goods)
    else if (goods === null) await addCode(code)
  }

  /** The code was typed. In a new file it may be one that the library knows. */
  async function confirmCode() {
    // The library is asked before `takeFromLibrary`, because that begins the form anew even
    // without a find. An unknown code thus doesn't wipe out what was already typed.
    const code = file.Code.trim()
    if (!code || isEditing.value) return
    if (mode.value === 'copyAdd') await copyTo(code)
    else if (await findInLibrary(code)) await takeFromLibrary(code)
  }

  const findStored = () =>
    isVarsen() && opening.id ? findById(opening.id) : findOnFile(opening.code)

  // Answers false when the lookup gave `undefined`, which is no result at all. `null` is an
  // answer: the goods isn't on file, and its code is offered as a new one.
  async function begin() {
    await loadDefaults()
    if (opening.mode === 'add') {
      startAnew()
      if (opening.recognition) takeRecognised(file, opening.recognition)
      if (opening.code) await takeFromLibrary(opening.code)
      return true
    }
    const goods = await findStored()
    if (goods && opening.mode === 'copyAdd')
      take(goods, { ...copyOf(goods), StockQty: opening.stock })
    else if (goods) take(goods)
    else if (goods === null) await addCode(opening.code)
    return goods !== undefined
  }
  const { state, load: reload } = useLoaded(begin)

  // The scanner of a terminal must not replace what is being edited.
  useScan((code) => !isEditing.value && search(code))

  // Also used after a save to make room for the next goods. The defaults loaded at the start are
  // used again without another request.
  function getBackData() {
    mode.value = 'add'
    startAnew()
  }
  exposeOperations({ getBackData })

  const save = useSave(async () => {
    if (picture.isUploading.value) return showToast('图片正在上传，请稍候再保存')
    // Judged by the code the goods was loaded with, since the one on the form may have changed.
    const isNoCode = isEditing.value && source.value?.code === NO_CODE
    const fault = isNoCode
      ? '无码商品不允许编辑'
      : firstFault([...basicFaults(file), ...moreFaults(file)])
    if (fault) return showMessage(fault)
    if (asksAboutCost(file) && !(await showModal({ content: COST_QUESTION }))) return
    // Stock goes along with a copy, or with new goods under `isSolvane()`. An edit sends none
    // through this flag.
    const withStock = mode.value === 'copyAdd' || (mode.value === 'add' && isSolvane())
    const record = goodsRecord(file, withStock)
    // The request layer has told of an exception.
    if (isEditing.value) {
      if (succeeded(await editItemInfo(record).catch(() => undefined), '请求失败'))
        await finishEdit()
      // Needed even after a failed edit; otherwise the record would go on to be created as new
      // goods.
      return
    }
    const reply = await createItemInfo(record).catch(() => undefined)
    if (succeeded(reply, '请求失败')) finishNew(reply.Data.ItemId)
  })

  // The event goes out before the message, so listeners don't have to wait until the message is
  // closed.
  async function finishEdit() {
    eventEmit('updateSalePrice')
    await showMessage('保存成功')
    back()
  }

  // An awaited goods is handed to the caller and the form is left alone. Otherwise `isCopy` must
  // be read before `getBackData`, which sets the mode to 'add'.
  function finishNew(id: number) {
    const saved = withSalePrice(file)
    if (opening.isAwaited) return answer(newGoodsOf(saved, id))
    const isCopy = mode.value === 'copyAdd'
    getBackData()
    showSaved(saved, id, isCopy)
  }

  // Opens the editor again for a copy of this goods. A stock that is empty or not a number is
  // passed on as 0.
  function copyAndAdd() {
    const item = { ItemCode: file.Code, StockQty: Number(file.StockQty) || 0 }
    redirect(EDITOR, { from: 'copyAndAdd', item })
  }

  return {
    ...form,
    mode,
    isEditing,
    source,
    isFromShelf: opening.isFromShelf,
    isReadOnly,
    mayEdit,
    maySave,
    state,
    reload,
    search,
    confirmCode,
    save,
    copyAndAdd,
  }
}
