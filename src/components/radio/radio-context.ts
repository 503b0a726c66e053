/*
 * Holds what a radio group and its radios share through provide and inject: the group's settings,
 * the list of entries and the setter for the chosen name.
 */
import type { InjectionKey } from 'vue'

export type RadioName = string | number | boolean

interface RadioGroupProps {
  value?: RadioName
  modelValue?: RadioName
  disabled: boolean
  labelDisabled: boolean
  activeColor: string
  size: number | string
  iconSize: number | string
  shape: string
  width: number | string
  wrap: boolean
}

export interface RadioEntry {
  name: RadioName
  checked: boolean
}

/**
 * The keys are plain strings at run time, so both sides must use the same text.
 */
export const radioGroupProps = 'radioGroupProps' as unknown as InjectionKey<Readonly<RadioGroupProps>>
export const radios = 'radios' as unknown as InjectionKey<RadioEntry[]>
export const onSetRadioValue = 'onSetRadioValue' as unknown as InjectionKey<(name: RadioName) => void>

/** The chosen radio's name, whichever way the group is bound. */
export const chosenName = (group?: Readonly<RadioGroupProps>) => group?.modelValue ?? group?.value
