/** The name by which the widget offers it. */
export { timeOf as getDate } from '@/utils/date'
