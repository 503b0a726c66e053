import { t } from '@/core/locale/i18n'
import type { WriteOutcome } from './parameter'

/** What the user is told of a value that was sent. */
export function outcomeText(outcome: WriteOutcome): string {
  if (outcome.state === 'written') return t('solvane.app.index.deviceDetail.setting.setSuccess')
  if (outcome.state !== 'refused') return t('solvane.app.deviceDetail.gridcodeSetting.sendTimeOut')
  return outcome.reason || t('solvane.app.index.deviceDetail.setting.setfailure')
}
