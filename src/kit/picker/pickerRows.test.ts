/*
 * Checks the flat search and the tree. Tree rows are compared as text, with a space for each level
 * below the first and a + for parents.
 */
import { expect, test } from 'vitest'
import type { Choice } from '@/common/pickers'
import { findChoices, treeRows } from './pickerRows'

const entries = [
  { Id: 1, Code: '301', Name: '晨光' },
  { Id: 2, Code: 'A3', Name: '3号仓' },
  { Id: 3, Name: '第3食品厂' },
  // The back end leaves some names out.
  { Id: 4, Code: '34' } as Choice,
  { Id: 5, Code: 'a', Name: '山野' },
]

test.each([
  ['3', [2, 3, 1, 4]],
  ['A', [2]],
  ['', [1, 2, 3, 4, 5]],
])('%j finds names first, then codes, each entry once', (text, ids) => {
  expect(findChoices(entries, text).map(({ Id }) => Id)).toEqual(ids)
})

/**
 * A constant of its own, because the set of closed entries compares by identity: an equal copy
 * would close nothing.
 */
const drinks = { Id: 2, Name: '饮料', ParentId: 1 }
/**
 * Children may stand before their parent. Entry 6 would be on a fourth level and 7 has an unknown
 * parent, so neither is ever drawn.
 */
const tree = [
  { Id: 0, Name: '全部' },
  { Id: 4, Name: '果汁', ParentId: 2 },
  { Id: 1, Name: '食品', ParentId: 0 },
  drinks,
  { Id: 3, Name: '茶饮料', ParentId: 2 },
  { Id: 5, Name: '日用品', ParentId: null },
  { Id: 6, Name: '第四层饮料', ParentId: 3 },
  { Id: 7, Name: '无主饮料', ParentId: 99 },
]

// 茶 keeps the parents of its match, while 食品 keeps its + though nothing below it contains 食.
test.each([
  ['', [], ['全部', '食品+', ' 饮料+', '  果汁', '  茶饮料', '日用品']],
  ['', [drinks], ['全部', '食品+', ' 饮料+', '日用品']],
  ['茶', [], ['食品+', ' 饮料+', '  茶饮料']],
  ['食', [], ['食品+']],
])('the tree for %j with %j closed', (text, closed, rows) => {
  const drawn = treeRows(tree, text, new Set(closed)).map(
    ({ entry, level, isParent }) => ' '.repeat(level - 1) + entry.Name + (isParent ? '+' : ''),
  )
  expect(drawn).toEqual(rows)
})
