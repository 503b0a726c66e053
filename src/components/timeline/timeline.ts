import type { Attachment } from '@/core/records/work-order'

export interface TimelineStep {
  title: string
  time?: string
  /** A glyph; a dot without. */
  icon?: string
  /** The person who took the step. */
  person?: { name?: string; picture?: string }
  /** Empty ones are left out. */
  texts?: readonly (string | null | undefined)[]
  files?: readonly Partial<Attachment>[] | null
}
