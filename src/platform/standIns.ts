// What the app relies on and Chromium 89 lacks, at least in part. `main.ts` loads it only there. The
// newer functions of the language that `lib` in `tsconfig.json` allows are those that stand here.

/** Adds the functions that are missing. Loops over the names in a list don't come upon them. */
function add(owner: object, functions: Record<string, (...given: never[]) => unknown>) {
  for (const [name, value] of Object.entries(functions)) {
    if (name in owner) continue
    Object.defineProperty(owner, name, { value, writable: true, configurable: true })
  }
}

type Test = (value: unknown, index: number, list: unknown[]) => unknown

function at(this: ArrayLike<unknown>, index: number) {
  return this[index < 0 ? this.length + index : index]
}

const forLists = {
  at,
  findLast(this: unknown[], test: Test) {
    return this[this.findLastIndex(test)]
  },
  findLastIndex(this: unknown[], test: Test) {
    let index = this.length - 1
    while (index >= 0 && !test(this[index], index, this)) index--
    return index
  },
  toReversed(this: unknown[]) {
    const list = this.slice()
    list.reverse()
    return list
  },
  toSorted(this: unknown[], order?: (one: unknown, other: unknown) => number) {
    const list = this.slice()
    list.sort(order)
    return list
  },
  with(this: unknown[], index: number, value: unknown) {
    const list = this.slice()
    list[index] = value
    return list
  },
}

add(String.prototype, { at })
// All lists of bytes and numbers have this in common.
add(Object.getPrototypeOf(Uint8Array.prototype) as object, forLists)
add(Array.prototype, {
  ...forLists,
  toSpliced(this: unknown[], ...change: [number, number, ...unknown[]]) {
    const list = this.slice()
    list.splice(...change)
    return list
  },
})

add(Object, {
  hasOwn: (owner: object, name: PropertyKey) => Object.prototype.hasOwnProperty.call(owner, name),
})

add(AbortSignal, {
  timeout(milliseconds: number) {
    const controller = new AbortController()
    setTimeout(() => controller.abort(), milliseconds)
    return controller.signal
  },
})

add(CanvasRenderingContext2D.prototype, {
  roundRect(
    this: CanvasRenderingContext2D,
    ...[x, y, width, height, radius]: [number, number, number, number, number]
  ) {
    const [right, bottom] = [x + width, y + height]
    this.moveTo(x + radius, y)
    this.arcTo(right, y, right, bottom, radius)
    this.arcTo(right, bottom, x, bottom, radius)
    this.arcTo(x, bottom, x, y, radius)
    this.arcTo(x, y, right, y, radius)
    this.closePath()
  },
})

// The build's loader adds a link for each style sheet, but can't ask the import map for its file.
const map = document.querySelector('script[type=importmap]')?.textContent ?? '{"imports":{}}'
const { imports } = JSON.parse(map) as { imports: Record<string, string> }
const href = Object.getOwnPropertyDescriptor(HTMLLinkElement.prototype, 'href')
Object.defineProperty(HTMLLinkElement.prototype, 'href', {
  ...href,
  set(this: HTMLLinkElement, address: string) {
    href?.set?.call(this, imports[new URL(address, location.href).pathname] ?? address)
  },
})

if (!('inert' in HTMLElement.prototype)) {
  const style = document.createElement('style')
  style.textContent = '[inert], [inert] * { pointer-events: none !important }'
  document.head.append(style)
  Object.defineProperty(HTMLElement.prototype, 'inert', {
    get(this: HTMLElement) {
      return this.hasAttribute('inert')
    },
    set(this: HTMLElement, isInert: boolean) {
      this.toggleAttribute('inert', isInert)
      if (isInert) leaveInert(document.activeElement)
    },
  })
  addEventListener('focusin', ({ target }) => leaveInert(target))
}

function leaveInert(focused: EventTarget | null) {
  if (focused instanceof HTMLElement && focused.closest('[inert]')) focused.blur()
}

// The build writes the unit "dvh" as this variable.
if (!CSS.supports('height', '1dvh')) {
  const measure = () =>
    document.documentElement.style.setProperty('--dvh', `${innerHeight / 100}px`)
  measure()
  addEventListener('resize', measure)
}
