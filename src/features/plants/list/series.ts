/*
 * Sorts a series into plants, devices that only communicate, or other devices, and derives from
 * that its status tabs and the hint of its search box. A series in neither group is treated as an
 * ordinary device, so a new one works without an entry here. The position of a tab matters as much
 * as its content: `usePlantList` selects tabs by index and lays the counts beside them in the same
 * order.
 */
import { DeviceName, StationStatusEnum } from '@/core/enums'

/** Series whose devices report no more than whether they communicate. */
export const communicationSeriesList: readonly string[] = [
  DeviceName.DTU,
  DeviceName.GATEWAY,
  DeviceName.METER,
  DeviceName.METEOROGRAPH,
  DeviceName.PACKAGED_SUBSTATION,
]

const filtered: readonly string[] = [
  DeviceName.POWERPLANT,
  DeviceName.INVERTER,
  DeviceName.PCS,
  DeviceName.EMS_PCS,
]

export const isPlants = (series: string): boolean => series === DeviceName.POWERPLANT
export const hasFilter = (series: string): boolean => filtered.includes(series)

export interface StatusTab {
  /** Translation key. */
  label: string
  status: StationStatusEnum
}

const layout = (name: string, status: StationStatusEnum): StatusTab => ({
  label: `solvane.app.common.layout.${name}`,
  status,
})
/**
 * Same order as the plant counts in `usePlantList`: sum, online, offline, alarm, unbound. Moving a
 * tab here alone would put a wrong number on it.
 */
const plantTabs = [
  layout('all', StationStatusEnum.STATION_ALL),
  layout('online', StationStatusEnum.STATION_NORMAL),
  layout('offline', StationStatusEnum.STATION_OFFLINE),
  layout('alarm', StationStatusEnum.STATION_ALARM),
  layout('unbound', StationStatusEnum.UNBOUND),
]
const communicationTabs = [
  layout('all', StationStatusEnum.All),
  layout('onlineSecond', StationStatusEnum.COMMUNCATION_NORMAL),
  layout('offline', StationStatusEnum.OFFLINE),
]
/**
 * The counts for these come as sum, normal, offline, shutdown, alarm, so the fourth tab shows the
 * shutdown number.
 */
const deviceTabs = [
  layout('all', StationStatusEnum.All),
  layout('online', StationStatusEnum.DEVICE_NORMAL),
  layout('offline', StationStatusEnum.OFFLINE),
  layout('alarmSecond', StationStatusEnum.DEVICE_BREAKDOWN),
  layout('alerts', StationStatusEnum.DEVICE_ALARM),
]

export function tabsOf(series: string): readonly StatusTab[] {
  if (isPlants(series)) return plantTabs
  return communicationSeriesList.includes(series) ? communicationTabs : deviceTabs
}

/** Translation key of what a search box asks for. */
export function searchHintOf(series: string): string {
  if (isPlants(series)) return 'solvane.app.station.home.searchEnterPlaceholder'
  return series === DeviceName.GATEWAY
    ? 'solvane.app.index.overviewSearch.gatewayDevicePlaceholder'
    : 'solvane.app.index.overviewSearch.devicePlaceholder'
}
