import type { ComputedRef, InjectionKey } from 'vue'

export interface FormRule {
  message?: string
  required?: boolean
  /** True lets the value pass. */
  validator?: ((value: never) => boolean | Promise<boolean>) | false
}

export interface FormRow {
  id: number
  /** Dotted path of the value in the form's model. */
  field: string
  label: string
  value: unknown
  isRequiredError: boolean
  message: string
  componentsName: string
  rules: Required<FormRule>[]
}

export interface RowResult {
  field: string
  message: string
  /** The row passed. */
  validator: boolean
}

export interface FormContext {
  readonly labelWidth: number
  readonly labelAlign: 'left' | 'right'
  readonly layout: 'horizontal' | 'vertical'
  readonly border: boolean
  readonly transprent: boolean
  readonly lastAction: '' | 'validate' | 'reset' | 'clearValidate'
  readonly results: readonly RowResult[]
  register(row: FormRow): void
  remove(id: number): void
}

export const formKey: InjectionKey<FormContext> = Symbol('form')
/** Id of a row's label: the field in the row goes by its name. */
export const rowLabelKey: InjectionKey<ComputedRef<string | undefined>> = Symbol('row label')

/** What a row goes by that stands in no form. */
export const noForm: FormContext = {
  labelWidth: 100,
  labelAlign: 'left',
  layout: 'horizontal',
  border: true,
  transprent: false,
  lastAction: '',
  results: [],
  register: () => undefined,
  remove: () => undefined,
}
