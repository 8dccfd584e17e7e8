/** Some calls write both in lower case. */
export interface Paging {
  PageIndex?: number
  pageIndex?: number
  PageSize?: number
  pageSize?: number
}

/** A page as the older back end answers it, counted from 1. */
export function olderPage<Row>(rows: Row[], paging: Paging): Row[] {
  const { PageIndex = 1, pageIndex = PageIndex, PageSize = 20, pageSize = PageSize } = paging
  return rows.slice((pageIndex - 1) * pageSize, pageIndex * pageSize)
}

/** A page as the newer back end answers it, counted from 0. */
export const newerPage = <Row>(rows: Row[], { PageIndex = 0, PageSize }: Paging) => ({
  Data: olderPage(rows, { PageIndex: PageIndex + 1, PageSize }),
  TotalCount: rows.length,
})
