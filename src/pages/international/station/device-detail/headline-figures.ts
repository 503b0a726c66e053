/*
 * Reads the few figures shown at the head of a device's page, or of its battery's. For a device,
 * its kind selects a reader from a table, which asks the matching endpoint and turns the reply
 * into labelled figures; for a battery, one of two endpoints feeds batteryValues. A value that is
 * absent ends up as '--', so a thin reply still gives the full set of figures.
 */
import { getDeviceStatisticsApi, getPcsStatisticsApi } from '@/api/device'
import {
  getBatteryDataApi,
  getGprsInfoApi,
  getMeterKwhDetailBySnApi,
  getPcsBatteryDataApi,
  getWifiDataApi,
  meteorographDataApi,
  packageSubstationDataApi,
} from '@/api/device-values'
import { DeviceType } from '@/core/enums'
import type { ApiEnvelope } from '@/core/http/envelope'
import { t } from '@/core/locale/i18n'
import type { DeviceDetailRecord } from '@/core/records/device'
import type { RealTimeParam } from '@/core/records/device-values'
import { recordOf, resultOr } from '@/core/requests/reading'
import { unitText, type Measured } from '@/core/units'
import { batteryValues, type BatteryValues } from '@/features/devices/battery-values'
import type { DeviceKind } from '@/on-site/devices/kinds'
import type { HeadlineFigure } from '@/features/device-kit/HeadlineCard.vue'
import { scaled } from '@/features/device-kit/power-text'
import { signalImage } from '@/features/device-kit/signal-image'

export interface Headline {
  figures: HeadlineFigure[]
  /** Only a battery has them. */
  battery?: BatteryValues
}

/**
 * A label with a dot is a translation key and one without is shown as it is, like 'SOC'. Empty and
 * missing values become '--', but 0 is a reading and stays '0'. The unit is kept even beside '--',
 * so callers that do not want that pass an empty one.
 */
const figure = (label: string, value: Measured, unit = ''): HeadlineFigure => ({
  label: label.includes('.') ? t(`solvane.app.${label}`) : label,
  value: value === '' || value == null ? '--' : String(value),
  unit,
})
/** Named by the cloud, or by us. */
const told = (entry: RealTimeParam | undefined, label?: string): HeadlineFigure =>
  figure(label ?? entry?.paramName ?? '', entry?.paramValue, unitText(entry?.paramUnit))

/**
 * An answer without a record becomes an empty object, so readers can destructure it freely. A
 * rejected request is not caught here and reaches the caller of readHeadline.
 */
const answerOf = async <T>(request: Promise<ApiEnvelope<T>>): Promise<Partial<T>> =>
  recordOf(await request) ?? {}

type Read = (device: DeviceDetailRecord) => Promise<HeadlineFigure[]>

const power = 'common.business.timePower'
const inverter: Read = async ({ sn }) => {
  const { ACActivePower, dayElectricity } = await answerOf(getDeviceStatisticsApi({ sn }))
  return [told(ACActivePower, power), told(dayElectricity, 'common.business.yieldToday')]
}

/**
 * The type of module decides which endpoint knows the signal. Other types give undefined without a
 * request, which is shown as '--' with no percent sign.
 */
async function signalOf({ sn, productTypeCode }: DeviceDetailRecord): Promise<string | undefined> {
  if (productTypeCode === DeviceType.FOURTH_GENERATION) {
    return (await answerOf(getGprsInfoApi({ sn }))).signalStrength
  }
  return productTypeCode === DeviceType.WIFI
    ? (await answerOf(getWifiDataApi({ sn }))).signalStrength
    : undefined
}

/**
 * Partial on purpose: a kind without a reader simply has no figures.
 */
const figuresOf: Partial<Record<DeviceKind, Read>> = {
  inverter,
  hybrid: inverter,
  weather: async ({ sn }) => {
    const { arrPlaneIrradiance, envAirTemp } = await answerOf(meteorographDataApi({ sn }))
    return [
      figure('meteorographDetails.totalIrradiance', arrPlaneIrradiance, 'W/m²'),
      figure('common.business.ambientTemperature', envAirTemp, '℃'),
    ]
  },
  module: async (device) => {
    const signal = await signalOf(device)
    const picture = signalImage(signal, device.productTypeCode ?? '')
    return [
      { ...figure('datacollector.signalIntensity', signal, signal ? '%' : ''), picture },
      figure('datacollector.NumberofLoads', device.cmLoadedNumber),
    ]
  },
  // The empty figure supplies the translated label; scaled is spread after it so that its result
  // replaces the '--'.
  meter: async ({ sn }) => {
    const { todayForwardKwh, todayReverseKwh } = await answerOf(getMeterKwhDetailBySnApi({ sn }))
    return [
      { ...figure('ammeterDetail.dailyPositiveEnerg', ''), ...scaled(todayForwardKwh, 'kWh') },
      { ...figure('ammeterDetail.dailyNegativeEnerg', ''), ...scaled(todayReverseKwh, 'kWh') },
    ]
  },
  // Needs no request, as both counts are already in the device's record.
  logger: async ({ onlineNumber, offlineNumber }) => [
    figure('common.business.indexDTUstatus1', onlineNumber),
    figure('common.business.indexDTUstatus2', offlineNumber),
  ],
  substation: async ({ sn }) => {
    const { lowTensionActivePower, highVoltageAphaseProtectionCurrent } = await answerOf(
      packageSubstationDataApi({ sn }),
    )
    return [
      figure('common.business.lowVoltageActivePower', lowTensionActivePower, 'kW'),
      figure('common.business.highVoltageAphaseProtectionCurrent', highVoltageAphaseProtectionCurrent, 'A'),
    ]
  },
  // No label is passed, so the names come from the cloud's reply. The order of the keys is the
  // order shown.
  converter: async ({ sn }) => {
    const statistics = await answerOf(getPcsStatisticsApi({ sn }))
    return ['gridActivePower', 'todayChargePower', 'todayDischargePower'].map((key) => told(statistics[key]))
  },
}

/** The few figures that tell most about a device, or about its battery. */
export async function readHeadline(
  device: DeviceDetailRecord,
  kind: DeviceKind | undefined,
  ofBattery: boolean,
): Promise<Headline> {
  // An unknown kind, or one without a reader, gives an empty list and sends nothing.
  if (!ofBattery) return { figures: (await (kind && figuresOf[kind])?.(device)) ?? [] }
  // Anything but a converter, an undefined kind included, is read as a hybrid's battery. The same
  // choice has to reach both the request and batteryValues.
  const host = kind === 'converter' ? 'converter' : 'hybrid'
  const request = host === 'converter' ? getPcsBatteryDataApi : getBatteryDataApi
  const battery = batteryValues(resultOr(await request({ sn: device.sn }), []), host)
  return {
    battery,
    figures: [
      figure('batteryDetail.batteryStatus', battery.state),
      told(battery.power, power),
      figure('SOC', battery.stateOfCharge, battery.stateOfCharge ? '%' : ''),
    ],
  }
}
