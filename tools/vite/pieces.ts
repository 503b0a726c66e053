import type { Rolldown } from 'vite'

/** A request costs a weak line about as much time as this many letters of source. */
const REQUEST = 20_000

/** Opened far more often than others. */
const often =
  /\/pages\/(overview\/overview|international\/home\/.*|(international\/)?login\/(login|index))\.vue$/
const weightOf = (entry: string): number => (often.test(entry) ? 20 : 1)

/** Modules that the same pages need. */
interface Part {
  modules: string[]
  size: number
  users: Set<string>
}
interface Piece extends Part {
  needs: Set<Piece>
}

interface Module {
  code: string | null
  importedIds: string[]
  dynamicallyImportedIds: string[]
}

/** What a piece saves when it takes the part in: requests, less the code that some pages load in vain. */
function gainOf(piece: Piece, part: Part): number {
  let gain = 0
  for (const user of part.users) {
    if (piece.users.has(user)) {
      gain += weightOf(user) * REQUEST
      continue
    }
    gain -= weightOf(user) * piece.size
    for (const other of piece.needs) {
      if (!other.users.has(user)) gain -= weightOf(user) * (other.size + REQUEST)
    }
  }
  for (const user of piece.users) if (!part.users.has(user)) gain -= weightOf(user) * part.size
  return gain
}

/** The piece of each module that several pages share. */
export function planPieces(root: string, moduleOf: (id: string) => Module | null): Map<string, string> {
  const modules = new Map<string, Module | null>()
  function find(id: string): Module | null {
    if (!modules.has(id)) modules.set(id, moduleOf(id))
    return modules.get(id)!
  }
  /** With the module itself. */
  function neededBy(start: string): Set<string> {
    const ids = new Set([start])
    for (const id of ids) find(id)?.importedIds.forEach((needed) => ids.add(needed))
    return ids
  }

  const main = `${root}src/main.ts`
  const plan = new Map<string, string>()
  const first = neededBy(main)
  // What needs nothing of ours changes seldom: phones keep it through the app's updates.
  const needsOurs = (id: string) => [...neededBy(id)].some((one) => one.startsWith(`${root}src/`))
  for (const id of first) plan.set(id, needsOurs(id) ? 'app' : 'libraries')
  // It starts the app, and other pages of the build need some of the same modules.
  plan.delete(main)

  const entries = new Set<string>()
  const users = new Map<string, Set<string>>()
  const open = [...first]
  for (const id of open) {
    for (const entry of find(id)?.dynamicallyImportedIds ?? []) {
      if (first.has(entry) || entries.has(entry)) continue
      entries.add(entry)
      for (const needed of neededBy(entry)) {
        if (first.has(needed)) continue
        if (!users.has(needed)) open.push(needed)
        users.set(needed, (users.get(needed) ?? new Set()).add(entry))
      }
    }
  }

  const parts = new Map<string, Part>()
  for (const [id, those] of users) {
    if (entries.has(id) || those.size < 2) continue
    const key = [...those].sort().join()
    const part = parts.get(key) ?? { modules: [], size: 0, users: those }
    part.modules.push(id)
    part.size += find(id)?.code?.length ?? 0
    parts.set(key, part)
  }

  // A module's own needs have at least its users, so they have their piece already, and no two pieces need each other.
  const pieces: Piece[] = []
  const pieceOf = new Map<string, Piece>()
  for (const part of [...parts.values()].sort((a, b) => b.users.size - a.users.size)) {
    const needs = new Set<Piece>()
    for (const id of part.modules) {
      for (const needed of neededBy(id)) {
        const piece = pieceOf.get(needed)
        if (piece) [piece, ...piece.needs].forEach((one) => needs.add(one))
      }
    }
    let into: Piece | undefined
    let most = 0
    for (const piece of pieces) {
      if ([...needs].some((one) => one !== piece && !piece.needs.has(one))) continue
      const gain = gainOf(piece, part)
      if (gain > most) [into, most] = [piece, gain]
    }
    if (!into) pieces.push((into = { modules: [], size: 0, users: new Set(), needs }))
    into.modules.push(...part.modules)
    into.size += part.size
    for (const user of part.users) for (const one of [into, ...into.needs]) one.users.add(user)
    for (const id of part.modules) pieceOf.set(id, into)
  }
  pieces.forEach((piece, index) => piece.modules.forEach((id) => plan.set(id, `shared${index}`)))
  return plan
}

/**
 * How the build is cut into files. By itself each group of modules with the same users becomes one, and a page waits for
 * a hundred of them: on a weak line requests cost more than some code too many. The bundler's own limits of size and number
 * serve no better: with them the login took 430 to 590 kB, or 89 files.
 */
export function pieces(root: string): Rolldown.CodeSplittingOptions {
  let plan: Map<string, string> | undefined
  return {
    includeDependenciesRecursively: false,
    groups: [
      {
        debugName: 'pieces',
        name: (id, context) =>
          (plan ??= planPieces(root, (one) => context.getModuleInfo(one))).get(id) ?? null,
      },
    ],
  }
}
