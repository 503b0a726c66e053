import { asciiToHex, bufferToHex, hexToBuffer, joinHex, zeroPadHex } from '@/on-site/ble/hex'

/** What a module is told and asked about its home network. Each frame goes out in one write. */
export const ProvisionCommand = {
  PROVISION_SET_WIFI: 0x64,
  PROVISION_QUERY_STATE: 0x65,
  PROVISION_QUERY_RESULT: 0x66,
} as const
export type ProvisionCommand = (typeof ProvisionCommand)[keyof typeof ProvisionCommand]

interface HomeNetwork {
  ssid: string
  /** The WiFi's password; empty for an open network. */
  password: string
}

/** What is to be done, and told on the way. */
export interface SetUp extends HomeNetwork {
  /** The password is on its way: nobody can stop the module from now on. */
  onSent?: () => void
}

const FIELD = 32

/** Modules take letters beyond ASCII percent-encoded, so a short name may be too long. */
export const fitsWifiField = (text: string): boolean => encodeURIComponent(text).length <= FIELD

/** Refuses a text that is too long. */
export const encodeWifiField = (text: string): string => asciiToHex(encodeURIComponent(text), FIELD)

/** The head tells the length of the frame less its first four bytes. */
const frame = (command: ProvisionCommand, body: string): Uint8Array => {
  const bytes = hexToBuffer(joinHex(['9f f9', zeroPadHex(10), body]))
  bytes[2] = bytes.length - 4
  bytes[6] = command
  return bytes
}

export const buildSetWifiFrame = ({ ssid, password }: HomeNetwork): Uint8Array =>
  frame(
    ProvisionCommand.PROVISION_SET_WIFI,
    joinHex([encodeWifiField(ssid), encodeWifiField(password), password ? '01 00' : '00 00', zeroPadHex(30)]),
  )

export const queryStateFrame = (): Uint8Array => frame(ProvisionCommand.PROVISION_QUERY_STATE, zeroPadHex(32))
export const queryResultFrame = (): Uint8Array =>
  frame(ProvisionCommand.PROVISION_QUERY_RESULT, zeroPadHex(36))

export interface ProvisionReply {
  command: number
  state: number
  /** Four hexadecimal digits. */
  reason: string
}

/** Nothing for bytes that are too few to be a reply. */
export const readProvisionReply = (bytes: Uint8Array): ProvisionReply | undefined =>
  bytes.length < 13
    ? undefined
    : { command: bytes[6]!, state: bytes[12]!, reason: bufferToHex(bytes.subarray(14, 16)) }
