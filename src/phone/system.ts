import type { Insets } from './safe-area'
import type { Stop } from './capability'

export type SystemName = 'android' | 'ios' | 'harmonyos' | 'web'

export interface SystemInfo {
  osName: SystemName
  osVersion: string
  /** "HarmonyOS" on phones whose Android is dressed so, too. */
  romName: string
  /** Lower case, such as "huawei". */
  brand: string
  deviceModel: string
  appVersion: string
  appVersionCode: string
  /** Language tags such as "zh-Hans" and "pt-BR". */
  appLanguage: string
  osLanguage: string
  /** CSS pixels. */
  windowWidth: number
  windowHeight: number
  statusBarHeight: number
  safeAreaInsets: Insets
}

export interface System {
  info(): Promise<SystemInfo>
  onShow(listener: () => void): Stop
  onHide(listener: () => void): Stop
  /** Leaves the app where the system lets an app do so. */
  exit(): void
}
