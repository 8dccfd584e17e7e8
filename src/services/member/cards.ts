import { call } from '@/bll/call'

/** The salesman who is credited; empty for none. */
interface OfSalesman {
  SalemanId: number | string
}

/** The code with which customers join the member programme. */
export const downloadMiniProgramCode = call<OfSalesman, { qrcode?: string }>({
  name: '获取会员码',
  key: 'DownloadMiniProgramCode',
  older: 'qvtool/QVTMiniProgram/DownloadMiniProgramCode',
  cacheTime: 200,
  has: { Data: {} },
})

/** The same for tenants without the programme. */
export const kstMemberMiniProgram = call<OfSalesman, { VipImageUrl?: string | null }>({
  name: '获取Dravin/Kestly二维码',
  key: 'KstMemberMiniProgram',
  older: 'qvtool/ClientQVTool/KstMemberMiniProgram',
  cacheTime: 200,
  showLoading: false,
  has: { Data: {} },
})

export interface NewCard extends OfSalesman {
  Code: string
  MemberCategoryId: number | string
  Name: string
  Phone: string
  CardNo: string
  Sex: 'M' | 'W'
  Birthday: string
  Address: string
}

export const openCrad = call<NewCard>({
  name: '会员手工开卡',
  key: 'OpenCrad',
  older: 'qvtool/QVTMiniProgram/OpenCrad',
  writes: true,
})
