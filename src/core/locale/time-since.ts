import { useLocaleStore } from './locale-store'

const steps: [Intl.RelativeTimeFormatUnit, seconds: number][] = [
  ['day', 86400],
  ['hour', 3600],
  ['minute', 60],
  ['second', 1],
]

/** "5 minutes ago", as the language says it; "--" for no moment. */
export function timeSince(moment: number | null | undefined, now = Date.now()): string {
  if (!moment) return '--'
  // A phone whose clock is behind would see reports from the future.
  const seconds = Math.max(0, Math.round((now - moment) / 1000))
  const [unit, size] = steps.find(([, least]) => seconds >= least) ?? steps.at(-1)!
  const lang = useLocaleStore().lang.replace('_', '-') || undefined
  return new Intl.RelativeTimeFormat(lang, { numeric: 'auto' }).format(-Math.floor(seconds / size), unit)
}
