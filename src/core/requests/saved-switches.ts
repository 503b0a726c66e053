import { pickBy } from 'es-toolkit'
import { computed, inject, ref, shallowRef } from 'vue'
import { Refused, type ApiEnvelope } from '@/core/http/envelope'
import { t } from '@/core/locale/i18n'
import { tellOf } from '@/core/navigation/page-subject'
import { thisUser } from '@/core/session/users-store'
import { onLoad, pageKey } from '@/runtime'
import { inTurn } from './in-turn'
import { letClientTell } from './who-tells'
import { outcomeOf } from './outcome'

export interface SavedSwitchesOptions<Name extends string> {
  /** What is saved; nothing when it can't be read. */
  read: () => Promise<Record<Name, boolean> | undefined>
  /** Saves all of them, of which one has changed. */
  write: (values: Record<Name, boolean>, changed: Name) => Promise<ApiEnvelope<unknown>>
}

/** Switches that the cloud keeps. They follow a tap at once, and never stay at what it has not taken. */
export function useSavedSwitches<Name extends string>({ read, write }: SavedSwitchesOptions<Name>) {
  const values = shallowRef<Partial<Record<Name, boolean>>>({})
  /** A change before the first answer would overwrite what nobody has seen. */
  const saved = shallowRef<Record<Name, boolean>>()
  const failed = ref(false)
  const problem = shallowRef<Refused>()
  let writing = false
  const page = inject(pageKey, undefined)
  /** All switches of a page are one. */
  const record = inTurn(page?.name)
  const say = (text: string) => tellOf(page, text)
  /** A user who has left the page can't see the switch. */
  function sayLeft(key: string): void {
    if (page?.visible.value === false) say(t(`solvane.app.common.layout.${key}`))
  }

  /** Taps since the switches stood at `before` still count. */
  async function readSince(before: typeof values.value): Promise<void> {
    failed.value = false
    saved.value = await record.read(read).catch((error: unknown) => {
      problem.value = error instanceof Refused ? error : undefined
      return letClientTell(error)
    })
    if (saved.value)
      values.value = { ...saved.value, ...pickBy(values.value, (on, name) => on !== before[name]) }
    else failed.value = true
  }
  const load = () => readSince(values.value)
  onLoad(load)

  const nextChange = () => {
    const before = saved.value
    return before && (Object.keys(before) as Name[]).find((name) => before[name] !== values.value[name])
  }

  /** One after another, the newest wish each time: two at once could arrive in the wrong order. */
  async function change(name: Name, on: boolean): Promise<void> {
    if (!saved.value) return
    values.value = { ...values.value, [name]: on }
    if (writing) return
    writing = true
    const isSameUser = thisUser()
    for (let changed = nextChange(); changed; changed = nextChange()) {
      const next: Record<Name, boolean> = { ...saved.value, [changed]: !saved.value[changed] }
      const wanted = changed
      const outcome = await record.change(async () => isSameUser() && outcomeOf(write(next, wanted)))
      // What still waits is none of the next user's, and can't be saved without one.
      if (!outcome) break
      if (outcome.state === 'done') {
        saved.value = next
        sayLeft('saveSuccess')
      } else if (outcome.state === 'unknown') {
        // Without an answer only another look tells what holds now.
        await readSince(next)
        if (saved.value?.[changed] === next[changed]) sayLeft('saveSuccess')
        else say(t('solvane.app.common.layout.networkError'))
      } else {
        values.value = { ...values.value, [changed]: saved.value[changed] }
        say(outcome.message)
      }
    }
    writing = false
  }

  return { values, known: computed(() => saved.value !== undefined), failed, problem, load, change }
}
