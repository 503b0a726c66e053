/*
 * Describes three device tabs: two are constants with a fixed view, while the survey tab is built
 * by a function, as its view comes from the caller.
 */
import type { Component } from 'vue'
import type { DeviceTab } from './device-tab'
import DeviceInformation from './DeviceInformation.vue'
import DeviceParametersTab from './DeviceParametersTab.vue'

// What nearly every device has.
export const surveyTab = (view: Component): DeviceTab => ({
  title: 'solvane.app.common.layout.survey',
  view,
  live: true,
})
export const informationTab: DeviceTab = {
  title: 'solvane.app.common.layout.information',
  view: DeviceInformation,
}
export const parametersTab: DeviceTab = {
  title: 'solvane.app.common.layout.arguments',
  view: DeviceParametersTab,
  needsOnlySn: true,
}
