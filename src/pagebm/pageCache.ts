import { onScopeDispose } from 'vue'
import { CacheType, type BusinessType } from '@/common/enums'
import { cacheIds, getCacheSycn, removeCacheSync, setCacheSycn } from '@/common/newCache'
import { session } from '@/common/session'
import {
  onHide,
  onShow,
  onUnload,
  open,
  platform,
  showModal,
  useOptions,
  type Options,
} from '@/common/wxp'

/** The id of a saved document; 0 for a new one. */
type DocumentId = number | string

interface PageCache<Data> {
  businessType: BusinessType
  cacheId: DocumentId
  /** Nothing is kept. */
  offCache?: boolean
  /** The plain data that makes up the unfinished document. */
  read: () => Data
  /** Puts a draft back into the screen. */
  write: (draft: Data) => void
  /** A document without lines isn't worth keeping. */
  isEmpty: (data: Data) => boolean
}

const SAVE_INTERVAL = 10_000
const LIFE = 24 * 3_600_000

/**
 * Keeps the screen's unfinished document on the phone, every 10 seconds and on leaving, and puts
 * it back when the screen was opened for that. One that another tab has open stays that tab's own.
 */
export function usePageCache<Data>(page: PageCache<Data>) {
  const { businessType, read, write, isEmpty } = page
  // The session may be another operator's, or nobody's, by the time the screen closes.
  const owner = currentOwner()
  let id = keyOf(businessType, page.cacheId, owner)
  let isOff = page.offCache ?? false
  let isOurs = false
  const claim = platform.storage.claim(id)
  void claim.then((giveBack) => (isOurs = Boolean(giveBack)))
  const letGo = async () => (await claim)?.()
  onScopeDispose(letGo)
  let lastStored = ''
  let timer: ReturnType<typeof setInterval> | undefined

  function save() {
    if (isOff || !isOurs) return
    const value = read()
    const text = JSON.stringify(value)
    if (isEmpty(value) || text === lastStored) return
    setCacheSycn({ id, value, type: CacheType.pageData, timed: Date.now() + LIFE })
    lastStored = text
  }

  function stopTimer() {
    clearInterval(timer)
  }

  /** Takes the present data as unchanged, such as a document that was just loaded or saved. */
  function updatePageOldValue() {
    lastStored = JSON.stringify(read())
  }

  if (isRevoceryPageCache(useOptions())) {
    const draft = getCacheSycn<Data>(id, CacheType.pageData)
    if (draft && !isEmpty(draft)) {
      write(draft)
      updatePageOldValue()
    }
  }

  onShow(() => {
    timer = setInterval(save, SAVE_INTERVAL)
  })
  onHide(() => {
    stopTimer()
    save()
  })
  onUnload(save)
  onScopeDispose(stopTimer)

  return {
    /** Asks whether a draft is wanted back, which the screen must then be opened anew for. */
    async offer(name?: string) {
      const isWanted = Boolean(await claim) && (await ask(id, name))
      if (isWanted) await letGo()
      return isWanted
    },
    clearPageCache() {
      if (isOurs) removeCacheSync(id, CacheType.pageData)
    },
    closeCache() {
      isOff = true
    },
    updatePageCacheId(cacheId: DocumentId) {
      id = keyOf(businessType, cacheId, owner)
    },
    updatePageOldValue,
    /** Without waiting for the next time. */
    keepNow: save,
  }
}

/** Opens a document, or the draft of it if the phone has one and the operator wants it back. */
export async function checkCache(
  businessType: BusinessType,
  cacheId: DocumentId,
  url: string,
  restoreUrl: string,
  options?: Options,
) {
  if (await offerPageCache(businessType, cacheId)) {
    open(restoreUrl, { ...options, flag: 'pageCache' })
  } else open(url, options)
}

/**
 * Tells whether there is a draft that the operator wants back, and that no other tab has open. The
 * question names what it belongs to. Declining deletes it.
 */
export async function offerPageCache(
  businessType: BusinessType,
  cacheId: DocumentId,
  name?: string,
) {
  const id = keyOf(businessType, cacheId)
  const giveBack = await platform.storage.claim(id)
  if (!giveBack) return false
  return ask(id, name).finally(giveBack)
}

async function ask(id: string, name?: string): Promise<boolean> {
  if (getCacheSycn(id, CacheType.pageData) === undefined) return false
  const isWanted = await showModal({
    title: '检测到未保存的数据',
    content: `${name ? `${name}，` : ''}点击确定恢复编辑`,
  })
  if (!isWanted) removeCacheSync(id, CacheType.pageData)
  return isWanted
}

export function clearPageCacheById(businessType: BusinessType, cacheId: DocumentId) {
  removeCacheSync(keyOf(businessType, cacheId), CacheType.pageData)
}

/** The operator's drafts on this phone, in whichever branch they were begun. */
const ownDrafts = () =>
  cacheIds(CacheType.pageData).filter((id) => id.startsWith(`page_data_${currentOperator()}_`))

export const hasDrafts = () => ownDrafts().length > 0

export function clearDrafts() {
  for (const id of ownDrafts()) removeCacheSync(id, CacheType.pageData)
}

/** The screen was opened to go on with a draft. */
export function isRevoceryPageCache(options: Options): boolean {
  return options.flag === 'pageCache'
}

const currentOperator = () => `${session.tenantId}_${session.operatorId}`
const currentOwner = () => `${currentOperator()}_${session.selectBranchId}`

function keyOf(businessType: BusinessType, cacheId: DocumentId, owner = currentOwner()): string {
  return `page_data_${owner}_${businessType}_${cacheId}`
}
