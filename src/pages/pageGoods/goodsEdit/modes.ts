import { entryOf } from '@/common/entryOf'
import type { Options } from '@/common/wxp'
import type { BrowserQuery } from '@/services/product'

/** Links bring them as texts. */
export interface BrowserOptions extends Options {
  type: keyof typeof modes
  /** "report" for the goods report, "gzh" for a message of the official account. */
  from: string
  /** "1" begins with filing goods by photo. */
  openPhotoDialog: string
}

interface Mode {
  title: string
  /** What all its goods have in common. */
  conditions: BrowserQuery
}

const files: Mode = { title: '商品档案', conditions: {} }

const modes = {
  eliminate: { title: '商品淘汰', conditions: { IsShowEliminated: true } },
  newProductThisWeek: { title: '本周新品', conditions: { IsShowNew: true } },
  editTemplate: { ...files, conditions: { IsAllowPromotion: 'Y' } },
} satisfies Record<string, Mode>

/** What the screen lists, and under which name its uses are counted. */
export function modeOf({ type, from }: Partial<BrowserOptions>): Mode & { point: string } {
  const mode: Mode = entryOf<Mode>(modes, type) ?? files
  const point = `${from === 'report' ? '商品查询' : mode.title}-商品列表`
  return { ...mode, title: from === 'report' ? point : mode.title, point }
}
