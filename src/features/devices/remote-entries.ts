/*
 * A table of the pages and flows through which a device is changed remotely, with what is needed
 * to show each entry and to open it. Each `open` picks the route for the China or the
 * International site and passes on only the fields of the device record that its page gets.
 * `refusal` is separate from `open`: it returns a reason but stops nothing by itself, so a caller
 * has to ask it first. Which site applies is looked up on each opening, not when the table is
 * built.
 */
import { DeviceStatus } from '@/core/enums'
import { isInternationalSite } from '@/core/locale/locale-store'
import type { Move } from '@/core/navigation/router'
import type { DeviceDetailRecord } from '@/core/records/device'
import { enterNetworkSetup } from '@/on-site/provisioning/entry'
import type { DeviceKind } from '@/on-site/devices/kinds'
import { isOwnMake } from './information'
import { kindOfDevice } from './kind-of-device'

/** A page that changes a device from afar. */
export interface RemoteEntry {
  /** Translation key. */
  label: string
  /** China has glyphs, International pictures. */
  icon: string
  /**
   * A path to an SVG, whereas `icon` is just a glyph's name.
   */
  picture: string
  permission: string
  /** Where the International site has a tile for it. */
  kinds: readonly DeviceKind[]
  /** Translation key of the reason why not now. */
  refusal?: (device: DeviceDetailRecord) => string | undefined
  /**
   * Consults neither `permission` nor `refusal`. It returns nothing, so a caller can't wait for
   * the navigation.
   */
  open: (push: Move, device: DeviceDetailRecord) => void
}

const picture = (name: string) => `/static/intl-svg/device-details/${name}.svg`
const onSite = <China, International>(china: China, international: International) =>
  isInternationalSite() ? international : china

/** An EV charger takes its settings when it comes back. */
const whileOnline = (device: DeviceDetailRecord) =>
  Number(device.deviceStatus) === DeviceStatus.OFFLINE && kindOfDevice(device) !== 'charger'
    ? 'solvane.app.common.layout.offlineCannotSetting'
    : undefined

/**
 * A missing type code becomes an empty text, so pages get a string in any case.
 */
const codesOf = (device: DeviceDetailRecord) => ({
  sn: device.sn,
  dataSourceCode: device.dataSourceCode,
  productTypeCode: device.productTypeCode ?? '',
  productModelCode: device.productModelCode,
})

const inverters: readonly DeviceKind[] = ['inverter', 'hybrid']

/**
 * `satisfies` checks each entry but keeps the exact keys and shapes: a misspelt entry name is a
 * compile error, and `components` is known to have no `refusal`.
 */
export const remoteEntries = {
  parameters: {
    label: 'solvane.app.common.setting.setting',
    icon: 'parmeter-setting',
    picture: picture('Parameter-settings'),
    permission: 'ParameterSettingEntry',
    kinds: [...inverters, 'converter', 'logger', 'module'],
    refusal: whileOnline,
    open: (push, device) => void push(onSite('ParamSetting', 'Intl_ParamSetting'), codesOf(device)),
  },
  gridCode: {
    label: 'solvane.app.common.setting.gridCode',
    icon: 'network-code-setting',
    picture: picture('Grid-code-settings'),
    permission: 'NetworkCodeSettingButton',
    kinds: [...inverters, 'converter'],
    refusal: whileOnline,
    open: (push, device) => {
      const { sn, productTypeCode } = codesOf(device)
      // The two pages name the same code differently, `productTypeCode` and `deviceType`. `onSite`
      // could swap the route's name, but the parameters must change along with it.
      if (isInternationalSite()) void push('Intl_GridCodeSet', { sn, productTypeCode })
      else void push('GridCodeSetting', { sn, deviceType: productTypeCode })
    },
  },
  power: {
    label: 'solvane.app.common.setting.powerSetting',
    icon: 'power',
    picture: picture('Power-settings'),
    permission: 'PowerSettingButton',
    kinds: [...inverters, 'converter'],
    refusal: whileOnline,
    open: (push, device) => void push(onSite('PowerSetting', 'Intl_PowerSetting'), codesOf(device)),
  },
  upgrade: {
    label: 'solvane.app.common.setting.upgrade',
    icon: 'firmware-upgrade',
    picture: picture('Firmware-upgrade'),
    permission: 'FirmwareUpgradeButton',
    kinds: [...inverters, 'converter', 'logger', 'module'],
    // Depends on the make alone: unlike the settings above, an offline device isn't refused here.
    refusal: (device) => (isOwnMake(device) ? undefined : 'solvane.app.common.layout.cannotUpgradeTips'),
    open: (push, { sn }) => void push(onSite('CloudFirmwareUpgrade', 'IntlCloudFirmwareUpgrade'), { sn }),
  },
  components: {
    label: 'solvane.app.common.setting.componentConfigure',
    icon: 'plant',
    picture: picture('component-configure'),
    permission: 'ComponentConfigure',
    kinds: [],
    // Has a route for the International site although `kinds` is empty: that list governs the
    // tiles, not whether the page exists.
    open: (push, { sn, name }) =>
      void push(onSite('ComponentConfigure', 'Intl_ComponentConfigure'), { sn, name }),
  },
  network: {
    label: 'solvane.app.common.setting.repalceNet',
    icon: 'update-network',
    picture: picture('change-network'),
    permission: 'ReplaceNetworkButton',
    kinds: [],
    // The neighbour's module must not be taken for it.
    open: (_push, { sn, pn }) => enterNetworkSetup({ code: 'ReplaceNetworkButton', pn: pn || sn || '' }),
  },
} satisfies Record<string, RemoteEntry>
