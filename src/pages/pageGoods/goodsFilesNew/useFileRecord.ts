import { computed, ref, shallowRef } from 'vue'
import { blankFile, copyOf, type GoodsFile, type StoredGoods } from '@/bll/goodsFile/file'
import { takeRecognised } from '@/bll/goodsFile/recognised'
import { mnemonicOf } from '@/bll/goodsFile/rules'
import { defaultUnit, settingsFrom, withoutPrices } from '@/bll/goodsFile/settings'
import { findById, findInLibrary, findOnFile, libraryGoods } from '@/bll/goodsFile/sources'
import { getSysSetting } from '@/bll/sysSetting'
import { useScan } from '@/bll/useScan'
import { isQuadenAndPro, isVarsen } from '@/common/edition'
import { toNothing } from '@/common/failures'
import { useLoaded } from '@/kit/useLoaded'
import type { Opening } from '@/kit/goodsFile/opening'
import { useGoodsFile } from '@/kit/goodsFile/useGoodsFile'
import { getGoodSettingsNew } from '@/services/product'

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

/** The record that both tabs edit, and where it comes from. */
export function useFileRecord(opening: Opening) {
  const form = useGoodsFile(blank())
  const { file, settings } = form

  const mode = ref(opening.mode)
  const isEditing = computed(() => mode.value === 'edit')
  /** What stands on the form came from this goods. */
  const source = shallowRef<{ id: number; kind: string; code: string }>()
  /** What new goods begin with. */
  let defaults: StoredGoods = {}

  async function loadDefaults() {
    // The tenant's highest price. Usually the login has loaded it.
    await getSysSetting().catch(toNothing)
    const reply = isVarsen()
      ? await getGoodSettingsNew(undefined, true).catch(toNothing)
      : undefined
    if (reply?.Code === 0) {
      Object.assign(settings, settingsFrom(reply.Data))
      defaults = withoutPrices(reply.Data.DefaultValue)
    }
    if (!defaults.UnitId) defaults = { ...defaults, ...(await defaultUnit()) }
  }

  function startAnew(Code = '') {
    source.value = undefined
    form.load({ ...defaults, Code }, isVarsen() ? stored() : blank())
    form.begin()
  }

  function take(goods: StoredGoods, changes: StoredGoods = goods) {
    const { Id, ItemType, Code } = goods
    source.value = { id: Number(Id), kind: String(ItemType || 'G'), code: String(Code) }
    // Only the goods being edited may be changed or deleted here.
    form.load(isEditing.value ? changes : { ...changes, Id: undefined }, stored())
  }

  async function takeFromLibrary(code: string) {
    source.value = undefined
    form.changeCode(code)
    const found = await findInLibrary(code)
    if (!found || !(await form.mayReplace())) return
    form.load({ ...libraryGoods(found, defaults), Code: found.Code || code }, stored())
    if (settings.isVipPriceFollowing) form.settle({ VipPrice: file.SalePrice })
  }

  /** A code that isn't on file yet is to be added. */
  async function addCode(code: string) {
    mode.value = 'add'
    startAnew(code)
    await takeFromLibrary(code)
  }

  /** The copy gets another code, with the name and price that the library knows for it. */
  async function copyTo(code: string) {
    form.changeCode(code)
    const found = await findInLibrary(code)
    if (!found || !(await form.mayReplace(['Name', 'SalePrice']))) return
    const Name = String(found.Name ?? '')
    const SalePrice = found.SalePrice || '0'
    form.settle({ Name, Mnemonic: mnemonicOf(Name), SalePrice })
    if (settings.isVipPriceFollowing) form.settle({ VipPrice: SalePrice })
  }

  async function search(code: string) {
    if (mode.value === 'copyAdd') return copyTo(code)
    if (opening.mode === 'add' && opening.code) return takeFromLibrary(code)
    const goods = await findOnFile(code, !isEditing.value)
    if (goods === null && !isEditing.value) return takeFromLibrary(code)
    if (goods === undefined || !(await form.mayReplace())) return
    if (goods) take(goods)
    else await addCode(code)
  }

  /** The code was typed. In a new file it may be one that the library knows. */
  async function confirmCode() {
    const code = file.Code.trim()
    if (!code || isEditing.value) return
    if (mode.value === 'copyAdd') await copyTo(code)
    else await takeFromLibrary(code)
  }

  const findStored = () =>
    isVarsen() && opening.id ? findById(opening.id) : findOnFile(opening.code)

  async function begin() {
    await loadDefaults()
    if (opening.mode === 'add') {
      startAnew()
      if (opening.recognition) {
        takeRecognised(file, opening.recognition)
        if (settings.isVipPriceFollowing) file.VipPrice = file.SalePrice
      }
      form.begin()
      if (opening.code) await takeFromLibrary(opening.code)
      return true
    }
    const goods = await findStored()
    if (goods && opening.mode === 'copyAdd') {
      take(goods, copyOf(goods))
      form.begin()
    } else if (goods) take(goods)
    else if (goods === null) await addCode(opening.code)
    return goods !== undefined
  }
  const { state, load: reload } = useLoaded(begin)

  // The scanner of a terminal must not replace what is being edited.
  useScan((code) => !isEditing.value && search(code), { isReady: () => state.value === 'loaded' })

  return { ...form, mode, isEditing, source, state, reload, startAnew, search, confirmCode }
}
