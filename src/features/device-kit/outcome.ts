import { t } from '@/core/locale/i18n'
import type { WriteState } from '@/on-site/parameters/write-and-read-back'

/** What became of something that was sent to a device, through the cloud or on site. */
export interface DeviceOutcome {
  state: WriteState
  /** Said in place of the general text. */
  reason?: string
}

const setting = {
  written: 'solvane.app.index.deviceDetail.setting.setSuccess',
  refused: 'solvane.app.index.deviceDetail.setting.setfailure',
}

/** What the user is told of it; `texts` are the general ones, for a value that was set unless given. */
export function outcomeText({ state, reason }: DeviceOutcome, texts = setting): string {
  if (state === 'unconfirmed') return t('solvane.app.index.deviceDetail.setting.unconfirmed')
  return reason || t(texts[state])
}
