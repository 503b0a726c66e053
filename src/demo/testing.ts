/*
 * Helpers for tests: they make a moment, unwrap an answer and find where a curve ends.
 */
import type { DemoMoment } from '@/core/http/endpoint'
import { isSuccess, type ApiEnvelope } from '@/core/http/envelope'

export const at = (time: string, lang = 'en_US'): DemoMoment => ({ lang, now: new Date(time) })

/** An answer that the demo world holds. */
export function held<T extends object>(answer: T): T extends ApiEnvelope<infer Result> ? Result : T {
  if ('code' in answer && !isSuccess(answer)) throw new Error('no answer')
  return ('code' in answer && 'result' in answer ? answer.result : answer) as never
}

/**
 * A 0 counts as a value. Missing, empty or all-null lists give -1.
 */
export const last = (values?: readonly unknown[] | null): number =>
  values?.findLastIndex((value) => value !== null) ?? -1
