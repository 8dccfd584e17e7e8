import { call } from '@/bll/call'

/** The tenant's wholesale settings: "Y" and "N" by code. */
export const getPFSetting = call<void, { Code: string; Value: string }[]>({
  name: '批发设置参数',
  key: 'getPFSetting',
  older: 'qvtool/clientqvtool/GetWholesaleSetting',
  cacheTime: 60,
  // The database fills short codes up with blanks.
  answer: ({ Data, ...reply }) => ({
    ...reply,
    Data: (Data ?? []).map((entry) => ({ ...entry, Code: entry.Code.trim() })),
  }),
})
