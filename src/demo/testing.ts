import type { DemoMoment } from '@/core/http/endpoint'

export const at = (time: string, lang = 'en_US'): DemoMoment => ({ lang, now: new Date(time) })

/** An answer that the demo world holds. */
export function held<T extends object>(answer: T): Exclude<T, { code: number }> {
  if ('code' in answer) throw new Error('no answer')
  return answer as Exclude<T, { code: number }>
}

export const last = (values?: readonly unknown[] | null): number =>
  values?.findLastIndex((value) => value !== null) ?? -1
