import type { StateLook } from '@/components/state/state-look'
import { DeviceStatus, DeviceType } from '@/core/enums'
import { deviceState } from '@/features/device-kit/device-state'

/** A charger that runs charges. */
export const isCharging = (status: number | undefined): boolean => status === DeviceStatus.RUN

export const chargingPicture = (name: string) =>
  `/static/svg/station/equpiment/device-detail/charging/${name}.svg`

const piles: Record<number, string> = { [DeviceStatus.RUN]: 'charging', [DeviceStatus.STANDBY]: 'gun' }

/** How a charger is, with its picture; one that doesn't tell is offline. */
export const chargerLook = (status: number | null | undefined): StateLook & { picture: string } => ({
  ...(deviceState(DeviceType.CHARGINGPILE, status ?? '') ??
    deviceState(DeviceType.CHARGINGPILE, DeviceStatus.OFFLINE))!,
  picture: chargingPicture(`${piles[status ?? 0] ?? 'standby'}-pile`),
})

/** Chargers that don't tell their power have the usual one. */
export const ratedPower = (kW: number | string | null | undefined): number => Number(kW) || 7

export type Wish = 'start' | 'stop'

/** What is already so needs no order: a charge may have ended while the finger was on its way to "stop". */
export const needsOrder = (wish: Wish, status: number): boolean => (wish === 'stop') === isCharging(status)
