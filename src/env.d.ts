/// <reference types="vite/client" />

declare module 'virtual:pages' {
  import type { Component } from 'vue'

  const pages: Record<string, (() => Promise<{ default: Component }>) | undefined>
  export default pages
}
