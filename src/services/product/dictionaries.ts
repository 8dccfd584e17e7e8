import { call, listCall, ofTenant, withRows, type PageAsk, type Rows } from '@/bll/call'
import { ApiRequest } from '@/bll/http'

/** An entry of a dictionary, such as a brand or a unit. */
export interface Named {
  Id: number
  Code: string
  Name: string
}

export interface Category extends Named {
  /** Empty or 0 on the first of the three levels. */
  ParentId?: number | null
}

export type ProductGroup = Category

const categories = { name: '获取商品类别数据', key: 'getQvGoodsCategory' }
const CATEGORIES_PATH = 'qvtool/ClientQVTool/QvGoodsCategory'

export const getQvGoodsCategory = call<void, unknown, Rows<Category>>({
  ...categories,
  older: CATEGORIES_PATH,
  answer: withRows('CategoryList'),
})

/** After a category was created: the next reader asks the back end again. */
export const removeGetQvGoodsCategory = () =>
  new ApiRequest({ ...categories, url: CATEGORIES_PATH }).clearHttpCache()

type TreeCategory = Category & { IsLeaf: boolean }

interface CategoryTree {
  CategoryList: (TreeCategory & {
    SecCategoryList: (TreeCategory & { thirdCategoryList: TreeCategory[] })[]
  })[]
  BrandList: Named[]
}

/** The categories, each with those below it, and the brands, to filter goods by. */
export const getProductTreeList = call<
  {
    type: ''
    /** Only what the operator's data grant covers. */
    IsCategoryDataGrants?: boolean
    SelectTenantId?: number | ''
    SelectBranchId?: number | ''
  },
  unknown,
  CategoryTree
>({
  name: '获取筛选商品分类数据',
  key: 'getProductTreeList',
  older: 'qvtool/ClientQVTool/GetProductTreeList',
  cacheTime: 300,
  ask: ofTenant,
  has: { CategoryList: [{ SecCategoryList: [{ thirdCategoryList: [] }] }], BrandList: [] },
})

// Where `isVarsen` holds, a new category or brand is created with the next free code. The older
// back end finds the code by itself.

export const getCreateCategory = call<{ CategoryName: string }, unknown, { Category: Category }>({
  name: '新增创建商品类别',
  key: 'getCreateCategory',
  older: 'qvtool/ClientQVTool/CreateCategory',
  writes: true,
})

/** Answers the new category's id. */
export const getCreateCategoryNew = call<
  {
    Code: string
    Name: string
    ParentId: number
    DisplayStatus: 1
    OnlineDispStatus: '0'
    IsSecondSave: false
  },
  number
>({
  name: '新增商品类别',
  key: 'getCreateCategoryNew',
  newer: 'api/v1/category/create',
  writes: true,
})

export const getCategoryCode = call<{ parentId: number }, string>({
  name: '获取最新类别编码',
  key: 'getCategoryCode',
  newer: 'api/v1/category/getcode',
  send: 'get',
  cacheTime: 180,
  showLoading: false,
})

export const getBrandList = call<void, unknown, Rows<Named>>({
  name: '获取品牌列表数据',
  key: 'getBrandList',
  older: 'qvtool/ClientQVTool/GetBrandList',
  cacheTime: 180,
  answer: withRows('Brands'),
})

/** Answers the new brand's code. */
export const createBrand = call<{ Name: string }, string>({
  name: '新增品牌',
  key: 'CreateBrand',
  older: 'qvtool/ClientQVTool/CreateBrand',
  writes: true,
})

/** Answers the new brand's id. */
export const createBrandNew = call<{ Name: string; Code: string }, number>({
  name: '新增品牌',
  key: 'CreateBrandNew',
  newer: 'api/v1/brand/create',
  writes: true,
})

export const getBrandCode = call<void, string>({
  name: '获取品牌编码',
  key: 'GetBrandCode',
  newer: 'api/v1/brand/getcode',
  send: 'get',
})

export const getUnite = call<void, unknown, Rows<Named>>({
  name: '获取商品单位列表数据',
  key: 'QueryItemBaseCode',
  older: 'qvtool/ClientQVTool/QueryItemBaseCode',
  cacheTime: 180,
  ask: () => ({ QueryParameter: { QueryStr: '', Type: '3' } }),
  answer: withRows('Bacodes'),
})

export const getGroupList = listCall<PageAsk, ProductGroup>({
  name: '获取课组列表',
  key: 'getGroupList',
  newer: 'api/v1/ProductGroup/index',
  cacheTime: 180,
  ask: (page) => ({ ...page, Query: '', Sort: [{ Name: 'Code', Direction: true }] }),
})
