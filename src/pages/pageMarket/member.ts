/*
 * Masks names and phone numbers for display, with 未知 where nothing remains.
 */
import { maskedContact, maskedPhone } from '@/kit/masked'

const UNKNOWN = '未知'

export const shownName = (name?: string | null) => maskedContact(name ?? '') || UNKNOWN
export const shownPhone = (phone?: string | null) => maskedPhone(phone ?? '') || UNKNOWN
