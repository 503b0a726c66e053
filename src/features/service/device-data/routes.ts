/*
 * Picks the page names of the current site at each call, and turns short text names into full
 * translation keys.
 */
import { isInternationalSite } from '@/core/locale/locale-store'

/** The same pages on both sites. */
export const dataPages = () =>
  isInternationalSite()
    ? ({
        search: 'IntlDeviceDataSearch',
        files: 'IntlDeviceFileList',
        settings: 'IntlDeviceDataSetting',
      } as const)
    : ({ search: 'DeviceDataSearch', files: 'DeviceFileList', settings: 'DeviceDataSetting' } as const)

export const dataText = (key: string): string => `solvane.app.serve.deviceData.${key}`
