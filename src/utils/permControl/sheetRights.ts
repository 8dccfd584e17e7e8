import { call } from '@/bll/call'
import { currentOperator } from '@/bll/http'
import { isVarsen } from '@/common/edition'
import type { Options } from '@/common/wxp'
import { beginnings, keyOf } from './strategies'

/** Answers the granted actions, or nothing where none are restricted. */
const getSheetPermission = call<{ Key: string }, string[] | null>({
  name: '获取单据操作权限',
  key: 'GetSheetPermission',
  older: 'qvtool/ClientQVToolSystemSetting/GetSheetPermission',
})

const UNREACHABLE = { Code: -1, Message: '', Data: null }

/** Who may create which documents, by the last answer. */
const creators = new Set<string>()

export async function askSheetRights(Key: string) {
  const creator = `${currentOperator()} ${Key}`
  const reply = await getSheetPermission({ Key }).catch(() => UNREACHABLE)
  if (reply?.Code !== 0) return reply
  const isOne = reply.Data?.some((action) => action.toLowerCase() === 'create') ?? true
  if (isOne) creators.add(creator)
  else creators.delete(creator)
  return reply
}

interface SheetOptions extends Options {
  header?: { Id?: number }
}

/** Forms begin a document whatever they are opened with, and carts unless they get a stored one. */
const begins = (route: string, { sheetId, id, header }: SheetOptions) =>
  route.endsWith('Add') || !(sheetId || id || header?.Id)

/**
 * Whether the operator may begin a document, if this screen begins one. Where that can't be learnt,
 * the screen asks again, and the back end has the last word.
 */
export async function mayCreate(route: string, options: SheetOptions): Promise<boolean> {
  const kind = isVarsen() && begins(route, options) && beginnings[route]
  const Key = kind && keyOf(kind, options)
  if (!Key) return true
  const creator = `${currentOperator()} ${Key}`
  // The list that leads here has asked a moment ago.
  if (creators.has(creator)) return true
  const reply = await askSheetRights(Key)
  return reply?.Code !== 0 || creators.has(creator)
}
