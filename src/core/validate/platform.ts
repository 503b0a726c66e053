import { phone } from '@/phone'

/** The stored record, not a store: these tests also run before the stores are restored. */
const osName = () => phone.storage.get<{ osName?: string } | null>('systemInfo')?.osName

export const isAndroid = (): boolean => osName() === 'android'
export const isIOS = (): boolean => osName() === 'ios'
export const isHarmonyOS = (): boolean => osName() === 'harmonyos'
