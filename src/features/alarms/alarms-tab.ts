import type { DeviceTab } from '@/features/devices/device-tab'
import AlarmList from './AlarmList.vue'

/** The alarms on the page of a device. */
export const alarmsTab: DeviceTab = {
  title: 'solvane.app.common.layout.waring',
  view: AlarmList,
  needsOnlySn: true,
}
