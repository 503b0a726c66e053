/// <reference types="vite/client" />

declare module 'virtual:pages' {
  import type { Component } from 'vue'

  export const loadPage: (path: string) => Promise<{ default: Component }>
  /** Brings what the pages behind the home need to be found. */
  export const otherPages: () => Promise<unknown>
}
