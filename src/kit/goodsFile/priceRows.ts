import type { PriceField } from '@/bll/goodsFile/file'
import type { FormRow } from '@/kit/form/formRow'

/**
 * The rows of a price that a goods may have up to five of. The first one opens and closes the
 * others.
 */
export function levelRows(
  label: string,
  field: 'VipPrice' | 'TradePrice',
  levels: number,
  fold: { isOpen: boolean; tap: () => void },
  row: Partial<FormRow<PriceField>>,
): FormRow<PriceField>[] {
  const further = ([2, 3, 4, 5] as const).filter((level) => level <= levels)
  return [
    { ...row, label, field, kind: 'price', ...(further.length > 0 ? fold : {}) },
    ...further.map((level) => ({
      ...row,
      label: `${label}${level}`,
      field: `${field}${level}` as const,
      kind: 'price' as const,
      isRequired: false,
      isShown: fold.isOpen && row.isShown !== false,
    })),
  ]
}
