import { listCall } from '@/bll/call'

/** A list of the goods service, which leaves the rows out when there are none. */
export const goodsList: typeof listCall = (row) => listCall({ leavesOutEmpty: true, ...row })
