/*
 * Brings two lists to one spelling so that they can be compared: the members that Android's
 * published declarations offer, with their versions, and the members that a built package calls,
 * reads or overrides. Declarations are cut down by plain and bytecode descriptors are built up by
 * readable, until both give text such as "setFlags(number): void". versionOf looks such text up in
 * the map, so a change to one spelling needs the same change in the other.
 */
import { readFileSync } from 'node:fs'
import { cache, PUBLISHED_API, run } from '../../tools/android/tools.mjs'

interface Class {
  parents: string[]
  /** Such as "setType(string): android.content.Intent", each with the version that brought it. */
  members: Map<string, number>
}

type Classes = Map<string, Class>

export type Use = [owner: string, member: string]

/** Android as it is published. */
export function publishedClasses(): Classes {
  const classes: Classes = new Map()
  const path: string[] = []
  let since = 0
  for (const line of readFileSync(PUBLISHED_API, 'utf8').split('\n')) {
    const depth = line.search(/\S/)
    const [, kind, name = ''] = /(module|class) (\w+).*\{$/.exec(line) ?? []
    if (kind) {
      // Indentation stands for nesting, one column a level: at depth 2 the first two names stay,
      // and the new one replaces whatever came after them.
      path.splice(depth, Infinity, name)
      if (kind === 'class')
        classes.set(path.join('.'), { parents: parentsOf(line), members: new Map() })
    }
    const owner = classes.get(path.slice(0, depth).join('.'))
    const member = /^\s*(?:public|protected) (?:static )?(?:abstract )?(.*);$/.exec(line)?.[1]
    if (member) owner?.members.set(plain(member), since)
    // Read after the member is stored, so a version counts for the very next line only. A member
    // without one gets 0.
    since = Number(/@since (\d+)/.exec(line)?.[1] ?? 0)
  }
  return classes
}

/**
 * Generics go first, as they may hold commas or an "extends" of their own. "class Button extends
 * TextView implements Checkable {" gives TextView and Checkable. Without "extends" the text left
 * over matches no class.
 */
const parentsOf = (line: string) =>
  withoutGenerics(line)
    .replace(/^.*? extends | \{$/g, '')
    .split(/ implements |, /)

/**
 * Strips the innermost pairs first: "Map<string, List<number>>" becomes "Map<string, List>", then
 * "Map".
 */
const withoutGenerics = (text: string): string => {
  const shorter = text.replace(/<[^<>]*>/g, '')
  return shorter === text ? text : withoutGenerics(shorter)
}

/** "name(types): type" without the names of parameters. */
function plain(member: string): string {
  // Arrays come before other generics, whose removal would take the element type away too.
  const lists = member.replace(/androidNative\.Array<([^<>]*)>/g, '$1[]')
  return withoutGenerics(lists)
    .replace(/ \| null/g, '')
    .replace(/(\(|, )\w+: /g, '$1')
    .replace(/\bT\b/g, 'any')
}

/** What the package uses of Android, and what it overrides there, by class. */
export function usedMembers(file: string): Use[] {
  const listing = run('dexdump', '-d', file)
  const parents = new Map<string, string>()
  const own = new Set<string>()
  const overrides: Use[] = []
  for (const text of listing.split(/^Class #/m).slice(1)) {
    const name = nameOf(/Class descriptor {2}: '(.*)'/.exec(text)?.[1] ?? '')
    const parent = nameOf(/Superclass {8}: '(.*)'/.exec(text)?.[1] ?? '')
    parents.set(name, parent)
    const methods = text.matchAll(/name {10}: '(.*)'\n\s+type {10}: '(\(.*)'\n\s+access {8}: (.*)/g)
    for (const [, method = '', type = '', access = ''] of methods) {
      own.add(`${name} ${method}${type}`)
      const isInherited =
        /\((PUBLIC|PROTECTED)[^C]*\)/.test(access) && parent.startsWith('android.')
      // The [^C] above shuts out CONSTRUCTOR, STATIC and SYNTHETIC, which bring another C after
      // the first flag.
      if (isInherited) overrides.push([parent, readable(method, type)])
    }
  }
  const uses = listing.matchAll(/(?:invoke|sget)-?\S* .*, (L[^;]*;)\.([^:]*):(\S+)/g)
  const inherited = [...uses].flatMap(([, descriptor = '', method = '', type = '']) => {
    let owner = nameOf(descriptor)
    // Bytecode may name a class of the package for a member that it merely inherits, so this
    // climbs to the class that declares it or lies outside the package. That needs parents and own
    // complete, hence the separate loop before.
    while (parents.has(owner) && !own.has(`${owner} ${method}${type}`))
      owner = parents.get(owner) ?? ''
    return owner.startsWith('android.') ? [[owner, readable(method, type)] as Use] : []
  })
  return [...overrides, ...inherited]
}

/**
 * "Landroid/view/View$OnClickListener;" becomes "android.view.View.OnClickListener", dotted like
 * the keys of Classes.
 */
const nameOf = (descriptor: string) => descriptor.replace(/^L|;$/g, '').replace(/[/$]/g, '.')

/** A method or a field as TypeScript writes it. */
function readable(method: string, type: string): string {
  if (!type.startsWith('(')) return `${method}: ${typeName(type)}`
  // "(Ljava/lang/String;[I)V" splits at the bracket into the parameters "string, number[]" and the
  // result "void".
  const [types = [], [result = ''] = []] = type
    .slice(1)
    .split(')')
    .map((part) => (part.match(/\[*(L[^;]*;|\w)/g) ?? []).map(typeName))
  return method === '<init>'
    ? `constructor(${types.join(', ')})`
    : `${method}(${types.join(', ')}): ${result}`
}

function typeName(descriptor: string): string {
  if (descriptor.startsWith('[')) return `${typeName(descriptor.slice(1))}[]`
  const simple: Record<string, string> = { V: 'void', Z: 'boolean' }
  const name = nameOf(descriptor)
  if (/^java\.lang\.(String|CharSequence)$/.test(name)) return 'string'
  if (name === 'java.lang.Object') return 'any'
  return simple[name] ?? (name.length === 1 ? 'number' : name)
}

/** The version of Android that brought this member, or nothing where no class on the way has it. */
export function versionOf(classes: Classes, owner: string, member: string): number | undefined {
  const { parents, members } = classes.get(owner) ?? { parents: [], members: new Map() }
  if (members.has(member)) return members.get(member)
  for (const parent of parents) {
    const version = versionOf(classes, parent, member)
    // A member found without a version gives 0, which a plain truth test would take for not found.
    if (version !== undefined) return version
  }
  return undefined
}

/** The constants that the shell was compiled with. */
export function compiledConstants(): Use[] {
  // Java copies such values into the code that uses them, so usedMembers sees no read of them.
  const files = run('find', cache('phone/android'), '-name', '*.class').trim().split('\n')
  const constants: Use[] = []
  let owner = ''
  for (const line of run('javap', '-constants', ...files).split('\n')) {
    // A class heading holds for the lines below it, until the next one.
    owner = /(?:class|interface) ([\w.$]+)/.exec(line)?.[1]?.replaceAll('$', '.') ?? owner
    const [, name, value] = /static final \S+ (\w+) = (.*);/.exec(line) ?? []
    if (name) constants.push([owner, `${name}: ${value}`])
  }
  return constants
}
