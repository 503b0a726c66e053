import { t } from '@/core/locale/i18n'
import type { SentOutcome } from './types'

/** What the user is told of a standard that was sent. */
export function sendText(outcome: SentOutcome): string {
  if (outcome.state === 'unconfirmed') return t('solvane.app.deviceDetail.gridcodeSetting.sendTimeOut')
  const own = outcome.state === 'written' ? 'sendSuccess' : 'sendFailed'
  return outcome.text || t(`solvane.app.common.layout.${own}`)
}
