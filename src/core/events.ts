import { createEvents } from '@/runtime'

/** Results that pages give each other, by name. */
export interface PageEvents {
  [name: string]: unknown[]
}

export const pageEvents = createEvents<PageEvents>()
