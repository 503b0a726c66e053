/*
 * Loads point tables from the app's source folder and keeps them by type and version for the life
 * of the module.
 */
import { readFile } from 'node:fs/promises'
import type { PointTable } from '@/on-site/tables/types'
import { tableReader } from '@/on-site/tables/load'

/** JSON that comes with the app, such as "static/grid-code-cache/gridCodeCache.json". */
export const shippedJson = async (path: string): Promise<unknown> =>
  JSON.parse(await readFile(new URL(`../../src/${path}`, import.meta.url), 'utf8'))

const readTable = tableReader(shippedJson)
const tables = new Map<string, Promise<PointTable | undefined>>()

export function tableOf(type: string, version: string): Promise<PointTable | undefined> {
  const key = `${type} ${version}`
  // The promise is stored at once, so calls that overlap share one read, and a result of undefined
  // is remembered too.
  const table = tables.get(key) ?? readTable('debug-group-config', type, version)
  tables.set(key, table)
  return table
}
