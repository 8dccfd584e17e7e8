import { CacheType } from '@/common/enums'
import type { LabelPrintDevice, LabelViewConfig } from '@/common/labelTemplate'
import { getCacheSycn, removeCacheSync, setCacheSycn } from '@/common/newCache'
import { session } from '@/common/session'
import { succeeded } from '@/common/succeeded'
import { addHttpLabelConfig, getHttpLabelConfig, rowOf } from '@/services/labelTemplate'

export const MOST_TEMPLATES = 20

const type = CacheType.system
const choiceId = () => `${session.tenantId}_selectLabeTemp`

/** The template that labels are printed with. */
export const getLabelViewConfig = () =>
  session.selectLabeTemp ?? getCacheSycn<LabelViewConfig | null>(choiceId(), type) ?? undefined

export function setLabelViewConfig(template: LabelViewConfig | undefined) {
  session.selectLabeTemp = template ?? null
  setCacheSycn({ id: choiceId(), value: session.selectLabeTemp, type })
}

/** All tenants on the phone print on the same label printer. */
export const getLabelPrintDevice = () =>
  session.labelPrintDevice ?? getCacheSycn<LabelPrintDevice>('labelPrintDevice', type)

export function setLabelPrintDevice(printer: LabelPrintDevice) {
  session.labelPrintDevice = printer
  setCacheSycn({ id: 'labelPrintDevice', value: printer, type })
}

/** The tenant's templates, or nothing when they can't be had. The chosen one stays while it exists. */
export async function loadTemplates(useCache = false): Promise<LabelViewConfig[] | undefined> {
  await moveOlderTemplates()
  const reply = await getHttpLabelConfig(undefined, useCache)
  if (!succeeded(reply)) return undefined
  const templates = reply.Data.map(({ LabelContent }) => LabelContent)
  const chosen = getLabelViewConfig()?.id
  setLabelViewConfig(templates.find(({ id }) => id === chosen) ?? templates[0])
  return templates
}

/** Phones kept their templates themselves once. They let go of them when the back end has them. */
async function moveOlderTemplates() {
  const id = 'labelViewConfig'
  const older = getCacheSycn<{ list: LabelViewConfig[]; selectId: string }>(id, type)
  if (!older) return
  const reply = await getHttpLabelConfig()
  if (reply?.Code !== 0) return
  // Those that arrived when no answer came back.
  const known = new Set(reply.Data.map(({ LabelId }) => LabelId))
  const Templates = older.list.filter((template) => !known.has(template.id)).map(rowOf)
  if (Templates.length > 0 && (await addHttpLabelConfig({ Templates }))?.Code !== 0) return
  setLabelViewConfig(older.list.find((template) => template.id === older.selectId))
  removeCacheSync(id, type)
}
