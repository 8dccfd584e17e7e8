import { ChartColumn, CircleUser, House, LayoutGrid, Sparkles } from '@lucide/vue'
import type { Component } from 'vue'
import * as editions from '@/common/edition'
import { TenantType } from '@/common/enums'
import { session, type OperatorGrant } from '@/common/session'
import { open as openScreen } from '@/common/wxp'
import { menuGroups, type GroupName, type MenuGroup, type MenuKey } from './menu'
import * as icons from './menu/icons'
import type { IconName, MenuActions, MenuRecord, MenuState } from './menu/record'
import * as modules from './modules'

export interface MenuEntry extends Pick<
  MenuRecord,
  'id' | 'KeyId' | 'apiName' | 'name' | 'routeType'
> {
  group: GroupName
  icon: Component
  tagIcon?: Component
  path?: string
  open: boolean
  /** Offered to everybody, without a grant. */
  noControl: boolean
  /** The editions that have the function. */
  useType: number[]
  /** Opens the entry's screen, or the one that says that the edition lacks it. */
  tap: () => void
}

export type MenuGroups = Record<GroupName, MenuEntry[]>

const groups: Record<GroupName, MenuGroup> = menuGroups
const groupNames = Object.keys(menuGroups) as GroupName[]
const everyEdition = Object.keys(TenantType) as (keyof typeof TenantType)[]
const pictures: Record<IconName, Component> = icons
const state: MenuState = { ...editions, ...modules, session }
const actions: Partial<MenuActions> = {}

/** What the entries do that open no screen by themselves. */
export function registerMenuActions(own: Partial<MenuActions>) {
  Object.assign(actions, own)
}

/** The registry as it stands at this moment, by key. */
export function getDefaultMenusObject(): Record<MenuKey, MenuEntry> {
  const entries = groupNames.flatMap((group) =>
    Object.entries(groups[group].records).map(([key, record]) => [key, createEntry(record, group)]),
  )
  return Object.fromEntries(entries) as Record<MenuKey, MenuEntry>
}

export function getDefaultMenuList(): { typeList: MenuGroups } {
  const entries = Object.values(getDefaultMenusObject())
  return { typeList: eachGroup((name) => entries.filter(({ group }) => group === name)) }
}

/** Leaves what is open and granted to the operator. */
export function filterByAuthority(menu: MenuGroups, grant: OperatorGrant | null): MenuGroups {
  return eachGroup((name) => menu[name].filter((entry) => isOffered(entry, grant)))
}

export const isOffered = (entry: MenuEntry, grant: OperatorGrant | null) =>
  entry.noControl || (entry.open && isGranted(entry, grant))

/** All entries in the order of the menu. */
export function flattenObject(menu: MenuGroups): MenuEntry[] {
  return groupNames.flatMap((name) => menu[name])
}

/** The operator holds the grant for this entry, whether or not it is open. */
export function isGranted(entry: MenuEntry, grant: OperatorGrant | null): boolean {
  const { id, KeyId, apiName, group } = entry
  const { grants, furtherGrants } = groups[group]
  const own = grant?.[grants] ?? []
  // An entry without a grant of its own comes with any grant for its group.
  if (id === undefined && KeyId === undefined && apiName === undefined) return own.length > 0
  const further = (grant && furtherGrants?.(grant)) ?? []
  return [...own, ...further].some(
    (held) =>
      Math.abs(held.Id) === id ||
      (KeyId !== undefined && held.KeyId === KeyId) ||
      (apiName !== undefined && held.Name === apiName),
  )
}

/** The name of the entry that opens this screen, for screens without a title of their own. */
export function menuNameOf(route: string): string | undefined {
  return Object.values(getDefaultMenusObject()).find(({ path }) => path === `/${route}`)?.name
}

function eachGroup(entriesOf: (name: GroupName) => MenuEntry[]): MenuGroups {
  return Object.fromEntries(groupNames.map((name) => [name, entriesOf(name)])) as MenuGroups
}

function createEntry(record: MenuRecord, group: GroupName): MenuEntry {
  const { id, KeyId, apiName, name, routeType, tagIcon, path } = record
  const entry: MenuEntry = {
    group,
    id,
    KeyId,
    apiName,
    name,
    routeType,
    icon: pictures[record.icon],
    tagIcon: tagIcon && pictures[tagIcon],
    path: typeof path === 'function' ? path(state) : path,
    open: record.open?.(state) ?? true,
    noControl: record.noControl?.(state) ?? false,
    useType: (record.useType ?? everyEdition).map((edition) => TenantType[edition]),
    tap: () => tap(record, entry),
  }
  return entry
}

function tap({ action, tapOptions }: MenuRecord, { name, path, useType }: MenuEntry) {
  const act = action && actions[action]
  if (act) act()
  else if (path && useType.includes(Number(session.tenantType))) openScreen(path, tapOptions)
  else openScreen('/pages/undone/undone', { name })
}

export interface TabEntry {
  /** The tab's route, or "AI" for the raised one in the middle. */
  pagePath: string
  text: string
  iconPath: Component
  selectedIconPath: Component
}

/** The tabs at the bottom of the app. */
export function getTaBarList(): TabEntry[] {
  const all = [
    tab('/pages/workplace/workplace', '首页', House),
    tab('/pages/home/home', '应用', LayoutGrid),
    tab('AI', 'AI', Sparkles),
    tab('/pages/index/index', '报表', ChartColumn),
    tab('/pages/mine/mine', '我的', CircleUser),
  ]
  return modules.approveAccount() ? all.filter(({ pagePath }) => pagePath !== 'AI') : all
}

/** The place of the raised tab, or -1 without one. */
export function getCenterIndex(): number {
  return getTaBarList().findIndex(({ pagePath }) => pagePath === 'AI')
}

/** Colour tells the selected tab, so one picture serves both. */
function tab(pagePath: string, text: string, icon: Component): TabEntry {
  return { pagePath, text, iconPath: icon, selectedIconPath: icon }
}
