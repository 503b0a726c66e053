import { stateLook, type StateLook } from '@/components/state/state-look'

/** Those of a charger: what stands by elsewhere is ready here. */
export const ChargerStatus = { CHARGING: 100, READY: 200, FAULT: 300, ALARM: 400, OFFLINE: 1000 } as const

export interface ChargerLook extends StateLook {
  picture: string
}
const folder = '/static/svg/station/equpiment/device-detail/charging'
export const chargingPicture = (name: string) => `${folder}/${name}.svg`

const look = (text: string, color: StateLook['color'], pile: string): ChargerLook => ({
  ...stateLook(text, color),
  picture: chargingPicture(`${pile}-pile`),
})
const looks: Record<number, ChargerLook> = {
  [ChargerStatus.CHARGING]: look('run', 'success', 'charging'),
  [ChargerStatus.READY]: look('online', 'accent', 'gun'),
  [ChargerStatus.FAULT]: look('alarmSecond', 'danger', 'standby'),
  [ChargerStatus.ALARM]: look('waring', 'warning', 'standby'),
  [ChargerStatus.OFFLINE]: look('offline', 'text-tertiary', 'standby'),
}
export const chargerLook = (status: number | string | null | undefined): ChargerLook =>
  looks[Number(status)] ?? looks[ChargerStatus.OFFLINE]!

/** Chargers that don't tell their power have the usual one. */
export const ratedPower = (kW: number | string | null | undefined): number => Number(kW) || 7

export type Wish = 'start' | 'stop'

/** What is already so needs no order: a charge may have ended while the finger was on its way to "stop". */
export const needsOrder = (wish: Wish, status: number): boolean =>
  (wish === 'stop') === (status === ChargerStatus.CHARGING)
