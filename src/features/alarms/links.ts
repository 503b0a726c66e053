/*
 * Works out which pages an alarm can lead to, as one optional link for each kind of target. The
 * alarm's own fields decide which links are built, and the site decides which route each one
 * takes. use-alarm.ts picks a link by its name and makes a tap of it if there is one.
 */
import { isInternationalSite } from '@/core/locale/locale-store'
import type { AlarmRecord } from '@/core/records/alarm'
import type { RouteName } from '@/core/routes'
import { devicePage } from '@/features/devices/device-page'

interface AlarmLink {
  route: RouteName
  params: Record<string, unknown>
}
export type AlarmLinks = Partial<
  Record<'plant' | 'device' | 'module' | 'parameters' | 'history' | 'map', AlarmLink>
>

/** Where an alarm leads: only to what it names, and to what the site has a page for. */
export function alarmLinks(alarm: AlarmRecord, international = isInternationalSite()): AlarmLinks {
  const { sn, pn, powerStationId: stationId, alarmStartTime, longitude, latitude, address } = alarm
  const device = devicePage(alarm.productTypeCode, international)
  // A China device type without a page leaves `device` in the result as a key whose value is
  // undefined, so callers must test the value and not the key.
  const to = (
    china: RouteName | undefined,
    intl: RouteName,
    params: AlarmLink['params'],
  ): AlarmLink | undefined => {
    const route = international ? intl : china
    return route && { route, params }
  }
  return {
    ...(stationId && { plant: to('StationDetail', 'IntlStationDetail', { stationId }) }),
    ...(sn && {
      device: to(device, 'Intl_DeviceDetail', { sn }),
      parameters: international
        ? { route: 'Intl_DeviceHistory', params: { sn, alarmTime: alarmStartTime } }
        : { route: 'EquipmentParameters', params: { sn, alarmArgsReportTime: alarmStartTime } },
      history: to('HistoricalAlarm', 'Intl_HistoricalAlarm', { sn }),
    }),
    ...(pn && { module: to('CommunicationModuleDetail', 'Intl_DeviceDetail', { sn: pn }) }),
    ...(longitude &&
      latitude && { map: to('Amap', 'GoogleMap', { longitude, latitude, address: address ?? '' }) }),
  }
}
