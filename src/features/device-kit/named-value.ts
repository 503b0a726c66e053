/** A row of a device page, ready to be shown. */
export interface NamedValue {
  name: string
  value: string
}
