/*
 * Round trip of `formText` through `qs`, an independent parser, to check escaping and bracketed
 * names.
 */
import qs from 'qs'
import { expect, test } from 'vitest'
import { formText } from './form-text'

test('a form arrives as it was', () => {
  const form = {
    name: 'Müller & Söhne =%',
    list: [1, 'a+b', { deep: true }],
    nothing: null,
    missing: undefined,
  }
  // Text carries no types: 1 returns as '1', true as 'true', null as ''.
  expect(qs.parse(formText(form))).toEqual({
    name: 'Müller & Söhne =%',
    list: ['1', 'a+b', { deep: 'true' }],
    nothing: '',
  })
  expect(formText({})).toBe('')
})
