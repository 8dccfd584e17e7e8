import type { Options } from '@/common/wxp'

/** What all screens of table recognition are opened with. Links give texts. */
export interface ChainOptions extends Options {
  /** Goods files are made of the table with "OCRProductAdd", else lines of a receipt. */
  from: string
  VendorId: number | string
  VendorName: string
  memo: string
  arrivalDate: string
}

export const isForFiles = ({ from }: Partial<ChainOptions>) => from === 'OCRProductAdd'

export const chainOf = ({
  from,
  VendorId,
  VendorName,
  memo,
  arrivalDate,
}: Partial<ChainOptions>) => ({ from, VendorId, VendorName, memo, arrivalDate })
