import type { Category } from '@/services/product'

/** For each category the one of the first level above it, by `Id`. */
export function topCategories(categories: Category[]): Map<number, Category> {
  const byId = new Map(categories.map((category) => [category.Id, category]))
  return new Map(categories.map((category) => [category.Id, topOf(category, byId)]))
}

function topOf(category: Category, byId: Map<number, Category>): Category {
  const seen = new Set<Category>()
  let top = category
  // Two that name each other as parent have no top.
  while (!seen.has(top)) {
    seen.add(top)
    top = byId.get(top.ParentId ?? 0) ?? top
  }
  return top
}
