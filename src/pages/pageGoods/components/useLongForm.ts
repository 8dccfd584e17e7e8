/*
 * Holds the state and the actions that the long forms share; what differs between them comes in
 * through `kind`. `begin` loads the defaults, sets up a new form and then replaces it with the
 * stored goods or a copy if the opening asks for one. While the goods is new, `search` either puts
 * a goods that is on file into `known` or fills the form from the shared library. Steps that load
 * a goods, switch its code or change its prices also call `margin.follow`, so that a typed margin
 * doesn't outlive the prices it belonged to.
 */
import { computed, ref, shallowRef, watchEffect } from 'vue'
import { firstFault, type Check } from '@/bll/goodsFile/checks'
import { copyOf, NO_CODE, type GoodsFile, type StoredGoods } from '@/bll/goodsFile/file'
import { takeRecognised } from '@/bll/goodsFile/recognised'
import { defaultUnit, settingsFrom } from '@/bll/goodsFile/settings'
import { findInLibrary, findOnFile } from '@/bll/goodsFile/sources'
import { addPoint } from '@/bll/usagePoint'
import { useScan } from '@/bll/useScan'
import { isVarsen } from '@/common/edition'
import { toNothing } from '@/common/failures'
import { session } from '@/common/session'
import { open, showMessage, useBar, useScrollToTop } from '@/common/wxp'
import { useLoaded } from '@/kit/useLoaded'
import type { Opening } from '@/kit/goodsFile/opening'
import { EDITOR } from '@/kit/goodsFile/saved'
import { useGoodsFile } from '@/kit/goodsFile/useGoodsFile'
import { getDefaultValues, getGoodSettings } from '@/services/product'
import { useMargin } from './useMargin'

export type LongForm = ReturnType<typeof useLongForm>

/** What tells the long forms apart while they are filled in. */
interface LongFormKind {
  /**
   * There is no title for a copy: whatever isn't 'edit' uses `add`.
   */
  titles: { add: string; edit: string }
  points: { add: string; edit: string }
  /** What a new form begins with. */
  blank: () => GoodsFile
  /** What it takes of the tenant's default values. */
  defaultsOf: (stored: StoredGoods) => StoredGoods
  /** The stored record with this id, where the edition has one; null when there is none. */
  find: (id: number) => Promise<StoredGoods | null | undefined>
  /** What keeps it from being saved. */
  faults: (file: GoodsFile) => Check[]
  /** Said to those who may not open a goods that is on file already. */
  refusal: string
}

/** What these forms believe the shared library. */
const libraryFields = [
  'Name',
  'Mnemonic',
  'SelfCode',
  'CategoryId',
  'CategoryName',
  'CategoryCode',
  'BrandId',
  'BrandName',
  'SalePrice',
  'PurcPrice',
  'MeasureFlag',
] as const

/**
 * Picks the listed fields and drops those without a value, so gaps in the library don't overwrite
 * the form. A find with Name '山楂' and SalePrice 0 yields just the name.
 */
const told = (found: StoredGoods, fields: readonly (keyof GoodsFile)[]): StoredGoods =>
  Object.fromEntries(fields.map((field) => [field, found[field]]).filter(([, value]) => value))

/** A goods on one long form, with a search while it is new. */
export function useLongForm(opening: Opening, kind: LongFormKind) {
  const form = useGoodsFile(kind.blank(), kind.find)
  const { file, settings } = form
  const bar = useBar()
  const scrollToTop = useScrollToTop()

  const mode = ref(opening.mode)
  const isEditing = computed(() => mode.value === 'edit')
  // Filled in advance only for a page opened to add; a code that came with an edit or a copy is
  // not shown as a search.
  const searchText = ref(opening.mode === 'add' ? opening.code : '')
  /** A goods on file that the search came upon. */
  const known = shallowRef<StoredGoods>()
  const isNoCode = ref(false)
  const wasFoundByCode = ref(false)
  /** Whether stock is kept, where the business way leaves it open. */
  const usualStock = ref(file.IsStock)
  const margin = useMargin(file)
  let defaults: StoredGoods = {}

  watchEffect(() => {
    const title = kind.titles[isEditing.value ? 'edit' : 'add']
    bar.title = [title, session.branchName].filter(Boolean).join('-')
  })
  addPoint(kind.points[isEditing.value ? 'edit' : 'add'])

  // `usualStock` is read after `form.load`, when the file holds the stock flag of the new goods.
  function load(stored: StoredGoods, base: GoodsFile) {
    margin.follow()
    form.load(stored, base)
    usualStock.value = file.IsStock
  }

  // A code among the defaults wins over the text that was searched for.
  function startAnew() {
    load({ ...defaults, Code: defaults.Code || searchText.value }, kind.blank())
    form.begin()
  }

  // The base for a stored goods leaves low stock and both tax rates empty, so that the beginning
  // values of a new form don't pass for stored ones.
  const take = (stored: StoredGoods) =>
    load(stored, { ...kind.blank(), LowerStock: '', SaleTax: '', PurchaseTax: '' })

  // The two requests fail independently of each other, and the form opens in either case.
  async function loadDefaults() {
    if (isVarsen()) {
      const reply = await getGoodSettings(undefined, true).catch(toNothing)
      if (reply?.Code === 0) Object.assign(settings, settingsFrom(reply.Data))
      const values = await getDefaultValues().catch(toNothing)
      // Set after the settings are merged, so the merge can't replace it. A failed request counts
      // as no permission.
      settings.maySetPrices = values?.Code === 0 && Boolean(values.IsDirectAdjustPrice)
      const { ItemType, ProductGroupId, ProductGroupCode, ProductGroupName } =
        reply?.Data?.DefaultValue ?? {}
      // Later spreads win: what `kind.defaultsOf` takes over replaces the product group and item
      // type from the settings.
      defaults = {
        ItemType,
        ProductGroupId,
        ProductGroupCode,
        ProductGroupName,
        ...(values?.Code === 0 ? kind.defaultsOf(values.Item) : {}),
      }
    }
    if (!defaults.UnitId) defaults = { ...defaults, ...(await defaultUnit()) }
  }

  // Clearing the `Id` makes this a new goods before anything is looked up. `form.mayReplace` is
  // asked only after a find, so an unknown code raises no question.
  async function takeFromLibrary(code: string) {
    file.Id = undefined
    changeCode(code)
    const found = await findInLibrary(code)
    if (!found || !(await form.mayReplace())) return
    // `BusinessWay` is passed on separately because `told` would drop a 0.
    const { Code = code, UnitId, UnitName, BusinessWay = 0 } = found
    form.settle({ ...told(found, libraryFields), Code, BusinessWay: Number(BusinessWay) })
    // The unit is taken as a pair or not at all; an id without its name would leave the old name
    // beside the new id.
    if (UnitId && UnitName) form.settle({ UnitId, UnitName })
    if (settings.isVipPriceFollowing) form.settle({ VipPrice: file.SalePrice })
  }

  function changeCode(code: string) {
    form.changeCode(code)
    form.followCode()
    margin.follow()
  }

  /** The copy gets another code, with the names that the library knows for it. */
  async function copyTo(code: string) {
    // Without a find, `names` is empty and the code stays as entered. A code from the library
    // replaces it even if the names are then refused.
    changeCode(code)
    const found = (await findInLibrary(code)) ?? {}
    const names = told(found, ['Name', 'Mnemonic', 'SelfCode'])
    file.Code = String(found.Code || code)
    if (await form.mayReplace(['Name', 'SelfCode'])) form.settle(names)
  }

  // A scan passes its code in, and the search box shows it; without an argument the text in the
  // box counts. A hit on file doesn't touch the form but waits in `known` for the user's decision.
  async function search(code = searchText.value) {
    searchText.value = code
    if (!code.trim()) return showMessage('请输入货号查询')
    if (mode.value === 'copyAdd') return copyTo(code)
    if (opening.mode === 'add' && opening.code) return takeFromLibrary(code)
    const found = await findOnFile(code, true)
    if (found) known.value = found
    else if (found === null) await takeFromLibrary(code)
  }

  /** Answers whether to go on to the goods that is on file. */
  async function closeGoodsPopup(isWanted: boolean) {
    // Both values are read before `known` is cleared, as they are needed to open the goods
    // afterwards.
    const { Code: code, Id: id } = known.value ?? {}
    known.value = undefined
    if (!isWanted) return
    if (session.goodEditUse) open(EDITOR, { code, id })
    else await showMessage(kind.refusal)
  }

  // The new form is set up even for an edit and then overwritten. False is answered when a lookup
  // gave nothing usable, whereas `null` from the search by code leads to `addCode`.
  async function begin() {
    await loadDefaults()
    startAnew()
    if (opening.recognition) takeRecognised(file, opening.recognition)
    form.begin()
    if (opening.mode === 'add') return true
    const byId = isVarsen() && opening.id ? await kind.find(opening.id) : undefined
    // Under `isVarsen()` an id that finds nothing ends here and doesn't fall back to the code.
    if (isVarsen() && opening.id && !byId) return false
    const stored = byId ?? (await findOnFile(opening.code))
    if (stored === undefined) return false
    // Outside `isVarsen()`, `longFormRows` hides the initial stock when this is set.
    wasFoundByCode.value = isEditing.value && !byId && stored !== null
    if (stored === null) await addCode()
    else if (opening.mode === 'copyAdd') takeCopy(stored)
    else {
      take(stored)
      isNoCode.value = stored.Code === NO_CODE
    }
    return true
  }
  const { state, load: reload } = useLoaded(begin)
  // Scans are ignored until loading is done, as `begin` would overwrite what they bring.
  useScan((code) => !isEditing.value && search(code), { isReady: () => state.value === 'loaded' })

  /** A code that isn't on file yet is to be added. */
  async function addCode() {
    mode.value = 'add'
    searchText.value = opening.code
    await takeFromLibrary(opening.code)
  }

  // The picture is emptied, so a copy starts without the one of its origin.
  function takeCopy(stored: StoredGoods) {
    take({ ...copyOf(stored), ImagePath: '' })
    form.begin()
  }

  // The spaces are removed from the mnemonic first, so that the checks see what will be saved: 'a
  // b' becomes 'ab'. The message isn't awaited, and the caller gets its answer at once.
  function isSound() {
    file.Mnemonic = file.Mnemonic.replace(/\s/g, '')
    const fault = isNoCode.value ? '无码商品不允许编辑' : firstFault(kind.faults(file))
    if (fault) void showMessage(fault)
    return !fault
  }

  async function catchUp() {
    const isThere = await form.catchUp()
    margin.follow()
    return isThere
  }

  function getBackData() {
    mode.value = 'add'
    searchText.value = ''
    startAnew()
    scrollToTop()
  }

  // A new code is followed up only while the goods is new. Either price drops a typed margin,
  // which is then worked out from the prices again.
  function change(field: keyof GoodsFile, value: unknown) {
    form.change(field, value)
    if (field === 'Code' && !isEditing.value) form.followCode()
    if (field === 'SalePrice' || field === 'PurcPrice') margin.follow()
  }

  return {
    ...form,
    recognition: opening.recognition,
    isFromShelf: opening.isFromShelf,
    mode,
    isEditing,
    isNoCode,
    isSound,
    wasFoundByCode,
    usualStock,
    margin,
    searchText,
    known,
    state,
    reload,
    search,
    closeGoodsPopup,
    getBackData,
    catchUp,
    change,
  }
}
