import { usePage } from '@/core/navigation/page'
import { useOwnLink } from '../own-link'
import type { OnSiteDevice } from '../use-devices'

/** The device that a page which sets something was opened for. */
export function useDeviceToSet(): OnSiteDevice {
  useOwnLink()
  const { sn, productTypeCode, productProtocol, hasDtuDevice } = usePage<'ParamSettingLocalDebug'>().params
  return {
    sn: String(sn ?? ''),
    productTypeCode: String(productTypeCode ?? ''),
    productProtocol: String(productProtocol ?? ''),
    hasDtuDevice: hasDtuDevice === 'true' ? 'true' : '',
  }
}
