/*
 * Configures a build that also writes its module graph to a JSON file. For each module the graph
 * holds the size, the chunk and the static and dynamic imports, keyed by the path below the
 * project root. The graph is gathered in generateBundle, once modules have been assigned to
 * chunks, so the development server writes none.
 */
import { createRequire } from 'node:module'
/**
 * An ES module has no `require` of its own; the graph plugin uses this one to load `fs` inside its
 * hook.
 */
const require = createRequire(import.meta.url)
import { fileURLToPath } from 'node:url'
import vue from '@vitejs/plugin-vue'
import { loadEnv } from 'vite'
import { defineConfig } from 'vitest/config'
import { demoMonths } from './tools/vite/demo-months.ts'
import { icons } from './tools/vite/icons.ts'
import { pages } from './tools/vite/pages.ts'
import { pieces } from "./tools/vite/pieces.ts"
import { rpx } from './tools/vite/rpx.ts'
import { simulatedWorld } from './tools/vite/simulated-world.ts'
import { staticFiles } from './tools/vite/static-files.ts'
import { widgets } from './tools/vite/widgets.ts'

/**
 * The graph relies on the trailing slash: with `/p/` as root, `/p/src/a.ts` is cut to `src/a.ts`.
 */
const root = fileURLToPath(new URL('.', import.meta.url))

const needed = ['VITE_CHINA_SERVER_URL', 'VITE_INTERNATIONAL_SERVER_URL', 'VITE_GEOLOCATION_URL']

export default defineConfig(({ command, mode }) => {
  const env = loadEnv(mode, root)
  const missing = needed.filter((name) => !env[name])
  if (command === 'build' && missing.length) {
    throw new Error(
      `Settings are missing: ${missing.join(', ')}. Copy .env.example to .env and fill them in.`,
    )
  }
  return {
    base: './',
    plugins: [
      vue(),
      { name: 'dump-graph', generateBundle(_o: any, bundle: any) {
        const out: any = {}
        // Assets are passed over, as they have no `modules`. A module found in two chunks keeps
        // the entry of the later one.
        for (const c of Object.values(bundle) as any[]) if (c.type === 'chunk') for (const [id, m] of Object.entries(c.modules) as any[]) {
          const i = this.getModuleInfo(id)
          // `renderedLength` counts the code left after tree shaking. Where the module info is
          // null, both import lists are undefined and JSON.stringify leaves them out.
          out[id.replace(root, '')] = { size: m.renderedLength, chunk: c.fileName, imports: i?.importedIds.map((x: string) => x.replace(root, '')), dynamic: i?.dynamicallyImportedIds.map((x: string) => x.replace(root, '')) }
        }
        // writeFileSync makes no folders, so /tmp/farm/speed has to exist or the build fails here.
        // An earlier graph is overwritten.
        require('fs').writeFileSync('/tmp/farm/speed/graph.json', JSON.stringify(out))
      } } as any,
      widgets(root, mode === 'development'),
      icons(),
      demoMonths(root),
      pages(root),
      staticFiles(root, env),
      simulatedWorld(root, command === 'serve' || mode === 'sim'),
    ],
    resolve: { alias: { '@': `${root}src`, '@sim': `${root}sim` } },
    define: {
      // Texts are plain: no compiler, no older interface and no inspector of theirs.
      __VUE_I18N_FULL_INSTALL__: false,
      __VUE_I18N_LEGACY_API__: false,
      __INTLIFY_PROD_DEVTOOLS__: false,
      __INTLIFY_DROP_MESSAGE_COMPILER__: true,
    },
    css: { postcss: { plugins: [rpx()] } },
    // Pages hang on a virtual module: a package that is found with the first visit reloads the app.
    optimizeDeps: { entries: ['index.html', 'src/**/*.{ts,vue}', '!src/**/*.{test,bench,d}.ts'] },
    build: {
      outDir: mode === 'sim' ? 'dist-sim' : 'dist',
      manifest: true,
      target: ['chrome99', 'safari15.4'],
      rolldownOptions: { output: { codeSplitting: pieces(root) }, input: mode === 'sim' ? ['index.html', 'gallery.html'] : ['index.html'] },
      chunkSizeWarningLimit: 1000,
    },
    test: {
      include: ['{src,sim,tools}/**/*.test.ts'],
      environment: 'node',
      restoreMocks: true,
      server: { deps: { inline: ['vant'] } },
    },
  }
})
