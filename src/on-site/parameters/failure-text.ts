import { t } from '@/core/locale/i18n'
import { DeviceBusy, DeviceRefusal, LinkCancelled, OldModule, UnknownDevice } from '@/on-site/errors'

/** What the user is told of a failure on the link; "" when he stopped it himself. */
export function failureText(error: unknown): string {
  if (error instanceof LinkCancelled) return ''
  if (error instanceof DeviceBusy) return t('solvane.app.localDebug.information.checkTips11')
  if (error instanceof UnknownDevice) return t('solvane.app.serve.deviceData.noDataToOperate')
  if (error instanceof OldModule) return t('solvane.app.localDebug.firmwareUpgrade.upgradeDetailTips1')
  if (error instanceof DeviceRefusal) return t('solvane.app.localDebug.information.noReply')
  return t('solvane.app.deviceDetail.gridcodeSetting.sendTimeOut')
}
