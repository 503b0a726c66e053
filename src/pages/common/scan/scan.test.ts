// @vitest-environment happy-dom
import { flushPromises, mount } from '@vue/test-utils'
import { createPinia, setActivePinia } from 'pinia'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { ServerSite } from '@/core/enums'
import { PermissionAnswer, phone } from '@/phone'
import { navigatorKey, pageKey } from '@/runtime'
import { createPage } from '@/runtime/page-instance'
import { dialogs } from '@/runtime/overlays'
// oxlint-disable-next-line no-restricted-imports -- tests run on a simulated phone
import { startSimPhone, type SimPhone } from '@sim/phone'
import ScanPage from './scan.vue'

const CAMERA = 'android.permission.CAMERA'
/**
 * Every move succeeds unless a test says otherwise; the calls show where the page wanted to go.
 */
const moves = {
  replace: vi.fn(async () => 'done'),
  back: vi.fn(async () => 'done'),
  answer: vi.fn(async () => 'done'),
}
let sim: SimPhone['sim']

beforeEach(async () => {
  setActivePinia(createPinia())
  // Clears the recorded calls but keeps the implementations, so the moves still answer 'done'.
  vi.clearAllMocks()
  ;({ sim } = await startSimPhone({ system: 'android', granted: [CAMERA] }))
})
// The list of dialogs is shared by the module, so it is emptied in place, or the next test would
// pick up an old dialog.
afterEach(() => void dialogs.splice(0))

async function openScan(params: Record<string, string> = {}) {
  const to = { name: 'Scan', route: { path: 'pages/common/scan/scan' }, params }
  const page = createPage(to, ScanPage, true)
  const wrapper = mount(ScanPage, {
    global: {
      provide: {
        [pageKey as symbol]: page,
        [navigatorKey as symbol]: { top: () => page, movesOf: () => moves },
      },
      stubs: { QxImage: { template: '<i role="button" />' } },
    },
  })
  // Lets the promises started by mounting settle, so that codes are sent to a page that is ready.
  await flushPromises()
  return wrapper
}

// Each row holds page parameters, stored site and target. Without a target the code is expected
// back through `answer`, not through `replace`.
test.each([
  [{}, undefined, undefined],
  [{ bindEquipScanFlag: 'true' }, ServerSite.CHINA_STATION, 'BindEquipment'],
  [{ bindEquipScanFlag: 'true' }, undefined, 'Intl_BindEquipment'],
  [{ bindEquipScanFlag: 'true', pageRouterName: 'IntlHome' }, undefined, 'IntlCreateStation'],
])('a code read with %o on site %s leads to %s, once', async (params, serverSite, target) => {
  // Stored before the page is mounted, so the site is already known when the page starts.
  if (serverSite) phone.storage.set('locale', { serverSite })
  await openScan(params)
  // The same code twice in a row, as a camera held still would report it; only one move may
  // follow.
  sim.scan('SN=1&x')
  sim.scan('SN=1&x')
  expect(moves.replace.mock.calls).toEqual(target ? [[target, { result: 'SN=1&x' }]] : [])
  expect(moves.answer.mock.calls).toEqual(target ? [] : [['SN=1&x']])
})

test('a hand-over that fails is tried again with the next code', async () => {
  vi.useFakeTimers()
  // Only the first move is refused; later ones answer 'done' again.
  moves.replace.mockResolvedValueOnce('refused')
  await openScan({ bindEquipScanFlag: 'true' })
  sim.scan('A1')
  await vi.advanceTimersByTimeAsync(100)
  // 100 ms after the refusal the same code is still ignored. Another 2000 ms later it counts
  // again, so the calls go 1, 1, 2.
  sim.scan('A1')
  expect(moves.replace).toHaveBeenCalledTimes(1)
  await vi.advanceTimersByTimeAsync(2000)
  sim.scan('A1')
  expect(moves.replace).toHaveBeenCalledTimes(2)
  vi.useRealTimers()
})

test('where no code can be read, the typed number goes the same way', async () => {
  Object.assign(phone.scanner, { available: false })
  const page = await openScan()
  // The spaces around the number must be gone from the answer: ' A1 ' arrives as 'A1'.
  await page.find('.scan__typed input').setValue(' A1 ')
  await page.find('.scan__typed').trigger('submit')
  expect(moves.answer.mock.calls).toEqual([['A1']])
})

test('a camera refused for good leads to the settings, or back', async () => {
  // Empties the array in place, which takes back the camera permission granted in `beforeEach`;
  // the next line sets the answer to a new request.
  sim.granted.length = 0
  sim.permissions[CAMERA] = PermissionAnswer.REFUSED_FOR_GOOD
  const page = await openScan()
  expect(page.find('.scan__explanation').exists()).toBe(true)
  const [dialog] = dialogs
  // False declines the dialog, so the page is expected to go back and to take its explanation
  // away.
  dialog?.settle(false as never)
  await flushPromises()
  expect(moves.back).toHaveBeenCalledOnce()
  expect(page.find('.scan__explanation').exists()).toBe(false)
})
