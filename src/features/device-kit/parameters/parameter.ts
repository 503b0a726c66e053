import type { DeviceOutcome } from '../outcome'

export interface ParameterOption {
  text: string
  value: number | string
}
/** The options; nothing when they could not be read. */
type Options = () => Promise<readonly ParameterOption[] | undefined>

export type CheckedValue = { value: number | string; problem?: undefined } | { problem: string }

/** Limits of a value that is typed. */
export interface TypedLimits {
  /** The allowed range in words. */
  label: string
  check: (text: string) => CheckedValue
}

/** How a value is set, and what it is now. */
export type ParameterField =
  /** Gives the option's value. */
  | { kind: 'choice'; options: Options; value?: number | string }
  /** `value` in binary digits, bit 0 last; the first option is bit 0. Gives the number. */
  | { kind: 'bits'; options: Options; value?: string }
  /** Gives "YYYY-MM-DD HH:mm:ss". Begins now, not at the old value: what is set is mostly the device's clock. */
  | { kind: 'time'; value?: undefined }
  /** "HH:mm:ss" */
  | { kind: 'clock'; value?: string }
  /** Gives what its check makes of the text. */
  | { kind: 'text' | 'number'; value?: string; unit?: string; limits: () => Promise<TypedLimits> }

/** A parameter as the setting pages show it. */
export interface ParameterRow {
  id: string
  name: string
  /** The value with its unit. */
  value: string
  field: ParameterField
  /** Explains the transformer ratio. */
  hint?: boolean
  /** A data logger sees to it. */
  blocked?: boolean
}

/** Blocked: a data logger sees to the parameter. */
export type ParameterOutcome = DeviceOutcome | { state: 'blocked' }
