import type { BranchRecord, CheckBatch, Customer } from './records'

/** What most pickers answer. */
export interface Choice {
  Id: number | string
  Name: string
  Code?: string
}

/** What a table calls this value, which records hold as a number or as a text. */
export const nameIn = (table: Choice[], value: unknown): string =>
  table.find(({ Id }) => String(Id) === String(value))?.Name ?? ''

export interface SupplierChoice extends Choice {
  Id: number
  Code: string
  /** Business way: 0 购销, 1 代销, 2 联营, 3 扣率代销, 4 自产. */
  Type?: number
  /** Percent. */
  JointRate?: number | string
}

/** A goods as the goods lists answer it. */
export interface GoodsChoice {
  ItemId: number
  Code: string
  Name: string
  ImagePath: string
  UnitName: string
  /** "P" by the piece, "Z" by weight, "S" by number. */
  MeasureFlag: string
  SalePrice: number
  TradePrice: number
  /** Agreed with a customer. */
  AppointPrice?: number
}

/** A goods that has just been filed. */
export interface NewGoods {
  ItemId: number
  ItemCode: string
  ItemName: string
  SalePrice: number
  PurcPrice: number
}

/** `current` is what is chosen so far. */
type Picker<Options = object, Answer = Choice> = {
  ask: { current?: Choice } & Options
  answer: Answer
}

type SeveralPicker<Options, Answer = Choice> = {
  ask: { current?: Choice[] } & Options
  answer: Answer[]
}

/** With `showAllItem` the list begins with "全部"; `showAdd` false hides the way to a new entry. */
type ConditionOptions = { showAllItem?: boolean; showAdd?: boolean }
type ConditionPicker<Options = object> = Picker<ConditionOptions & Options>

/** Which partners are on offer: of these business ways, as "0,1,3", and in these states. */
type SupplierOptions = ConditionOptions & { VenderType?: string; status?: string[] }

/** With `canCheckEveryItem` a category that has others below it can be chosen too. */
type CategoryOptions = { canCheckEveryItem?: boolean }

/** One of the goods that another one is made of. */
interface ComponentChoice {
  ItemId: number
  Code: string
  Name: string
  Qty: number
  /** In mixed sales, what each makes up in percent. */
  ConversionRetio: number
}

/** A goods as a photo or a spoken text named it, perhaps in a line of a document. */
export interface RecognisedGoods {
  ItemCode: string
  ItemName: string
  UnitId?: number
  UnitName?: string
  SalePrice?: number | string
  PurcPrice?: number | string
  Specification?: string
  /** What the operator has chosen for all goods of a list. */
  MeasureFlag?: string
  CategoryId?: number
  CategoryName?: string
  VendorId?: number
  VendorName?: string
  JointRate?: number | string
  /** How its supplier trades. */
  BusinessWay?: number | string
  /** What the line buys it at. */
  Price?: number | string
}

type RecognisedAsk = {
  from: 'OCRItemAdd' | 'voiceItemAdd'
  item: RecognisedGoods
  /** For a document of this supplier. */
  isSheetItemAdd?: boolean
  VendorId?: number
  VendorName?: string
}

/** What a branch would have the new goods called. */
interface AppliedGoods {
  /** The application's id. */
  ItemId: number
  Name: string
  Code: string
  SelfCode: string
}

/** A merchant account, by the names that the payment services give it. */
export interface AccountChoice {
  mch_no: string
  mch_type: number | string
}

/** The salesman of a document, who may have to stay. */
type DocumentWorker = Choice & { noChangeWorker?: boolean }

/** What each picker is asked with, and what it answers. */
export interface Pickers {
  supplier: Picker<SupplierOptions, SupplierChoice>
  suppliers: SeveralPicker<SupplierOptions, SupplierChoice>
  /** The answer's `workerObj` is the salesman whom the document goes on with. */
  customer: Picker<
    { workerObj?: DocumentWorker; VenderType?: string },
    Customer & { workerObj: Choice }
  >
  branch: Picker<object, BranchRecord>
  /** The roles that users of such a branch can have. */
  roles: { ask: { current?: Choice[]; branchType?: string }; answer: Choice[] }
  /** `name` is what the operator is to the document, such as "经手人". */
  operator: Picker<{ queryLoginBranch?: boolean; name?: string }>
  /** Without a `current` one, it begins with the salesman whom member cards are bound to. */
  salesman: Picker
  salesmen: SeveralPicker<object>
  category: ConditionPicker<CategoryOptions>
  categories: SeveralPicker<ConditionOptions & CategoryOptions>
  brand: ConditionPicker
  brands: SeveralPicker<ConditionOptions>
  // For goods files, which have one of each. Every picker remembers its own recent picks.
  /** Unless told by `canCheckEveryItem`, the edition decides. */
  goodsCategory: Picker<CategoryOptions>
  goodsBrand: Picker
  goodsUnit: Picker
  goodsGroup: Picker
  /** Changes what a goods is made of, and answers with it. */
  components: { ask: { itemId?: number; itemType?: string }; answer: ComponentChoice[] }
  /** Opens an application for a new goods, and answers with what was saved there. */
  goodsApplication: { ask: { code?: string; id?: number }; answer: AppliedGoods }
  clothCategory: Picker
  clothBrand: Picker
  clothUnit: Picker
  // What a clothing style is made in, in order.
  styleColors: SeveralPicker<object, Choice & { Id: number }>
  styleSizes: SeveralPicker<object, Choice & { Id: number }>
  season: Picker
  year: Picker
  material: Picker
  /** A place on the shelves of the login branch. */
  location: Picker
  /** Several goods. */
  goodsSelect: { ask: Record<string, never>; answer: GoodsChoice[] }
  reportCustomer: Picker<SupplierOptions>
  member: ConditionPicker
  memberCategory: ConditionPicker
  memberCategories: SeveralPicker<ConditionOptions>
  cashier: ConditionPicker
  /** `onlyType` narrows the list to one kind of business. */
  transNoType: ConditionPicker<{ onlyType?: string }>
  /** Files a goods, beginning with what is known of it: at least its code. */
  newGoods: { ask: { search?: string } | RecognisedAsk; answer: NewGoods }
  // For income, of type 1, or for expenses, of type 2.
  fundProject: Picker<{ moneyType: 1 | 2 }>
  fundAccount: Picker<{ moneyType: 1 | 2 }>
  /** What a count sheet is for. */
  countBatch: { ask: Record<string, never>; answer: CheckBatch }
  // What a gift certificate is limited to.
  certificateGoods: { ask: Record<string, never>; answer: Choice[] }
  certificateCategories: SeveralPicker<object>
  certificateBranches: SeveralPicker<object>
  // Where a rule for members holds, and for whom.
  ruleBranches: SeveralPicker<object>
  /** With `showAll` the list begins with "所有类别"; `IsCountScore` leaves those that earn points. */
  ruleLevel: Picker<{ showAll?: boolean; IsCountScore?: 'Y' }>
  /** The part of a picture that the operator wants, upright; `isSquare` where it has to be one. */
  croppedPicture: { ask: { path: string; isSquare?: true }; answer: string }
  /** One goods that may be promoted. */
  posterGoods: { ask: Record<string, never>; answer: GoodsChoice }
  // The merchant accounts that electronic payments may go to.
  harlunePayAccount: { ask: Record<string, never>; answer: AccountChoice }
  unionPayAccount: { ask: Record<string, never>; answer: AccountChoice }
}

/** The screen behind each picker. */
export const pickerRoutes: Record<keyof Pickers, string> = {
  supplier: 'pages/supplierType/supplierType',
  suppliers: 'pages/pagePromotion/supplierSelect/supplierSelect?multiple=true',
  customer: 'pages/customerType/customerType',
  branch: 'pages/pageUser/branchList/branchList',
  roles: 'pages/pageUser/userRoleList/userRoleList',
  operator: 'pages/userType/userType',
  salesman: 'pages/saleMan/saleMan',
  salesmen: 'pages/saleMan/saleMan?multiple=true',
  category: 'pages/goodsType/goodsType',
  categories: 'pages/pageMember/goodSelectCategory/goodSelectCategory?multiple=true',
  brand: 'pages/goodsBrand/goodsBrand',
  brands: 'pages/pageMember/brandSelect/brandSelect?multiple=true',
  goodsCategory: 'pages/pageGoods/goodsType/goodsType',
  goodsBrand: 'pages/pageGoods/goodsBrand/goodsBrand',
  goodsUnit: 'pages/pageGoods/unitType/unitType',
  goodsGroup: 'pages/pageGoods/goodsGroup/goodsGroup',
  components: 'pages/pageGoods/goodsFilesNew/combinationManage',
  goodsApplication: 'pages/pageGoods/goodsApply/goodsApply',
  clothCategory: 'pages/pageCloth/goodsType/goodsType',
  clothBrand: 'pages/pageCloth/goodsBrand/goodsBrand',
  clothUnit: 'pages/pageCloth/unitType/unitType',
  styleColors: 'pages/pageCloth/clothColorSet/clothColorSet?type=color',
  styleSizes: 'pages/pageCloth/clothColorSet/clothColorSet?type=size',
  season: 'pages/pageCloth/goodsSYMType/goodsSYMType?type=Season',
  year: 'pages/pageCloth/goodsSYMType/goodsSYMType?type=Year',
  material: 'pages/pageCloth/goodsSYMType/goodsSYMType?type=Mater',
  location: 'pages/pageProductLocation/locationType/locationType',
  goodsSelect: 'pages/pageGoods/goodsSelect/goodsSelect',
  reportCustomer: 'pages/pageCustomer/customerType/customerType',
  member: 'pages/pageReports/memberQuery/memberQuery',
  memberCategory: 'pages/pageReports/memberCategory/memberCategory',
  memberCategories: 'pages/pageReports/memberCategory/memberCategory?multiple=true',
  cashier: 'pages/pageReports/oper/oper',
  transNoType: 'pages/pageReports/transNoType/transNoType',
  newGoods: 'pages/pageGoods/goodsFilesNew/goodsFilesNew',
  fundProject: 'pages/pageMoney/moneyUserType/moneyUserType?type=1',
  fundAccount: 'pages/pageMoney/moneyUserType/moneyUserType?type=2',
  countBatch: 'pages/pagetnInventory/inOrder/inOrder',
  certificateGoods: 'pages/pageGiftCertificate/GiftCertificateItem/GiftCertificateItem',
  certificateCategories:
    'pages/pageGiftCertificate/GiftCertificateCategory/GiftCertificateCategory?multiple=true',
  certificateBranches: 'pages/pageGiftCertificate/GiftCertificateBranch/GiftCertificateBranch',
  ruleBranches: 'pages/pageMember/memberSelectBranch/memberSelectBranch',
  ruleLevel: 'pages/pageMember/memberSelectCategory/memberSelectCategory',
  croppedPicture: 'pages/pageOCR/imageEdit/imageEdit',
  posterGoods: 'pages/pageGoods/goodsEdit/goodsEdit?type=editTemplate',
  harlunePayAccount: 'pages/pagePayment/hnPaymentList/hnPaymentList',
  unionPayAccount: 'pages/pagePayment/unionPaymentList/unionPaymentList',
}
