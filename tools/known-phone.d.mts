import type { Page } from '@playwright/test'

export interface KnownPhone {
  /** "demo" by default, "nobody", or the user name of who is signed in. */
  as?: string
  site?: 'china' | 'intl'
  lang?: string
  /** More of the signed-in user's record. */
  user?: object
  /** More of the stored sign-in. */
  session?: object
  /** More of what the phone has stored. Texts are stored as they are. */
  stored?: Record<string, unknown>
}

export function knowPhone(page: Page, known?: KnownPhone): Promise<void>
