import type { World } from './world'

/** Something that routes remember in each world; a world that begins anew has forgotten it. */
export function memory<T>(create: (world: World) => T): (world: World) => T {
  const kept = new WeakMap<World, T>()
  return (world) => {
    const found = kept.get(world) ?? create(world)
    kept.set(world, found)
    return found
  }
}
