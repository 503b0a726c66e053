import { DeviceType } from '@/core/enums'
import { t } from '@/core/locale/i18n'
import { router } from '@/core/navigation/router'
import { ofSite } from '@/core/navigation/twins'
import { useWifiStore } from '@/on-site/tables/wifi-store'
import { showToast } from '@/runtime'
import { writableGroups } from './rows'

/** Number of the anti-reflux group in the tables of a type. */
const groupNumbers: Partial<Record<string, string>> = {
  [DeviceType.INVERTER]: '109',
  [DeviceType.DTU]: '101',
}

export function useLocalAntiReflux() {
  /** `devicesByType` are the devices behind the same module. */
  async function goToLocalDebugAntiRefluxPage(
    device: { sn: string; productTypeCode: number | string; productProtocol: string },
    devicesByType: Record<string, unknown>,
  ): Promise<void> {
    const type = String(device.productTypeCode)
    const table = useWifiStore().groupJsonData[type]?.[device.productProtocol]
    const group = writableGroups(table).find(({ groupNum }) => groupNum === groupNumbers[type])
    if (!group) return showToast(t('solvane.app.serve.deviceData.noDataToOperate'))
    const hasDtuDevice = type === DeviceType.INVERTER && DeviceType.DTU in devicesByType
    await router.push(ofSite('ParamSettingDetailsLocalDebug'), {
      paramGroupOption: group,
      devParamListParam: device,
      hasDtuDevice: hasDtuDevice ? 'true' : '',
    })
  }

  return { goToLocalDebugAntiRefluxPage }
}
