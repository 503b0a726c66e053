/*
 * Steers the region chooser with a mocked address request whose answers the test releases by hand,
 * so that replies can come later than the next question.
 */
import { expect, it, vi } from 'vitest'
import type { AddressQuery } from '@/core/records/place'
import { regionLabel, useRegions } from './use-regions'

const asked = vi.hoisted(() => [] as { query: AddressQuery; answer: (names: string[]) => void }[])
vi.mock('@/api/plant', () => ({
  getAddressMessageApi: (query: AddressQuery) =>
    new Promise((resolve) => {
      const answer = (names: string[]) =>
        resolve({
          code: 10000,
          result: names.map((name) => ({ name, code: name || null, type: query.type })),
        })
      asked.push({ query, answer })
    }),
}))

it('shows each answer at the level that it was asked for', async () => {
  const { options, choose, backTo, region, hasChoice, isChosen, level } = useRegions({
    ...{ countryCode: 'DE', country: 'Germany', provinceCode: 'null' },
  })
  const names = () => options.value.map(({ name }) => name)
  // The text 'null' counts as no province, so the path holds Germany alone: provinces are asked
  // for, with an empty code.
  expect(asked[0]!.query).toMatchObject({ type: 1, countryCode: 'DE', provinceCode: '' })
  // The provinces come after the user has gone back up.
  backTo(0)
  asked[0]!.answer(['Bavaria'])
  asked[1]!.answer(['', 'Germany'])
  await vi.waitFor(() => expect(names()).toEqual(['', 'Germany']))

  const anywhere = options.value[0]!
  expect(hasChoice.value).toBe(false)
  choose(anywhere)
  // An option without a code leaves the path empty, so the level stays 0 and the choice shows in
  // hasChoice alone.
  expect([hasChoice.value, isChosen(anywhere), level.value]).toEqual([true, true, 0])
  expect(regionLabel(region.value)).toBe('')

  for (const name of ['Germany', 'Bavaria', 'Munich', 'Giesing']) {
    choose({ name, code: name, type: level.value, i18nKey: null })
  }
  // Munich moves the level to 3 and loads districts. Giesing fills that last level, which stays 3,
  // so nothing more is asked.
  expect(asked.at(-1)!.query).toMatchObject({ type: 3, cityCode: 'Munich' })
  expect(regionLabel(region.value)).toBe('Giesing/Munich/Bavaria/Germany')
})
