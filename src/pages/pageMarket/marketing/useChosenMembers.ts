import { computed, ref } from 'vue'
import { toNothing } from '@/common/failures'
import { succeeded } from '@/common/succeeded'
import { getMemberDetail, type MemberRow, type PushMember } from '@/services/member'

const asked = ({ Id: MemberId, Name: MemberName, Phone }: MemberRow): PushMember => ({
  MemberId,
  MemberName,
  Phone,
})

/** One whom the search doesn't find any more, such as by the former phone number. */
async function readMember(MemberId: number): Promise<PushMember | undefined> {
  const reply = await getMemberDetail({ MemberId }).catch(toNothing)
  const member = succeeded(reply) ? reply.QvToolMemberDetails : undefined
  return member ? { MemberId, MemberName: member.Name, Phone: member.Phone } : undefined
}

/** The members whom a push is for. `ask` answers whom the list shows, or would show in the end. */
export function useChosenMembers(
  ask: (whom: 'shown' | 'everybody') => Promise<MemberRow[] | undefined>,
) {
  const chosen = ref(new Map<number, PushMember>())
  const isEverybody = ref(false)
  /** Some of them may stand further down than the list goes. */
  let wereAllChosen = false
  let latest = 0

  function replace(members: MemberRow[]) {
    latest++
    chosen.value = new Map(members.map((member) => [member.Id, asked(member)]))
    isEverybody.value = members.length > 0
    wereAllChosen = isEverybody.value
  }

  return {
    isEverybody,
    members: computed(() => [...chosen.value.values()]),
    has: ({ Id }: MemberRow) => chosen.value.has(Id),
    clear: () => replace([]),
    toggle(member: MemberRow) {
      if (chosen.value.delete(member.Id)) isEverybody.value = false
      else chosen.value.set(member.Id, asked(member))
    },
    /** As they are by now: phone numbers change. */
    async current() {
      const rows = await ask(wereAllChosen ? 'everybody' : 'shown')
      if (!rows) return undefined
      const found = new Map(rows.map((member) => [member.Id, asked(member)]))
      const ids = [...chosen.value.keys()]
      const now = await Promise.all(ids.map((id) => found.get(id) ?? readMember(id)))
      return now.includes(undefined) ? undefined : now.filter((member) => member !== undefined)
    },
    async toggleAll() {
      if (isEverybody.value) return replace([])
      const own = ++latest
      const everybody = await ask('everybody')
      if (everybody && own === latest) replace(everybody)
    },
  }
}
