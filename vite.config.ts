import { fileURLToPath } from 'node:url'
import vue from '@vitejs/plugin-vue'
import { defineConfig } from 'vitest/config'

const here = (path: string) => fileURLToPath(new URL(path, import.meta.url))

export default defineConfig({
  plugins: [vue()],
  resolve: { alias: { '@': here('./src'), '@sim': here('./sim') } },
  test: { include: ['{src,sim,tools}/**/*.test.ts'], environment: 'node', restoreMocks: true },
})
