/*
 * Answers the import of one data module with a constant, worked out by running the app's own
 * `sumMonths` in Node during the build. The months are therefore those of the build's day.
 */
import { runnerImport, type Plugin } from 'vite'
import type { sumMonths } from '../../src/demo/sum-months.ts'

/** Fills `src/demo/data/finished-months.ts` when the app is built. */
export function demoMonths(root: string): Plugin {
  const table = `${root}src/demo/data/finished-months.ts`
  return {
    name: 'demo-months',
    apply: 'build',
    async load(id) {
      if (id !== table) return undefined
      const { module } = await runnerImport<{ sumMonths: typeof sumMonths }>(
        `${root}src/demo/sum-months.ts`,
        { root, configFile: false, logLevel: 'warn', resolve: { alias: { '@': `${root}src` } } },
      )
      return `export const finishedMonths = ${JSON.stringify(module.sumMonths(new Date()))}`
    },
  }
}
