import { isPlainObject } from 'es-toolkit'

export { isNil as isNullOrUndefined, isString, isUndefined } from 'es-toolkit'

/** By the value's own tag: "Object", "Array", "Date" and so on. */
export const isOfType = (value: unknown, name: string): boolean =>
  Object.prototype.toString.call(value) === `[object ${name}]`

/** Nothing in it. Numbers, booleans and missing values hold nothing either, but are not empty. */
export function isEmpty(value: unknown): boolean {
  if (typeof value === 'string' || Array.isArray(value)) return value.length === 0
  if (value instanceof Map || value instanceof Set) return value.size === 0
  return isPlainObject(value) && Object.keys(value).length === 0
}
