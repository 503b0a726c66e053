/*
 * Builds a reactive device from the page's parameters, picks the view to open, and keeps the
 * device's version up to date. On each `refresh-topo` event the topology is read again and the
 * device is looked up by serial number.
 */
import { reactive } from 'vue'
import { pageEvents } from '@/core/events'
import { usePage } from '@/core/navigation/page'
import { useLocalDebugParams } from '@/on-site/parameters/use-local-debug-params'
import { useOwnLink } from './own-link'
import { viewNumbers, type ViewName } from './routes'
import type { OnSiteDevice } from './use-devices'

/** The device that this page was opened for, and the view of it. */
export function useDeviceOfPage() {
  useOwnLink()
  const { params } = usePage<'Intl_LocalDebug_DeviceDetails'>()
  const device = reactive<OnSiteDevice>({
    sn: String(params.sn ?? ''),
    productTypeCode: String(params.productTypeCode ?? ''),
    productProtocol: String(params.deviceProtocolVer ?? ''),
    hasDtuDevice: params.hasDtuDevice === 'true' ? 'true' : '',
    known: params.known as OnSiteDevice['known'],
  })
  // After an upgrade the device may have other tables.
  pageEvents.on('refresh-topo', async () => {
    // A failed reading counts as no news: the version known so far stays.
    const devices = await useLocalDebugParams()
      .getTopology()
      .catch(() => undefined)
    const now = devices?.find(({ sn }) => sn === device.sn)
    if (now) device.productProtocol = now.productProtocol
  })
  const views = Object.keys(viewNumbers) as ViewName[]
  // A missing or unknown number matches no view, since NaN equals nothing, and leads to the
  // survey.
  const view = views.find((name) => viewNumbers[name] === Number(params.current)) ?? 'survey'
  return { device, view }
}
