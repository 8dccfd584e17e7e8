import { reactive } from 'vue'
import { fileFrom, type GoodsFile, type StoredGoods } from '@/bll/goodsFile/file'
import { mnemonicOf } from '@/bll/goodsFile/rules'
import { freeCode, freeSelfCode, lastDigits, noSettings } from '@/bll/goodsFile/settings'
import { findById, findOnFile } from '@/bll/goodsFile/sources'
import { eventEmit } from '@/common/broadcast'
import { tiedOnto, withTogether, type Together } from '@/common/changedOnto'
import { isOnlyQuaden, isVarsen } from '@/common/edition'
import { toNothing } from '@/common/failures'
import { pick } from '@/common/pick'
import { succeeded } from '@/common/succeeded'
import { showModal } from '@/common/wxp'
import { usePicture } from '@/kit/form/usePicture'
import { useRecord } from '@/kit/form/useRecord'
import { uploadItemStyleImg } from '@/services/itemStyle'
import { getGoodSettingsNew, uploadImage } from '@/services/product'

const pickers = {
  Unit: 'goodsUnit',
  Category: 'goodsCategory',
  Brand: 'goodsBrand',
  ProductGroup: 'goodsGroup',
} as const

type Fields = readonly (keyof GoodsFile)[]

const together: Together<GoodsFile> = [
  ['UnitId', 'UnitName'],
  ['CategoryId', 'CategoryCode', 'CategoryName'],
  ['BrandId', 'BrandName'],
  ['VendorId', 'VendorName', 'BusinessWay', 'JointRate'],
  ['BusinessWay', 'JointRate'],
  ['ProductGroupId', 'ProductGroupCode', 'ProductGroupName'],
  ['DeductType', 'DeductValue'],
]

/** What else was entered along with these, though it may read as before. */
const followers: Partial<Record<keyof GoodsFile, Fields>> = {
  Name: ['Mnemonic'],
  VendorId: ['IsStock', 'UpperStock', 'LowerStock'],
  ItemType: ['IsStock'],
}

/** A goods file on a form: the record, and what buttons and pickers fill in. */
export function useGoodsFile(
  blank: GoodsFile,
  find: (id: number) => Promise<StoredGoods | null | undefined> = findById,
) {
  /** What stands where the stored goods says nothing. */
  let base = blank
  const record = useRecord({
    blank,
    async read({ Id = 0, Code }) {
      const found = await (isVarsen() ? find(Id) : findOnFile(Code))
      // The code may be another goods' by now.
      return found && Number(found.Id) !== Id ? null : found
    },
    formOf: (stored: StoredGoods) => fileFrom(stored, base),
    onto: tiedOnto(together),
    tell: () => eventEmit('updateSalePrice'),
  })
  const { form: file, hasChanges } = record
  /** Whoever scans another code means to replace the one before. */
  const besidesCode = (Object.keys(blank) as Fields).filter((field) => field !== 'Code')
  /** What new goods begin with, whatever their code. */
  let beginning = { ...file }
  const settings = reactive(noSettings())
  const picture = usePicture(sendPicture, (path) => (file.ImagePath = path))

  /** Replaces everything that stands on the form. */
  function load(stored: StoredGoods, otherwise: GoodsFile) {
    // A picture that is still going up belongs to the goods before.
    picture.stop()
    base = otherwise
    settle(fileFrom(stored, base))
  }

  /** Takes over what nobody has entered, or what is stored by now. */
  const settle = (known: StoredGoods) => record.settle(known as Partial<GoodsFile>)

  /** New goods begin with what stands on the form now. */
  function begin() {
    settle(file)
    beginning = { ...file }
  }

  /** What the code before this one brought leaves with it. What was entered stays. */
  function changeCode(Code: string) {
    const changed = besidesCode.filter((field) => hasChanges([field]))
    const entered = withTogether(changed, together).flatMap((field) => [
      field,
      ...(followers[field] ?? []),
    ])
    if (settings.isVipPriceFollowing && entered.includes('SalePrice')) entered.push('VipPrice')
    const kept = Object.fromEntries(entered.map((field) => [field, file[field]]))
    settle({ ...beginning, Code })
    Object.assign(file, kept)
  }

  const hasEntries = () => hasChanges(besidesCode)

  /** Asks before these fields are filled in anew, if anything was entered there. */
  const mayReplace = async (replaced: Fields = besidesCode) =>
    !hasChanges(replaced) || showModal({ content: '已填写的内容将被替换，是否继续？' })

  /** What was entered, with what follows from it. */
  function change(field: keyof GoodsFile, value: unknown) {
    Object.assign(file, { [field]: value })
    if (field === 'Name') file.Mnemonic = mnemonicOf(file.Name)
    if (field === 'DeductType') file.DeductValue = ''
    if (field === 'SalePrice' && settings.isVipPriceFollowing && value !== '') {
      file.VipPrice = file.SalePrice
    }
  }

  async function choose(part: keyof typeof pickers) {
    const canCheckEveryItem = part === 'Category' ? await mayChooseAnyCategory() : undefined
    if (canCheckEveryItem === null) return
    const [id, name, code] = [`${part}Id`, `${part}Name`, `${part}Code`] as const
    const current = { Id: file[id], Name: file[name] }
    const choice = await pick(pickers[part], { current, canCheckEveryItem })
    if (!choice) return
    Object.assign(file, { [id]: choice.Id, [name]: choice.Name })
    if (code in file) Object.assign(file, { [code]: choice.Code ?? '' })
  }

  async function generateCode() {
    const { Code } = file
    const free = await freeCode(file)
    // Another one may have been scanned meanwhile.
    if (free && file.Code === Code) file.Code = free
  }

  const selfCodeByCode = () =>
    settings.selfCodeDigits === undefined
      ? undefined
      : lastDigits(file.Code, settings.selfCodeDigits)

  function followCode() {
    const SelfCode = selfCodeByCode()
    if (SelfCode !== undefined) settle({ SelfCode })
  }

  async function generateSelfCode() {
    file.SelfCode = selfCodeByCode() ?? (await freeSelfCode(file)) ?? file.SelfCode
  }

  return {
    file,
    /** Takes up what others have changed in a goods on file. */
    catchUp: async () => !file.Id || record.catchUp(),
    finish: record.finish,
    settings,
    picture,
    load,
    settle,
    begin,
    changeCode,
    hasChanges,
    hasEntries,
    mayReplace,
    change,
    choose,
    generateCode,
    generateSelfCode,
    /** In new goods, where the self code is made of the code's last digits. Nobody has entered it. */
    followCode,
  }
}

async function sendPicture(...[path, onProgress]: Parameters<Parameters<typeof usePicture>[0]>) {
  if (isVarsen()) return (await uploadItemStyleImg(path, onProgress))?.Data
  return (await uploadImage(path, onProgress))?.Path
}

/** Null when the settings, which decide this in one edition, can't be read. */
async function mayChooseAnyCategory(): Promise<boolean | undefined | null> {
  if (!isOnlyQuaden()) return undefined
  const reply = await getGoodSettingsNew(undefined, true).catch(toNothing)
  return succeeded(reply) ? reply.Data.BasicSetting.MustFinalCategory !== 'Y' : null
}
