/*
 * Derives the settings of the development server, the build and the tests from the command and the
 * mode. The environment is loaded first, because a build stops when a needed value is absent and
 * staticFiles writes the values into pages. The mode decides the rest: `development` lets
 * `widgets` write its type file, while `sim` adds gallery.html as a second page and passes true to
 * `simulatedWorld`, as the `serve` command does in any mode.
 */
import { fileURLToPath } from 'node:url'
import vue from '@vitejs/plugin-vue'
import { loadEnv } from 'vite'
import { defineConfig } from 'vitest/config'
import { demoMonths } from './tools/vite/demo-months.ts'
import { homeFiles } from './tools/vite/home-files.ts'
import { icons } from './tools/vite/icons.ts'
import { lastingImports } from './tools/vite/lasting-imports.ts'
import { pages } from './tools/vite/pages.ts'
import { pieces } from './tools/vite/pieces.ts'
import { rpx } from './tools/vite/rpx.ts'
import { simulatedWorld } from './tools/vite/simulated-world.ts'
import { staticFiles } from './tools/vite/static-files.ts'
import { widgets } from './tools/vite/widgets.ts'

/**
 * Ends with a slash, as the URL of a folder does, so `${root}src` needs none of its own.
 */
const root = fileURLToPath(new URL('.', import.meta.url))

const needed = ['VITE_CHINA_SERVER_URL', 'VITE_INTERNATIONAL_SERVER_URL', 'VITE_GEOLOCATION_URL']

export default defineConfig(({ command, mode }) => {
  // Without a prefix argument loadEnv returns just the names that begin with VITE_, the same ones
  // a page can ask for as %VITE_...%.
  const env = loadEnv(mode, root)
  const missing = needed.filter((name) => !env[name])
  // Only a build stops here; the development server and the tests start without these values.
  if (command === 'build' && missing.length) {
    throw new Error(
      `Settings are missing: ${missing.join(', ')}. Copy .env.example to .env and fill them in.`,
    )
  }
  return {
    base: './',
    plugins: [
      vue(),
      widgets(root, mode === 'development'),
      icons(),
      demoMonths(root),
      pages(root),
      staticFiles(root, env),
      homeFiles(root),
      lastingImports(root),
      simulatedWorld(root, command === 'serve' || mode === 'sim'),
    ],
    resolve: { alias: { '@': `${root}src`, '@sim': `${root}sim` } },
    define: {
      // Texts are plain: no compiler, no older interface and no inspector of theirs.
      __VUE_I18N_FULL_INSTALL__: false,
      __VUE_I18N_LEGACY_API__: false,
      __INTLIFY_PROD_DEVTOOLS__: false,
      __INTLIFY_DROP_MESSAGE_COMPILER__: true,
      // Components are written with `<script setup>`, the library's with setup().
      __VUE_OPTIONS_API__: false,
    },
    css: { postcss: { plugins: [rpx()] } },
    // Pages hang on a virtual module: a package that is found with the first visit reloads the app.
    optimizeDeps: {
      entries: ['index.html', 'sim/start.ts', 'src/**/*.{ts,vue}', '!src/**/*.{test,bench,d}.ts'],
    },
    build: {
      outDir: 'dist',
      manifest: true,
      target: ['chrome99', 'safari15.4'],
      rolldownOptions: {
        input: mode === 'sim' ? ['index.html', 'gallery.html'] : ['index.html'],
        output: { codeSplitting: pieces(root) },
      },
      chunkSizeWarningLimit: 1000,
    },
    test: {
      include: ['{src,sim,tools}/**/*.test.ts'],
      environment: 'node',
      restoreMocks: true,
      testTimeout: 60_000,
      server: { deps: { inline: ['vant'] } },
    },
  }
})
