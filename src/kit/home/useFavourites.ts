import { computed, ref, shallowRef, type Component } from 'vue'
import { onlyApply } from '@/common/adapter'
import { CacheType } from '@/common/enums'
import { toNothing } from '@/common/failures'
import { behindScreen } from '@/common/http'
import { getCacheSycn, setCacheSycn } from '@/common/newCache'
import { session } from '@/common/session'
import { succeeded } from '@/common/succeeded'
import { showToast, useStillness } from '@/common/wxp'
import {
  getCommonFunctionSettingIndex,
  saveCommonFunctionSetting,
  type CommonFunctionSetting,
} from '@/services/account'

/** What a tap opens: a function or a report. */
export interface Tile {
  id?: number
  /** Favourites are stored by it. */
  name: string
  /** The group of the menu that it belongs to. */
  group?: string
  icon?: Component
  tagIcon?: Component
}

export interface TileGroup<Entry extends Tile> {
  title: string
  tiles: Entry[]
}

/** What tells the favourites of one screen from those of another. */
export interface FavouriteKind<Entry extends Tile> {
  type: CommonFunctionSetting['Type']
  /** Where the phone keeps what it last knew. */
  store: string
  /** Everything that the operator may use, in the order of the menu. */
  available: () => Entry[]
  /** What shows until the operator has chosen. */
  defaults: () => Entry[]
  /** They stand in the order of the menu, not in the one chosen. */
  inMenuOrder?: true
  /** Said when there is no room for another. */
  full: string
}

const MOST = 50

/** The operator's favourites of one kind. `saved` is told after each change. */
export function useFavourites<Entry extends Tile>(
  kind: FavouriteKind<Entry>,
  saved: () => void = () => undefined,
) {
  const known = ref<string[]>()
  const names = computed(() => known.value ?? readKept(kind.store))
  const draft = shallowRef<Entry[]>()
  const stillness = useStillness()
  let settingId = 0
  let latest = 0

  const tiles = computed(() => tilesOf(names.value))

  function tilesOf(wanted: string[]) {
    const chosen = kind.available().filter(({ name }) => wanted.includes(name))
    if (chosen.length === 0) return kind.defaults()
    const place = ({ name }: Entry) => wanted.indexOf(name)
    return kind.inMenuOrder ? chosen : chosen.toSorted((one, other) => place(one) - place(other))
  }

  const wouldMove = (chosen: string[]) =>
    tilesOf(chosen).some(({ name }, index) => name !== tiles.value[index]?.name)

  function know(chosen: string[]) {
    known.value = chosen
    keep(kind.store, tiles.value)
  }

  /** Reads what is saved. Without an answer, what the phone last knew keeps showing. */
  async function load() {
    const own = ++latest
    const reply = await getCommonFunctionSettingIndex({
      PageIndex: 0,
      PageSize: 100,
      Query: kind.type,
    }).catch(toNothing)
    if (reply?.Code === 0) {
      const { Id = 0, MenuCode = '' } = reply.rows[0] ?? {}
      const chosen = Id ? namesIn(MenuCode) : []
      if (wouldMove(chosen)) await stillness()
      // What has been saved or read since then is newer.
      if (own === latest) {
        settingId = Id
        know(chosen)
      }
    }
    return reply
  }

  /** Always from what is saved now, or the next save would overwrite it with something else. */
  async function edit() {
    if (succeeded(await load(), '获取常用功能失败')) draft.value = [...tiles.value]
  }

  const isChosen = ({ name }: Entry) => draft.value?.some((entry) => entry.name === name) ?? false

  function add(entry: Entry) {
    if (!draft.value || isChosen(entry)) return
    if (draft.value.length < MOST) draft.value = [...draft.value, entry]
    else showToast(kind.full, 2000)
  }

  function remove({ name }: Entry) {
    draft.value = draft.value?.filter((entry) => entry.name !== name)
  }

  async function save() {
    const chosen = draft.value ?? []
    if (chosen.length === 0) return showToast('常用功能不能为空', 2000)
    if (chosen.length > MOST) return showToast('常用功能最多只能保存50个', 2000)
    const MenuCode = chosen.map(({ name }) => name).join()
    const setting = { Id: settingId, Type: kind.type, MenuCode }
    const reply = await saveCommonFunctionSetting(setting).catch(toNothing)
    if (!succeeded(reply, '保存失败')) return
    latest++
    settingId = reply.Data?.Id || settingId
    know(namesIn(MenuCode))
    draft.value = undefined
    showToast('保存成功', 2000)
    saved()
  }

  return {
    tiles,
    /** What is being edited, while it is. */
    draft,
    /** Until it has read them, those that the phone knows can be used. */
    load: () => behindScreen(load),
    edit,
    isChosen,
    add,
    remove,
    save: () => onlyApply(save),
  }
}

export type Favourites<Entry extends Tile> = ReturnType<typeof useFavourites<Entry>>

const namesIn = (menuCode: string) =>
  menuCode
    .split(',')
    .map((name) => name.trim())
    .filter(Boolean)

/** Favourites by account, so that they show before the server has answered. */
type Kept = Record<string, Pick<Tile, 'id' | 'name'>[]>

const account = () => session.tenantCode + session.operatorCode
const readStore = (id: string) => getCacheSycn<Kept>(id, CacheType.system)
const readKept = (store: string) => (readStore(store)?.[account()] ?? []).map(({ name }) => name)

function keep(id: string, tiles: Tile[]) {
  const own = tiles.map((tile) => ({ id: tile.id, name: tile.name }))
  setCacheSycn({ id, type: CacheType.system, value: { ...readStore(id), [account()]: own } })
}
