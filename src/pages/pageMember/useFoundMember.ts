import { ref, shallowRef, watch } from 'vue'
import { useScan } from '@/bll/useScan'
import { toNothing } from '@/common/failures'
import { succeeded } from '@/common/succeeded'
import { exposeOperations } from '@/common/wxp'
import { getMemberList, type MemberAccount } from '@/services/member'

/**
 * The member whose number is typed or scanned, without an id if there is none. Nobody is shown while
 * the number is another one, or points would be booked on whoever was there before.
 */
export function useFoundMember(isQueryGift = false) {
  const code = ref('')
  const member = shallowRef<MemberAccount>()
  let latest = 0

  function forget() {
    latest++
    member.value = undefined
  }
  watch(code, forget, { flush: 'sync' })

  async function find() {
    forget()
    const own = latest
    const reply = await getMemberList({ MemberCode: code.value, isQueryGift }).catch(toNothing)
    if (own !== latest || !succeeded(reply, '请求失败，请重试')) return
    member.value = { ...reply, MemberGifts: reply.MemberGifts ?? [] }
  }

  async function findScanned(scanned: string) {
    code.value = scanned
    await find()
  }
  useScan(findScanned)
  exposeOperations({ showResults: find })

  /** What the member has now, as the back end answered it; otherwise it is asked. */
  function keepPoints({ MemberId }: MemberAccount, RemainScore: number | null) {
    if (member.value?.MemberId !== MemberId) return
    if (RemainScore === null) void find()
    else member.value = { ...member.value, RemainScore }
  }

  return { code, member, find, keepPoints }
}

/** How messages call a member, who may not have given a name. */
export const callName = ({ Name, MemberCode }: MemberAccount) =>
  `【${Name || `会员ID：${MemberCode}`}】`
