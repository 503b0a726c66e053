import { usePage } from '@/core/navigation/page'
import { viewNumbers, type ViewName } from './routes'
import type { SiteDevice } from './use-devices'

/** The device that this page was opened for, and the view of it. */
export function useDeviceOfPage() {
  const { params } = usePage<'Intl_LocalDebug_DeviceDetails'>()
  const device: SiteDevice = {
    sn: String(params.sn ?? ''),
    productTypeCode: String(params.productTypeCode ?? ''),
    productProtocol: String(params.deviceProtocolVer ?? ''),
    hasDtuDevice: params.hasDtuDevice === 'true' ? 'true' : '',
    known: params.known as SiteDevice['known'],
  }
  const views = Object.keys(viewNumbers) as ViewName[]
  const view = views.find((name) => viewNumbers[name] === Number(params.current)) ?? 'survey'
  return { device, view }
}
