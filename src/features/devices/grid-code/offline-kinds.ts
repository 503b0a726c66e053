/*
 * Gives each of three device series the translation keys and pictures for its offline grid codes.
 * The record's type promises an entry for any string, yet another name yields undefined.
 */
import { DeviceName } from '@/core/enums'

const icon = (name: string) => `/static/svg/station/equpiment/device-icon/${name}.svg`
/**
 * `text('pcs')` yields 'solvane.app.serve.downloadGridCode.pcsElectricalNetworkCode', which is
 * still a key and not a translation.
 */
const text = (key: string) => `solvane.app.serve.downloadGridCode.${key}ElectricalNetworkCode`

interface OfflineKind {
  /** Translation keys. */
  label: string
  title: string
  picture: string
  intlPicture: string
}

/** What can be stored for offline use, by the name of the series. */
export const offlineKinds: Record<string, OfflineKind> = {
  [DeviceName.INVERTER]: {
    label: 'solvane.app.common.device.inverter',
    title: text('inverter'),
    picture: icon('inverter'),
    intlPicture: '/static/intl-svg/service/firmware/inverter.svg',
  },
  [DeviceName.PCS]: {
    label: 'solvane.app.common.device.energyStorage',
    title: 'solvane.app.serve.downloadGridCode.opticalStorageIntegratedElectromechanicalCode',
    picture: icon('hybrid-inverter'),
    intlPicture: '/static/intl-svg/service/firmware/pcs.svg',
  },
  [DeviceName.EMS_PCS]: {
    label: 'solvane.app.common.device.pcs',
    title: text('pcs'),
    picture: icon('ems-pcs'),
    intlPicture: icon('hybrid-inverter'),
  },
}
