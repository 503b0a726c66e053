import type { Plugin } from 'vite'

/**
 * An `import()` of the build survives a network that drops for a moment: it is made twice, and in older browsers its files are
 * fetched first. Wraps the function of Vite's that all of them go through.
 */
export function lastingImports(root: string): Plugin {
  return {
    name: 'lasting-imports',
    apply: 'build',
    config: () => ({
      build: {
        modulePreload: {
          // Left to itself, Vite names no file that needs no other.
          resolveDependencies: (file, needed, { hostType }) =>
            hostType === 'js' ? [...new Set([file, ...needed])] : needed,
        },
      },
    }),
    transform: {
      filter: { id: /vite\/preload-helper/ },
      handler: (code) => `import { retry } from 'es-toolkit'
import { fetchFiles } from '${root}tools/vite/fetch-files.ts'
${code.replace('export const __vitePreload', 'const preload')}
export const __vitePreload = (load, files, from) =>
  retry(() => fetchFiles(files, from).then(() => preload(load, files, from)), { retries: 1, delay: 1000 })
`,
    },
  }
}
