/*
 * Tests the filter sheet without a component: page navigation, dictionary and toasts are replaced
 * by mocks, and `emit` records what would reach the list. A test opens the sheet for a series,
 * makes choices, confirms or resets, and reads the last values sent. Choices must stay inside the
 * sheet until then, and a refusal must send nothing.
 */
import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, expect, it, vi } from 'vitest'
import { effectScope, nextTick, reactive } from 'vue'
import { useStationScreen } from './use-station-screen'

/**
 * Vitest lifts `vi.mock` above the imports, so what the factories use has to be hoisted with them.
 */
const { ask, toasts, getDictionary } = vi.hoisted(() => ({
  getDictionary: vi.fn<(query: { dictKey: string }) => Promise<unknown>>(async () => undefined),
  ask: vi.fn<(name: string, params: object) => Promise<unknown>>(async () => undefined),
  toasts: [] as string[],
}))
vi.mock('@/core/navigation/page', () => ({ usePage: () => ({ ask }) }))
vi.mock('@/core/session/demo-site', () => ({ isDemoMode: () => false }))
vi.mock('@/api/dictionary', () => ({ getDictDetailFirstPageApi: getDictionary }))
vi.mock('@/runtime', async (original) => ({
  ...(await original<object>()),
  showToast: (text: string) => toasts.push(text),
}))

const emit = vi.fn<(name: string, values?: object) => void>()
/**
 * Values of the latest update, or undefined when none was sent.
 */
const sent = () => emit.mock.calls.filter(([name]) => name === 'update-screen-parameter').at(-1)?.[1]

/**
 * The props are reactive so that the watcher on `deviceType` sees a change, and the scope owns the
 * watchers that a component would otherwise own.
 */
function open(deviceType: string) {
  const props = reactive({ deviceType, shareType: 1, defaultShareType: 1 })
  return { props, screen: effectScope().run(() => useStationScreen(props, emit as never))! }
}
beforeEach(() => {
  setActivePinia(createPinia())
  vi.clearAllMocks()
  toasts.length = 0
})

it('takes its own region only, and gives it back to the picker', async () => {
  const { screen } = open('PowerPlant')
  const bavaria = {
    countryCode: '276',
    provinceCode: '27609',
    cityCode: null,
    country: 'Germany',
    province: 'Bavaria',
    type: 1,
  }
  // The picker answers undefined by default, as when nothing was picked, and the label stays
  // empty.
  screen.onGoToRegionPage()
  await nextTick()
  expect(screen.regionLabel.value).toBe('')

  ask.mockResolvedValueOnce(bavaria)
  screen.onGoToRegionPage()
  await vi.waitFor(() => expect(screen.regionLabel.value).toBe('Bavaria/Germany'))
  screen.onConfirm()
  expect(sent()).toMatchObject({ countryCode: '276', provinceCode: '27609', share: 1, pageNo: 1 })
  screen.onGoToRegionPage()
  // The missing city goes back as an empty string instead of null, and the picker's `type` is not
  // passed on.
  expect(ask).toHaveBeenLastCalledWith('SelectRegion', {
    ...{ countryCode: '276', provinceCode: '27609', cityCode: '', districtCode: '' },
    ...{ country: 'Germany', province: 'Bavaria', city: '', district: '' },
  })
  screen.onReset()
  expect(sent()).toMatchObject({ countryCode: '', provinceCode: '' })
})

it('keeps the last kind of plant, and what is chosen later out of what was confirmed', () => {
  const { screen } = open('PowerPlant')
  screen.chooseKinds('plantTypeList', [3])
  screen.chooseKinds('plantTypeList', [])
  expect(toasts).toEqual(['solvane.app.component.screen.stationScreenTips4'])
  screen.onConfirm()
  // The assertion reads the values sent before this choice, so it would fail if the confirmed
  // object still followed the sheet.
  screen.chooseKinds('plantTypeList', [3, 1])
  expect(sent()).toMatchObject({ plantTypeList: [3] })
})

// A missing minimum gives tip 6, a missing maximum tip 7, and a minimum not below the maximum tip
// 8. The last row needs a comparison as numbers: as text, "10" comes before "9.5" and would pass.
it.each([
  ['', '', '6'],
  ['5', '', '7'],
  ['10', '10', '8'],
  ['10', '9.5', '8'],
])('refuses a rated power from "%s" to "%s"', async (min, max, tip) => {
  const { props, screen } = open('Inverter')
  Object.assign(screen.screenMenuParameters, { minRatedPower: min, maxRatedPower: max })
  screen.onConfirm()
  expect(toasts).toEqual([`solvane.app.component.screen.stationScreenTips${tip}`])
  expect(emit).not.toHaveBeenCalled()
  // Another series drops the refused values; the watcher that does so runs only after a tick.
  props.deviceType = 'PCS'
  await nextTick()
  expect(screen.screenMenuParameters.minRatedPower).toBe('')
})

it('asks again for choices that failed to come, when it is opened', async () => {
  const { screen } = open('PowerPlant')
  const networkTypes = screen.choicesOf('networkType')
  await nextTick()
  expect(networkTypes.value).toEqual([])
  getDictionary.mockImplementation(async ({ dictKey }) => ({
    code: 10000,
    result: { records: [{ dictValue: '1', labelName: dictKey }] },
  }))
  screen.onShowPopup()
  await vi.waitFor(() => expect(networkTypes.value).toMatchObject([{ labelName: 'networkType' }]))
  screen.onClosePopup()
  // Forgets the calls so far, so that only the second opening is judged: the choices are there by
  // now and nothing is loaded.
  getDictionary.mockClear()
  screen.onShowPopup()
  expect(getDictionary).not.toHaveBeenCalled()
})
