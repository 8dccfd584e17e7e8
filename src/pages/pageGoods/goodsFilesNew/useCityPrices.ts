import { computed, ref, shallowRef } from 'vue'
import type { GoodsFile } from '@/bll/goodsFile/file'
import { eventOn } from '@/common/broadcast'
import { toNothing } from '@/common/failures'
import { getCacheSycn, setCacheSycn } from '@/common/newCache'
import { session } from '@/common/session'
import { succeeded } from '@/common/succeeded'
import { showToast } from '@/common/wxp'
import { applyAIPriceTimes, getAIPrice, type CityPrices } from '@/services/aiPrice'

const A_DAY = 24 * 3_600_000

/** Only these codes mean the same goods in every shop. */
const isCommonCode = (code: string) => /^69\d{11}$/.test(code)

/** What shops nearby ask for the goods on the form. Enquiries are limited, so few are made. */
export function useCityPrices(file: GoodsFile) {
  const isOpen = ref(false)
  const isLoading = ref(false)
  /** Said in the panel: whoever is entering a price hasn't asked for a dialog. */
  const refusal = ref('')
  const answer = shallowRef<CityPrices & { code: string }>()
  /** Where the tenant says that it is, once that has changed. */
  let city = ''

  /** Prices of another goods would mislead. */
  const prices = computed(() => (answer.value?.code === file.Code ? answer.value : undefined))

  function hasMoved() {
    const { City } = answer.value ?? {}
    return city !== City && !(City && city.includes(City))
  }
  const isAsked = () => answer.value !== undefined && !hasMoved()

  async function ask() {
    const { Code: code, Name } = file
    isLoading.value = true
    const reply = await getAIPrice({ ItemCode: code, ItemName: Name }).catch(toNothing)
    isLoading.value = false
    refusal.value = reply?.Code === 0 ? '' : (reply?.Message ?? '')
    if (reply?.Code !== 0) return
    answer.value = { ...reply.Data, code }
    city = reply.Data.City
  }

  async function show(isAnswered: boolean) {
    isOpen.value = true
    if (!isAnswered && !isLoading.value) await ask()
  }

  function toggle() {
    if (isOpen.value) isOpen.value = false
    else if (isCommonCode(file.Code)) void show(isAsked() && prices.value !== undefined)
    else showToast('您的货号不是69开头13位数字条码。')
  }

  const putOff = { id: `aiPriceHidden_${session.tenantId}_${session.operatorId}` }

  /** The operator is about to enter a sale price. */
  function offer() {
    if (isCommonCode(file.Code) && !getCacheSycn(putOff.id)) void show(isAsked())
  }

  /** It doesn't open by itself for a day. */
  function hide() {
    setCacheSycn({ ...putOff, value: true, timed: Date.now() + A_DAY })
    isOpen.value = false
  }

  async function applyForMore() {
    if (succeeded(await applyAIPriceTimes().catch(toNothing))) await ask()
  }

  eventOn<string>('handleUpdateTenantaAddress', (now) => {
    city = now
    if (isOpen.value && hasMoved()) void ask()
  })

  return { isOpen, isLoading, refusal, prices, ask, toggle, offer, hide, applyForMore }
}
