/// <reference types="vite/client" />

declare module 'virtual:pages' {
  import type { Component } from 'vue'

  /** Gives nothing for a path without a page. */
  export const loadPage: (path: string) => Promise<{ default: Component } | undefined>
  /** Brings what the pages behind the home need to be found. */
  export const otherPages: () => Promise<unknown>
}
