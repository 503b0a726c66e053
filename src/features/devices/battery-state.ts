import { t } from '@/core/locale/i18n'

const states = [
  'charging',
  'discharging',
  'halt',
  'notConnected',
  'fault',
  'full',
  'empty',
  'normal',
] as const
export type BatteryState = (typeof states)[number]

/** The cloud tells a battery's state in the user's language only. */
export const batteryState = (text: string | null | undefined): BatteryState | undefined =>
  text ? states.find((state) => t(`solvane.app.component.deviceBattery.${state}`) === text) : undefined

const picture = (name: string) => `/static/intl-svg/device-details/battery-${name}.svg`
const rising = ['charging-20', 'charging-40', 'charging-60', '80', 'full'].map(picture)
const falling = ['full', '80', 'discharg-60', 'discharg-40', 'discharg-20'].map(picture)
const halted = ['halt-20', 'halt-40', 'halt-60', 'halt-80', 'halt-full'].map(picture)

/** Pictures that show the state in turn, a second each; most states have one, an unknown one has none. */
export function batteryPictures(
  state: BatteryState | undefined,
  stateOfCharge?: number | string,
): readonly string[] {
  const atLevel = (levels: readonly string[]) => {
    const level = Math.min(levels.length, Math.ceil((Number(stateOfCharge) || 0) / 20))
    return [levels[level - 1] ?? picture('empty')]
  }
  switch (state) {
    case 'charging':
      return rising
    case 'discharging':
      return falling
    case 'halt':
      return atLevel(halted)
    case 'normal':
      return atLevel(rising)
    case 'full':
      return [picture('full')]
    case 'notConnected':
    case 'empty':
      return [picture('empty')]
    case 'fault':
      return [picture('fault')]
    default:
      return []
  }
}
