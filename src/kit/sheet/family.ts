import type { Component } from 'vue'
import type { Cart, DocumentLine } from '@/bll/product'
import type { OrderType } from '@/common/enums'
import type { ResponseEnvelope } from '@/common/records'
import type { PageQuery } from '@/common/usePagedList'
import type { PrintRequest } from '@/common/printData'
import type { Options } from '@/common/wxp'
import type { OrderQueryProps } from '@/components/com-order-query/conditions'
import type {
  GoodsReply,
  SavedSheet,
  SheetGoodsQuery,
  SheetHeader,
  SheetListQuery,
  SheetRow,
  StoredSheet,
} from '@/services/sheetCalls'
import type { PermConfig } from '@/utils/permControl/permControlPlugin'
import type { SheetDraft } from './save'

export type { SheetHeader, StoredSheet }

type Answer<Reply = unknown> = Promise<(ResponseEnvelope & Reply) | undefined>

/**
 * What sets one family of documents apart from the others, a group for each screen. The screens of
 * `kit/sheet` take the groups that they need, and never ask which family it is. What a family doesn't
 * name is neither offered nor checked nor limited, unless its description says what happens then.
 */
export interface SheetFamily<Header extends SheetHeader = SheetHeader> {
  code: OrderType
  /** As the operator calls its documents: "订货单". */
  name: string
  /** Those that exist. What leads to a missing one isn't offered. */
  routes: SheetRoutes
  /** Under which names the uses of its screens are counted. */
  points: Partial<Record<'list' | 'query' | 'cart' | 'detail' | 'success', string>>
  list: SheetListing
  lines: SheetTrade<Header>
  saving: SheetSaving<Header>
  /** Where given lines are checked off one by one. */
  picking?: SheetPicking<Header>
  detail: SheetReading<Header>
  success: SheetOutcome<Header>
}

/** What carts need of a family. */
export interface CartFamily<Header extends SheetHeader = SheetHeader>
  extends
    Pick<SheetFamily<Header>, 'routes' | 'points' | 'lines'>,
    Partial<Pick<SheetFamily<Header>, 'code'>> {
  /** Without `load` and `edit`, what has been saved isn't opened again. */
  saving: Omit<SheetSaving<Header>, 'load' | 'edit'> & Partial<SheetSaving<Header>>
}

/** What picking screens need of a family. */
export type PickingFamily<Header extends SheetHeader = SheetHeader> = CartFamily<Header> &
  Required<Pick<SheetFamily<Header>, 'picking'>>

export type SheetRoutes = Partial<
  Record<'list' | 'query' | 'form' | 'cart' | 'detail' | 'success', string>
>

/** How documents are listed, and found among the others. */
export interface SheetListing {
  load(query: SheetListQuery): Answer<{ rows: SheetRow[] }>
  /** Absent where nothing can be deleted. */
  remove?(row: { Id: number }): Answer
  /** A refused deletion doesn't load the list again. */
  staysAfterRefusal?: true
  /** The rows of the query form. The list asks by no others. */
  query?(): OrderQueryProps
  /** The operator sees what each document comes to, and all together. */
  showsAmounts?(): boolean
  /** Only what each comes to. */
  hidesTotal?: true
  /** What is stamped on documents that have been paid. */
  seal?: string
  /** Its parts, by the state that their documents have; -1 for any. */
  tabs?: { id: number; name: string }[]
  /** Leads to a document, or to the form of a new one, where something comes before that. */
  open?(route: string, options?: Options): void
}

/**
 * What the operator sees of prices: all, stars in their place, or nothing. A total is left out where
 * prices are 'masked', and has stars too where they are 'starred'. Of goods that aren't traded, the
 * price is seen 'alone': what a line comes to would mean nothing.
 */
export type PriceSight = 'shown' | 'masked' | 'starred' | 'absent' | 'alone'

/** How goods are found for a document. */
export interface SheetSearch<Header extends SheetHeader = SheetHeader> {
  /** The goods that may go into a document with this header. */
  find(
    query: Omit<SheetGoodsQuery, keyof PageQuery> & PageQuery,
    header: Header,
  ): Promise<GoodsReply | undefined>
  /** So many goods come at a time, where that aren't 20. */
  pageSize?: number
  /** Why a goods may not go in all the same. */
  refusal?(goods: DocumentLine): string | undefined
  /** No goods may join the lines that a document with this header began with. */
  isClosed?(header: Header): boolean
  /** Ways to enter goods, besides searches and scans with the whole screen. */
  entries?: EntryMode[]
  /** The categories stand beside the goods. */
  showsCategories?: boolean
  /** The goods are the brand tenant's, and so are the categories and brands to search by. */
  areOfBrand?: true
  /** The cart opens with the goods that can be chosen. */
  beginsWithGoods?: true
  /** What is typed is looked for among all goods: a filter by category and brand ends. */
  searchesAll?: boolean
  /** No category or brand narrows the search. */
  hidesFilter?: true
  /** Goods that no search finds can be filed on the way. */
  filesGoods?: true
  /**
   * Typed and scanned texts say more than a code: this finds the goods' code in them, or tells the
   * operator why nothing can be searched for. `find` gets the whole text.
   */
  codeIn?(text: string, lines: DocumentLine[]): Promise<string | undefined>
  words?: {
    /** What the search bar asks for. */
    hint?: string
    /** Of a scanned goods that is on file, but not for this document. */
    elsewhere?: string
    /** To whoever types nothing: then all goods show by category and brand alone. */
    nothingTyped?: string
  }
}

/** How goods trade in a family: which may go in, what their lines say, and what is entered. */
export interface SheetTrade<Header extends SheetHeader = SheetHeader> {
  /**
   * Absent where the goods come with the document: then the lines are counted, and none that stays
   * at 0 is deleted by itself.
   */
  search?: SheetSearch<Header>
  /**
   * What speaks against a line as it was just counted, edited or removed. With `isPlus` it may still
   * be on its way to a quantity that is enough.
   */
  objection?(line: DocumentLine, header: Header, isPlus: boolean): string | undefined
  /** The line stays in a cart that is cleared. */
  isCompulsory?(line: DocumentLine, header: SheetDraft<Header>['header']): boolean
  /** Has the last word on a line that was edited, and tells the operator why it can't stay so. */
  check?(line: DocumentLine): boolean
  prices(): PriceSight
  /** Stored lines keep the amount that they were stored with, until their quantity changes. */
  keepsAmounts?: true
  /** Lines leave when no pieces are left, unless these keep them: gifts, or nothing can make them go. */
  staysWith?: 'gifts' | 'zero' | 'anything'
  /**
   * Whether a line may be changed or begun now; it tells the operator why not. Without it goods that
   * are searched go in until the document is full, and those that come with it all do.
   */
  admits?(line: DocumentLine, cart: Cart): boolean
  /** What a row of the search says of its goods, besides name, code and price. */
  facts(goods: DocumentLine): (string | false | undefined)[]
  /** What a line in the cart says, besides what it comes to. */
  lineFacts?(line: DocumentLine): (string | false | undefined)[]
  /** The table at the head of the quantity dialog. Without one it names the goods and its code. */
  head?(line: DocumentLine): { label?: string; value?: string | number }[][]
  /** In place of a table, whatever the dialog tells of a `line` in a document with this `header`. */
  panel?: Component
  /**
   * The inputs of the quantity dialog: the quantity's, and what else there is to enter. Without any,
   * there is no dialog, and goods are counted by taps and scans.
   */
  inputs?(): [quantity: Component, ...others: Component[]]
  /** Plus opens the dialog, as a tap on the row does, and so does a goods that is found alone. */
  plusAsks?: boolean
  /** The highest quantity of a line. */
  most?: number
  /** Lines also tell at which price their goods sell. */
  showsSalePrice?(): boolean
  /** Cart and detail screen tell the number of lines beside that of pieces. */
  countsLines?: true
  /** Stands in place of the total in the bar of the cart, which it gets as `entry`. */
  total?: Component
  /** Hears which line was entered, and how it was before. It may complete the line. */
  entered?(line: DocumentLine, before: DocumentLine): void
}

export interface SheetSaving<Header extends SheetHeader = SheetHeader> {
  load(ask: { SheetId: number }): Answer<StoredSheet<Header>>
  /** The header of a new document, where no form asks for one. */
  begin?(): Header
  /** Lines that a new document began with, and that nobody has touched, go without a question. */
  forgetsQuotes?: true
  /** The document can only be looked at. */
  isReadOnly?: boolean
  /** Has the last word on the lines, and tells the operator why they can't go on. */
  check?(lines: DocumentLine[], isLent: boolean): Promise<boolean>
  /** What is sent, in the words of the tenant's back end. */
  record(draft: SheetDraft<Header>): object
  add(record: object): Answer<{ Data: SavedSheet | null }>
  /** What is added is no document of its own: the cart closes, and its opener shows what there is. */
  isNameless?: true
  /**
   * The cart stays open with its lines, while this shows what they were saved as. Unless they change,
   * they aren't sent a second time.
   */
  staysOpen?(saved: SavedSheet): void
  /** The back end stores the components of a bundle in its place. */
  unpacksBundles?: true
  /** Another way for the lines, which needn't be saved once they have gone it. The cart stays open. */
  instead?: { text: string; run(lines: DocumentLine[]): Promise<boolean> }
  edit(record: object): Answer<{ Data: SavedSheet }>
  /**
   * In place of the usual words: to an operator who leaves with changes, on the buttons that save
   * them, and to one who saves nothing.
   */
  words?: { leaving?: string; save?: string; empty?: string }
}

/**
 * How the lines of a prepared document, or of one that is quoted, become those of the new one. Each
 * says in `AskedQty` how much of it was asked for.
 */
export interface SheetPicking<Header extends SheetHeader = SheetHeader> {
  /** Under which name the uses of the screen are counted. */
  point?: string
  /** The lines begin with the quantities that they came with. Otherwise they are counted from 0. */
  beginsFull?(header: SheetDraft<Header>['header']): boolean
  /**
   * Those of the lines that say how much was counted before: scans add to it. All others say what was
   * asked for, and the first scan counts them anew.
   */
  counted?(lines: DocumentLine[], header: SheetDraft<Header>['header']): DocumentLine[]
  /**
   * Where scanned goods are looked for: among the lines alone, or then among all goods. Those can also
   * be added by hand, for which the family's cart is lent.
   */
  scans?: 'lines' | 'goods'
  /** Finds the goods that the code of a package means, where no search does. */
  findPackage?: SheetSearch<Header>['find']
  /** Lines of lower categories stand under "全部" alone, rather than under the topmost one above. */
  hasOwnCategories?: true
  /** What a row says of its line, besides name, code and price. */
  facts?(line: DocumentLine): (string | false | undefined)[]
  /**
   * In place of the usual words: on a line before and after it was checked off, for what the heading
   * counts, and on the button that confirms the quantity of a line that hasn't been checked off.
   */
  words?: { marks?: [open: string, done: string]; unit?: string; confirm?: string }
  /** To count a line is all there is to check. */
  countingChecks?: true
  /** Asked before lines are saved that nobody has checked off. */
  doubt?(unchecked: number): string
}

export interface SheetReading<Header extends SheetHeader = SheetHeader> {
  /** What a stored document says above its lines. */
  facts(header: StoredSheet<Header>['header']): Fact[]
  /** Draws a line in place of the usual way. */
  line?: Component
  /** What the operator sees of the total, where that isn't what they see of the lines' prices. */
  totalSight?(): PriceSight
  /** How its memo is changed here; false where it has none. */
  memo?: MemoRules<Header> | false
  /** A question that the operator must say yes to before the approval is sent. */
  doubt?(sheet: StoredSheet<Header>): string | undefined
  /**
   * With `isConfirmed` the operator has accepted what the back end warned of. Absent where nothing
   * is approved.
   */
  approve?(header: StoredSheet<Header>['header'], isConfirmed: boolean): Answer
  /** A refusal that the operator may accept. */
  isWarning?(refusal: ResponseEnvelope): boolean
  /**
   * Runs once, when the document has just been approved. A route that it resolves with takes the
   * place of the success screen.
   */
  approved?(sheet: StoredSheet<Header>): Promise<string | undefined> | void
  /** What can be done with it besides editing, printing and beginning another. */
  action?: SheetAction<Header>
  /** What the ticket printer gets of it, if it is printed. */
  ticket?(sheet: StoredSheet<Header>): PrintRequest
}

interface MemoRules<Header extends SheetHeader> {
  longest?: number
  /** That another one was stored is said in passing, and needs no tap. */
  isSavedQuietly?: true
  /** It can be changed, though the lines stay as they were entered. */
  isChangedAlone?: boolean
  /** What is sent to store another one, where that isn't what the cart sends. */
  record?(draft: SheetDraft<Header>): object
}

export interface SheetOutcome<Header extends SheetHeader = SheetHeader> {
  title: string
  facts(header: StoredSheet<Header>['header']): Fact[]
  /** What is offered, in this order, before the way home. Both of the first lead to the document. */
  ways: ('detail' | 'back' | 'again' | 'share' | 'print')[]
}

export interface Fact {
  label: string
  value?: string
}

interface SheetAction<Header extends SheetHeader = SheetHeader> {
  text: string
  icon: Component
  isOffered(sheet: StoredSheet<Header>, rights: PermConfig): boolean
  run(sheet: StoredSheet<Header>): void
}

export type EntryMode = 'manual' | 'scan' | 'voice' | 'photo'

/** What every cart is opened with: a stored document, or the header of a new one. */
export interface CartOptions<Header extends SheetHeader = SheetHeader> extends Options {
  sheetId?: number
  header?: Header
  /** What the new document begins with: recognised goods, or lines of another document. */
  lines?: DocumentLine[]
  inputType?: EntryMode
  /** The opener gets the lines, and nothing is saved. */
  isLent?: true
}

/** What success screens are opened with. */
export interface SuccessOptions<Header extends SheetHeader = SheetHeader> extends Options {
  type: 'approve' | 'share'
  sheet: StoredSheet<Header>
}
