import { computed, ref } from 'vue'
import type { MemberRow, PushMember } from '@/services/member'

const asked = ({ Id: MemberId, Name: MemberName, Phone }: MemberRow): PushMember => ({
  MemberId,
  MemberName,
  Phone,
})

/** The members whom a push is for. `askAll` answers everybody whom the list would show in the end. */
export function useChosenMembers(askAll: () => Promise<MemberRow[] | undefined>) {
  const chosen = ref(new Map<number, PushMember>())
  const isEverybody = ref(false)
  let latest = 0

  function replace(members: MemberRow[]) {
    latest++
    chosen.value = new Map(members.map((member) => [member.Id, asked(member)]))
    isEverybody.value = members.length > 0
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
    async toggleAll() {
      if (isEverybody.value) return replace([])
      const own = ++latest
      const everybody = await askAll()
      if (everybody && own === latest) replace(everybody)
    },
  }
}
