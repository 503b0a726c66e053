import { DeviceType } from '@/core/enums'
import { t } from '@/core/locale/i18n'
import { router } from '@/core/navigation/router'
import { ofSite } from '@/core/navigation/twins'
import type { CurrentDevice } from '@/on-site/devices'
import { tablesOf } from '@/on-site/tables/wifi-store'
import { showToast } from '@/runtime'
import { writableGroups } from './rows'

/** Number of the anti-reflux group in the tables of a type. */
const groupNumbers: Partial<Record<string, string>> = {
  [DeviceType.INVERTER]: '109',
  [DeviceType.DTU]: '101',
}

/** Some inverters have no such registers. */
export function antiRefluxGroup(device: CurrentDevice) {
  const { type, table } = tablesOf(device)
  return writableGroups(table).find(({ groupNum }) => groupNum === groupNumbers[type])
}

export function useLocalAntiReflux() {
  /** `devicesByType` are the devices behind the same module. */
  async function goToLocalDebugAntiRefluxPage(
    device: CurrentDevice,
    devicesByType: Record<string, unknown>,
  ): Promise<void> {
    const group = antiRefluxGroup(device)
    if (!group) return showToast(t('solvane.app.serve.deviceData.noDataToOperate'))
    const hasDtuDevice =
      String(device.productTypeCode) === DeviceType.INVERTER && DeviceType.DTU in devicesByType
    await router.pushFromTop(ofSite('ParamSettingDetailsLocalDebug'), {
      paramGroupOption: group,
      devParamListParam: device,
      hasDtuDevice: hasDtuDevice ? 'true' : '',
    })
  }

  return { goToLocalDebugAntiRefluxPage }
}
