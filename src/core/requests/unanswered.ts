import { t } from '@/core/locale/i18n'
import { useUsersStore } from '@/core/session/users-store'
import { phone } from '@/phone'
import { showModal } from '@/runtime'

export interface Note {
  /** From `keyOf`. */
  key: string
  /** What helps to find it, or to lead to it. */
  trace: unknown
  /** What its user is told of it at the next start; nothing once he knows. */
  title?: string
}

const STORED = 'unanswered'
/** In memory, too: the phone may have no room. */
let notes: Note[] | undefined
const read = () => (notes ??= phone.storage.get<Note[]>(STORED) ?? [])
function write(next: Note[]): void {
  notes = next
  phone.storage.set(STORED, next)
}

const keyOf = (...parts: unknown[]) =>
  JSON.stringify([String(useUsersStore().userInformation.id ?? ''), ...parts])
/** Whether it is this user's, and of what else is given. */
const isOwn = ({ key }: Note, ...parts: unknown[]) => key.startsWith(`${keyOf(...parts).slice(0, -1)},`)

/**
 * What was sent to make something, until its user knows what became of it. It outlives a closed app: the same is then looked for
 * before it is sent again.
 */
export const unanswered = {
  /** Names a wish of the user who is signed in now. */
  keyOf: (kind: string, wish: unknown): string => keyOf(kind, wish),
  find: (key: string): Note | undefined => read().find((note) => note.key === key),
  all: (kind: string): Note[] => read().filter((note) => isOwn(note, kind)),
  keep: (note: Note): void => write([...read().filter(({ key }) => key !== note.key), note]),
  forget: (key: string): void => write(read().filter((note) => note.key !== key)),
  /** Nothing of a user stays when he signs out. */
  forgetAll: (): void => write([]),
}

/** Keys from before this start. */
let earlier: string[] | undefined

/** Called at the start and when somebody has signed in: he looks before he sends again. */
export function tellUnanswered(): void {
  if (!earlier) {
    // What was told at the last start has done its work.
    write(read().filter(({ title }) => title))
    earlier = read().map(({ key }) => key)
  }
  if (!useUsersStore().token) return
  const untold = read().filter((note) => earlier!.includes(note.key) && note.title && isOwn(note))
  if (!untold.length) return
  write(read().map((note) => (untold.some(({ key }) => key === note.key) ? { ...note, title: '' } : note)))
  const titles = new Set(untold.map(({ title }) => title))
  const content = [t('solvane.app.common.layout.unanswered'), ...titles].join('\n')
  void showModal({ content, showCancel: false, everywhere: true })
}
