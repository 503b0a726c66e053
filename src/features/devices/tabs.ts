import type { Component } from 'vue'
import type { DeviceTab } from './device-tab'
import DeviceInformation from './DeviceInformation.vue'
import DeviceParametersTab from './DeviceParametersTab.vue'

const layout = (name: string) => `solvane.app.common.layout.${name}`

// What nearly every device has.
export const surveyTab = (view: Component): DeviceTab => ({ title: layout('survey'), view, live: true })
export const informationTab: DeviceTab = { title: layout('information'), view: DeviceInformation }
export const parametersTab: DeviceTab = {
  title: layout('arguments'),
  view: DeviceParametersTab,
  needsOnlySn: true,
}
