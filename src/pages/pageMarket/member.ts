import { maskedContact, maskedPhone } from '@/kit/masked'

const UNKNOWN = '未知'

export const shownName = (name?: string | null) => maskedContact(name ?? '') || UNKNOWN
export const shownPhone = (phone?: string | null) => maskedPhone(phone ?? '') || UNKNOWN

/** The day of a date that comes with a time. */
export const dayOf = (time?: string | null) => (time ?? '').slice(0, 10)
