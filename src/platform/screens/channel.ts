type Listener = (data: unknown) => void

/** One end of the line between a screen and its opener. */
export interface Channel {
  emit(name: string, data?: unknown): void
  /** Returns the function that stops listening. */
  on<T>(name: string, listener: (data: T) => void): () => void
}

/** Both ends of a line. What is said before the other end listens waits for it. */
export function createChannel(): [opener: Channel, opened: Channel] {
  const toOpened = createLine()
  const toOpener = createLine()
  return [
    { emit: toOpened.emit, on: toOpener.on },
    { emit: toOpener.emit, on: toOpened.on },
  ]
}

function createLine(): Channel {
  const listeners = new Map<string, Set<Listener>>()
  const waiting = new Map<string, unknown[]>()
  return {
    emit(name, data) {
      const heard = listeners.get(name)
      if (heard?.size) for (const listener of new Set(heard)) listener(data)
      else waiting.set(name, [...(waiting.get(name) ?? []), data])
    },
    on(name, listener) {
      const heard = listeners.get(name) ?? new Set()
      listeners.set(name, heard)
      heard.add(listener as Listener)
      for (const data of waiting.get(name) ?? []) (listener as Listener)(data)
      waiting.delete(name)
      return () => heard.delete(listener as Listener)
    },
  }
}
