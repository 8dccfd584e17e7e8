/*
 * Runs the column against a backend for testing, once by topmost category and once with only the
 * lines that name theirs directly.
 */
import { expect, test, vi } from 'vitest'
import { loggedInBackend } from '../../../../backend/testing'
import { goodsOf } from '../../../../backend/goods'
import type { DocumentLine } from '@/bll/product'
import { useLineCategories } from './useLineCategories'

test.each([
  [false, ['全部', '食品', '生鲜']],
  [true, ['全部', '食品']],
])('categories beside the lines; only their own: %s', async (areOwn, names) => {
  const { world } = await loggedInBackend()
  const [tenant] = world.tenants
  const categories = tenant ? goodsOf(tenant).categories : []
  const idOf = (name: string) => categories.find(({ Name }) => Name === name)?.Id
  const fresh = categories.find(({ ParentId }) => ParentId === idOf('生鲜'))?.Id
  // The second line names a child of 生鲜, so with `areOwn` it adds no entry.
  const lines = [idOf('食品'), fresh].map((CategoryId) => ({ CategoryId, AskedQty: 1 }))
  const { column } = useLineCategories(() => lines as unknown as DocumentLine[], areOwn)
  // Until the categories have loaded, the column holds 全部 alone.
  await vi.waitUntil(() => column.value.length > 1)
  expect(column.value.map(({ Name }) => Name)).toEqual(names)
})
