import { t } from '@/core/locale/i18n'
import type { ClientResponse } from './client'
import { Refused, ResponseCode, type ApiEnvelope } from './envelope'

type Answer = Partial<ApiEnvelope> | ClientResponse

/** The cloud's refusal that ended some work, or what is known of a lost answer; nothing for any other failure. */
export function answerIn(error: unknown): Answer | undefined {
  if (error instanceof Refused) return error.reply
  const isLost = typeof error === 'object' && error !== null && 'config' in error && 'message' in error
  return isLost ? (error as ClientResponse) : undefined
}

/** Refusals and failures that the user knows of, or that somebody tells him. */
const taken = new WeakSet<object>()

/**
 * Every refusal and failure is told once. Who deals with one takes it over, and tells it where that is wanted; true says that
 * nobody has done so before. The HTTP client tells what no one has taken, but no refusal with a code that only its endpoint has.
 */
export function takeOver(answer: Answer): boolean {
  const isFree = !taken.has(answer)
  taken.add(answer)
  return isFree
}

/** What asks by itself, not for a tap. */
export interface Asker {
  /** The user has heard that no answer comes, or needn't. */
  isTold: boolean
}
let present: Asker | undefined
/** Who is behind the request that is being sent just now; nobody where the user waits for it. */
export const whoAsks = (): Asker | undefined => present

/** Makes `asker` known to the requests that `ask` sends before it waits for anything. */
export function askAs<T>(asker: Asker | undefined, ask: () => T): T {
  const before = present
  present = asker
  try {
    return ask()
  } finally {
    present = before
  }
}

const layout = (key: string) => t(`solvane.app.common.layout.${key}`)

/** What the user is told of it. */
export function reasonOf(answer: Answer): string {
  if ('config' in answer)
    return answer.notSent ? t('solvane.app.userDetails.addequipment.checkTips4') : layout('networkError')
  if (answer.code === ResponseCode.OVER_REQUEST_LIMIT) return layout('overRequestLimit')
  return answer.message || layout('serverError')
}
