import { expect, it } from 'vitest'
import { planPieces } from './pieces'

/** Modules by name: what they import, and what they load later. */
type Graph = Record<string, { needs?: string[]; later?: string[]; size?: number }>

/** Those that begin with a slash are not ours. */
const path = (name: string) => (name.startsWith('/') ? name : `/src/${name}`)

const plan = (graph: Graph) =>
  planPieces('/', (id) => {
    const { needs = [], later = [], size = 1000 } = graph[id.replace('/src/', '')] ?? {}
    return { code: ' '.repeat(size), importedIds: needs.map(path), dynamicallyImportedIds: later.map(path) }
  })
const pieceIn = (pieces: Map<string, string>) => (name: string) => pieces.get(path(name))

it('small things that pages share come together, and no topic brings the code of another', () => {
  const alarms = ['alarm1', 'alarm2', 'alarm3']
  const orders = ['order1', 'order2', 'order3']
  const graph: Graph = {
    'main.ts': { needs: ['start'], later: [...alarms, ...orders] },
    alarmStates: { size: 80_000 },
    prices: { size: 80_000 },
    alone: {},
  }
  for (const page of alarms) graph[page] = { needs: ['start', 'button', 'icon', 'alarmStates'] }
  for (const page of orders) graph[page] = { needs: ['button', 'prices'] }
  graph.order1!.needs!.push('icon', 'alone')

  const pieceOf = pieceIn(plan(graph))
  expect(pieceOf('start')).toBe('app')
  expect(pieceOf('icon')).toBe(pieceOf('button'))
  expect(new Set(['button', 'alarmStates', 'prices'].map(pieceOf)).size).toBe(3)
  // The page that needs it alone keeps it, and the start stays apart from what it shares.
  expect([pieceOf('alone'), pieceOf('main.ts')]).toEqual([undefined, undefined])
})

it('the libraries need nothing of ours, or they would run before it', () => {
  const graph: Graph = {
    'main.ts': { needs: ['start'] },
    start: { needs: ['/vue', '/helper'] },
    '/vue': { needs: ['/helper'] },
  }
  const pieceOf = pieceIn(plan(graph))
  expect(['start', '/vue', '/helper'].map(pieceOf)).toEqual(['app', 'libraries', 'libraries'])
})
