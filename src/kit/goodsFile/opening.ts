import type { Recognition } from '@/bll/goodsFile/recognised'
import type { RecognisedGoods } from '@/common/pickers'
import { session } from '@/common/session'
import { redirect, screenBelow, useOptions, useScreen, type Options } from '@/common/wxp'
import { mayAddGoods, shopAddsGoods } from '@/pagebm/modules'

/** What a goods editor is opened with. Links give texts. */
export interface EditorOptions extends Options {
  code: string
  id: number | string
  /** From the code on a shelf. */
  isItemScan: boolean | 'true'
  /** What such a code holds, unless the login has read it. */
  scene: string
  from: 'add' | 'copyAndAdd' | 'OCRItemAdd' | 'voiceItemAdd'
  item: string | RecognisedGoods | { ItemCode: string }
  isSheetItemAdd: boolean | 'true'
  VendorId: number | string
  VendorName: string
  search: string
}

/** What the operator came for. */
export interface Opening {
  mode: 'add' | 'copyAdd' | 'edit'
  /** Of the goods to edit, to copy, or to file for a document that found none. */
  code: string
  id?: number
  isFromShelf?: boolean
  recognition?: Recognition
  /** A document waits for the new goods. */
  isAwaited?: boolean
}

const isTrue = (flag: unknown) => String(flag) === 'true'

/** A reload of the page has closed the document that waited. */
export function useOpening(): Opening {
  const opening = openingOf(useOptions<EditorOptions>())
  return { ...opening, isAwaited: opening.isAwaited && Boolean(screenBelow(useScreen())) }
}

/** Who may file a new goods: whoever holds the right, and a document that found none, on its way. */
export const mayFile = ({ isAwaited }: Opening) => (isAwaited ? shopAddsGoods() : mayAddGoods())

function openingOf(options: Partial<EditorOptions>): Opening {
  const { code, id, isItemScan, scene, from, search } = options
  if (code) {
    return { mode: 'edit', code, id: Number(id) || undefined, isFromShelf: isTrue(isItemScan) }
  }
  if (scene) return { mode: 'edit', code: codeOnShelf(scene), isFromShelf: true }
  const item = typeof options.item === 'string' ? JSON.parse(options.item) : options.item
  if (from === 'copyAndAdd') {
    return { mode: 'copyAdd', code: item?.ItemCode ?? '' }
  }
  if (from === 'OCRItemAdd' || from === 'voiceItemAdd') {
    const isSpoken = from === 'voiceItemAdd'
    const supplier = { VendorId: options.VendorId ?? '', VendorName: options.VendorName ?? '' }
    const isLine = !isSpoken && isTrue(options.isSheetItemAdd)
    const recognition = { goods: item, isSpoken, supplier: isLine ? supplier : undefined }
    return { mode: 'add', code: '', recognition, isAwaited: true }
  }
  return { mode: 'add', code: search ?? '', isAwaited: search !== undefined }
}

/**
 * The code on a shelf names tenant, operator and goods. Anybody else has to log in first, which
 * leads back here.
 */
function codeOnShelf(scene: string): string {
  const [, TenantCode, OperatorCode, ItemCode = ''] = scene.split(scene.includes('.') ? '.' : '#')
  const { tenantCode, operatorCode } = session
  if (TenantCode !== tenantCode || OperatorCode !== operatorCode) {
    redirect('pages/login/login', { TenantCode, OperatorCode, ItemCode })
  }
  return ItemCode
}
