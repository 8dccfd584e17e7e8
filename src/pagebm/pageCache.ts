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
  showChoice,
  showMessage,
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
/** An unchanged draft is stored anew after this. */
const REFRESH_AGE = 3_600_000
const KEPT_ELSEWHERE = '此单据已在另一个页面打开，在这里录入的内容不会暂存在手机上，请及时保存'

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
  let isClosed = false
  const claim = platform.storage.claim(id)
  void begin()

  async function begin() {
    isOurs = Boolean(await claim)
    if (!isOurs && !isClosed) await showMessage(KEPT_ELSEWHERE)
  }

  async function letGo() {
    isClosed = true
    const giveBack = await claim
    isOurs = false
    await giveBack?.()
  }
  onScopeDispose(letGo)
  let lastStored = ''
  /** When the phone got the draft that it has, by the phone's clock. */
  let keptAt: number | undefined
  let timer: ReturnType<typeof setInterval> | undefined

  function save() {
    if (isOff || !isOurs) return
    const value = read()
    const text = JSON.stringify(value)
    // By a clock that has been set since, its time may be over already.
    const isDated = keptAt !== undefined && Math.abs(Date.now() - keptAt) > REFRESH_AGE
    if (text === lastStored && !isDated) return
    if (!isEmpty(value)) {
      keptAt = Date.now()
      setCacheSycn({ id, value, type: CacheType.pageData, timed: keptAt + LIFE })
    } else if (lastStored) remove()
    else return
    lastStored = text
  }

  function remove() {
    keptAt = undefined
    removeCacheSync(id, CacheType.pageData)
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
      keptAt = Date.now()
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
    /**
     * Asks whether a draft is wanted back, which the screen must then be opened anew for. Without an
     * answer the draft stays, and the screen has to close.
     */
    async offer(name?: string) {
      const isWanted = (await claim) ? await ask(id, name) : false
      if (isWanted) await letGo()
      return isWanted
    },
    clearPageCache() {
      if (isOurs) remove()
    },
    /** Nothing is kept any more, and the next screen may keep what is entered there. */
    closeCache() {
      isOff = true
      void letGo()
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
  const isWanted = await offerPageCache(businessType, cacheId)
  if (isWanted) open(restoreUrl, { ...options, flag: 'pageCache' })
  else if (isWanted === false) open(url, options)
}

/**
 * Tells whether there is a draft that the operator wants back, and that no other tab has open. The
 * question names what it belongs to. Declining deletes it; "back" decides nothing, and resolves with
 * nothing.
 */
export async function offerPageCache(
  businessType: BusinessType,
  cacheId: DocumentId,
  name?: string,
) {
  const id = keyOf(businessType, cacheId)
  const giveBack = await platform.storage.claim(id)
  if (!giveBack) return false
  // Whatever opens next claims it too.
  return ask(id, name).finally(giveBack)
}

async function ask(id: string, name?: string): Promise<boolean | undefined> {
  if (getCacheSycn(id, CacheType.pageData) === undefined) return false
  const isWanted = await showChoice({
    title: '检测到未保存的数据',
    content: `${name ? `${name}，` : ''}点击确定恢复编辑`,
  })
  if (isWanted === false) removeCacheSync(id, CacheType.pageData)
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
