import { getCurrentInstance, onBeforeUnmount } from 'vue'

type Handler<A extends unknown[]> = (...args: A) => void

/** Events between pages, for results of picker pages. They arrive at once, before the opener shows again. */
export function createEvents<Map extends { [name: string]: unknown[] }>() {
  const handlers = new globalThis.Map<keyof Map, Set<Handler<never[]>>>()

  function off<K extends keyof Map>(name: K, handler: Handler<Map[K]>): void {
    handlers.get(name)?.delete(handler as unknown as Handler<never[]>)
  }

  /** Listens until the returned function is called or the component that listens is gone. */
  function on<K extends keyof Map>(name: K, handler: Handler<Map[K]>): () => void {
    const all = handlers.get(name) ?? new Set()
    handlers.set(name, all.add(handler as unknown as Handler<never[]>))
    const stop = () => off(name, handler)
    if (getCurrentInstance()) onBeforeUnmount(stop)
    return stop
  }

  function once<K extends keyof Map>(name: K, handler: Handler<Map[K]>): () => void {
    const stop = on(name, (...args) => {
      stop()
      handler(...args)
    })
    return stop
  }

  function emit<K extends keyof Map>(name: K, ...args: Map[K]): void {
    for (const handler of [...(handlers.get(name) ?? [])]) (handler as unknown as Handler<Map[K]>)(...args)
  }

  return { on, once, off, emit }
}
