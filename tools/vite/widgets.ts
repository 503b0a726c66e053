import { readFileSync } from 'node:fs'
import { resolve } from 'node:path'
import components from 'unplugin-vue-components/vite'

/** The widgets of src/components/ stand in every template by name, `<QxText>` or `<qx-text>`, without an import. */
export function widgets(root: string, writeTypes: boolean) {
  // Some widgets were registered under several names; one component serves all.
  const file = resolve(root, 'src/components/other-names.json')
  const otherNames = JSON.parse(readFileSync(file, 'utf8')) as Record<string, string>
  return components({
    globs: ['src/components/**/*.vue'],
    // Only the development server writes it: tests and builds run side by side.
    dts: writeTypes && 'src/components/components.d.ts',
    types: [],
    resolvers: [
      {
        type: 'component',
        resolve: (name: string) =>
          otherNames[name] ? resolve(root, `src/components/${otherNames[name]}.vue`) : undefined,
      },
    ],
  })
}
