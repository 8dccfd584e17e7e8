import { isQuaden } from '@/common/edition'

/** What a chain calls it when one branch ships goods to another one. */
export const shipmentName = () => (isQuaden() ? '调拨' : '配送出库')

/** What it calls it when they arrive there. */
export const arrivalName = () => (isQuaden() ? '调拨收货' : '配送入库')
