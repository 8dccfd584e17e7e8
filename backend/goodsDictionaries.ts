/*
 * Answers the calls about categories, brands, units and product groups, which live in the tenant's
 * goodsOf world. Reads hand out those lists, with categories passed through told or built into a
 * tree. The create calls for categories and brands end in add, which checks the name, gives the id
 * and appends to the shared list, so the next read or proposed code takes the new entry into
 * account.
 */
import { goodsOf, type Category, type Named } from './goods'
import { newerPage, type Paging } from './paging'
import { ok, refuse, type Answer, type Area, type Ask } from './server'
import type { Tenant } from './world'

/** Top categories have no parent here, and 0 where they are created. */
const told = ({ ParentId, ...category }: Category) => ({ ...category, ParentId: ParentId || null })

/**
 * Nests three levels, from parent 0 down. Anything below the third isn't told, though IsLeaf is
 * false for a third-level category that has children.
 */
function categoryTree({ tenant }: Ask) {
  const { categories, brands } = goodsOf(tenant)
  const below = (parent: number) => categories.filter(({ ParentId }) => ParentId === parent)
  const node = (category: Category) => ({
    ...told(category),
    IsLeaf: below(category.Id).length === 0,
  })
  const CategoryList = below(0).map((top) =>
    Object.assign(node(top), {
      SecCategoryList: below(top.Id).map((second) =>
        Object.assign(node(second), { thirdCategoryList: below(second.Id).map(node) }),
      ),
    }),
  )
  return ok(null, { CategoryList, BrandList: brands })
}

/** The code after the highest one. */
function nextCode(entries: Named[], length: number, prefix = ''): string {
  // The prefix is cut off before counting, so '0101' and '0103' under '01' give 3 and the next
  // code is '0104'; the gap at 2 stays. With no entries the 0 in Math.max makes the first number
  // 1. Padding never shortens, so after 99 a two-digit number takes three digits.
  const numbers = entries.map(({ Code }) => Number(Code.slice(prefix.length)))
  return prefix + String(Math.max(0, ...numbers) + 1).padStart(length, '0')
}

/** A category's code begins with its parent's. */
function nextCategoryCode(tenant: Tenant, parentId = 0): string {
  const { categories } = goodsOf(tenant)
  const parent = categories.find(({ Id }) => Id === parentId)
  const siblings = categories.filter(({ ParentId }) => ParentId === parentId)
  // Where no parent is found, parent?.Code is undefined and nextCode falls back to its empty
  // prefix.
  return nextCode(siblings, 2, parent?.Code)
}

const nextBrandCode = (tenant: Tenant) => nextCode(goodsOf(tenant).brands, 3)

/** Adds an entry, whose name must be new, and answers with what `tell` says of it. */
function add<Entry extends Named>(
  entries: Entry[],
  entry: Omit<Entry, 'Id'>,
  tell: (added: Entry) => Answer,
): Answer {
  // Compares with the whole list, so two categories can't share a name even under different
  // parents.
  if (entries.some(({ Name }) => Name === entry.Name)) return refuse(`“${entry.Name}”已存在`)
  // One above the highest id, or 1 for an empty list.
  const Id = Math.max(0, ...entries.map((known) => known.Id)) + 1
  const added = { ...entry, Id } as Entry
  entries.push(added)
  return tell(added)
}

export const goodsDictionaries: Area = {
  calls: {
    'qvtool/ClientQVTool/QvGoodsCategory': ({ tenant }) =>
      ok(null, { CategoryList: goodsOf(tenant).categories.map(told) }),
    'api/Report/ItemReport/ItemCategory': ({ tenant }) => ok(goodsOf(tenant).categories.map(told)),
    'qvtool/ClientQVTool/GetProductTreeList': categoryTree,
    'qvtool/ClientQVTool/CreateCategory': ({ tenant, params }: Ask<{ CategoryName: string }>) => {
      // This call makes top categories alone, hence parent 0, and works out the code itself;
      // 'api/v1/category/create' takes code and parent as they are sent.
      const category = { Name: params.CategoryName, Code: nextCategoryCode(tenant), ParentId: 0 }
      return add(goodsOf(tenant).categories, category, (added) =>
        ok(null, { Category: told(added) }),
      )
    },
    'api/v1/category/getcode': ({ tenant, params }: Ask<{ parentId: string }>) =>
      ok(nextCategoryCode(tenant, Number(params.parentId))),
    'api/v1/category/create': ({ tenant, params }: Ask<Category>) => {
      const { Name, Code, ParentId } = params
      return add(goodsOf(tenant).categories, { Name, Code, ParentId }, ({ Id }) => ok(Id))
    },

    'qvtool/ClientQVTool/GetBrandList': ({ tenant }) =>
      ok(null, { Brands: goodsOf(tenant).brands }),
    'qvtool/ClientQVTool/CreateBrand': ({ tenant, params: { Name } }: Ask<Named>) =>
      add(goodsOf(tenant).brands, { Name, Code: nextBrandCode(tenant) }, ({ Code }) => ok(Code)),
    'api/v1/brand/getcode': ({ tenant }) => ok(nextBrandCode(tenant)),
    'api/v1/brand/create': ({ tenant, params: { Name, Code } }: Ask<Named>) =>
      add(goodsOf(tenant).brands, { Name, Code }, ({ Id }) => ok(Id)),

    'qvtool/ClientQVTool/QueryItemBaseCode': ({ tenant }) =>
      ok(null, { Bacodes: goodsOf(tenant).units }),
    'api/v1/ProductGroup/index': ({ tenant, params }: Ask<Paging>) =>
      ok(newerPage(goodsOf(tenant).groups, params)),
  },
}
