import type { Capability } from './capability'

export type WebViewUse = 'geolocation' | 'microphone'

export interface WebViewOptions {
  /** A page under "/static/" or a web address; nothing else opens. */
  url: string
  title?: string
  /** What the page may use of the phone. It has the app's own permission then, and nobody is asked. */
  uses?: readonly WebViewUse[]
  /** What the page posts. Messages of other pages are dropped. */
  onMessage?: (message: unknown) => void
  onLoad?: () => void
}

export interface WebView {
  /** Reaches the page once it has loaded. */
  post(message: unknown): void
  load(url: string): void
  close(): void
}

/** A web page inside a page of the app, with messages both ways. */
export interface WebViews extends Capability {
  open(element: HTMLElement, options: WebViewOptions): WebView
}
