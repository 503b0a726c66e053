/*
 * Drives `useReportParameters` against mocked cloud requests and checks which report's values are
 * on show. The mocked group answer takes the asked time as its name, so the names in `groups` tell
 * for which moment the values were fetched. Creating the composable already starts a load, so a
 * test flushes the pending promises before it looks at the result. The later tests answer out of
 * order, with a refusal or not at all.
 */
import { flushPromises } from '@vue/test-utils'
import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, expect, it, vi } from 'vitest'
import { getDeviceTimeListApi, getLatestReportTimeApi } from '@/api/device'
import { getParamGroupListApi, getUserCustomParamDataApi, queryUserParamSettingApi } from '@/api/parameter'
import { ServerSite } from '@/core/enums'
import { useLocaleStore } from '@/core/locale/locale-store'
import { useReportParameters } from './use-report-parameters'

// Vitest lifts these calls above the imports, so the composable too gets the mocked functions.
vi.mock('@/api/device')
vi.mock('@/api/parameter')

/**
 * 10000 stands for success here; with another code, such as 50001 below, the load ends as
 * `failed`.
 */
const reply = <T>(result: T, code = 10000) => ({
  success: code === 10000,
  message: '',
  code,
  result,
  timestamp: 0,
})
/**
 * Newest first, as the position needs it: place p reads `times[3 - p]`, so 3 is 10:05, 2 is 10:00
 * and 1 is 09:55.
 */
const times = ['2026-05-04 10:05:00', '2026-05-04 10:00:00', '2026-05-04 09:55:00']
const group = (name: string) => [
  { id: '1', i18nKey: name, parentId: null, paramList: [], childParamGroupListTree: null },
]
const names = ({ groups }: ReturnType<typeof useReportParameters>) => groups.value.map(({ name }) => name)

// The store can be used once a Pinia is active, so that comes first. The answers are set anew for
// each test, since a later test makes the user's setting `true` for good.
beforeEach(() => {
  setActivePinia(createPinia())
  useLocaleStore().serverSite = ServerSite.INTERNATIONAL_STATION
  vi.mocked(getLatestReportTimeApi).mockResolvedValue(reply('2026-05-04 10:05:00 UTC +08:00'))
  vi.mocked(getDeviceTimeListApi).mockResolvedValue(reply(times))
  vi.mocked(queryUserParamSettingApi).mockResolvedValue(reply(false))
  vi.mocked(getParamGroupListApi).mockImplementation(async ({ time }) => reply(group(time)))
})

it('begins with the newest report, and from an alarm with the one that held then', async () => {
  const latest = useReportParameters('SN')
  const alarm = useReportParameters('SN', '2026-05-04 10:03:00')
  await flushPromises()
  expect(names(latest)).toEqual(['2026-05-04 10:05:00 UTC +08:00'])
  expect(names(alarm)).toEqual(['2026-05-04 10:00:00 UTC +08:00'])
  // 10:03 lies between two reports, and the older one, at index 1, held then: 3 - 1 = 2.
  expect([latest.position.value, alarm.position.value]).toEqual([3, 2])
})

it('asks the cloud of the China site for a time without its zone, and shows it with one', async () => {
  useLocaleStore().serverSite = ServerSite.CHINA_STATION
  const parameters = useReportParameters('SN')
  await flushPromises()
  expect(names(parameters)).toEqual(['2026-05-04 10:05:00'])
  expect(parameters.reportTime.value).toBe('2026-05-04 10:05:00 UTC +08:00')
})

it('shows no values under a time that they do not belong to', async () => {
  const parameters = useReportParameters('SN')
  await flushPromises()

  // The answer to the first step comes after that to the second.
  let answerLate = () => {}
  // Choosing a position asks for its values at once, so the step to 2 takes this single held
  // answer and the step to 1 gets the usual one.
  vi.mocked(getParamGroupListApi).mockImplementationOnce(
    ({ time }) => new Promise((resolve) => (answerLate = () => resolve(reply(group(time))))),
  )
  parameters.choosePosition(2)
  parameters.choosePosition(1)
  await flushPromises()
  answerLate()
  await flushPromises()
  expect(names(parameters)).toEqual(['2026-05-04 09:55:00 UTC +08:00'])

  // The values at hand belong to 09:55 while 10:05 is wanted, so after the refusal none are shown.
  vi.mocked(getParamGroupListApi).mockResolvedValueOnce(reply([], 50001))
  parameters.choosePosition(3)
  await flushPromises()
  expect([parameters.state.value, names(parameters)]).toEqual(['failed', []])

  await parameters.retry()
  expect(names(parameters)).toEqual(['2026-05-04 10:05:00 UTC +08:00'])

  // This time the refused values are for the moment already shown, so the old ones may stay.
  vi.mocked(getParamGroupListApi).mockResolvedValueOnce(reply([], 50001))
  await parameters.refresh()
  expect(names(parameters)).toEqual(['2026-05-04 10:05:00 UTC +08:00'])
})

it('a day picked before the first answers leaves nothing out, and a lost answer changes no day', async () => {
  vi.mocked(queryUserParamSettingApi).mockResolvedValue(reply(true))
  vi.mocked(getUserCustomParamDataApi).mockResolvedValue(reply([]))
  const parameters = useReportParameters('SN')
  // The first load is still waiting for the latest time and is overtaken here. The new one must
  // therefore fetch the zone and the user's setting itself.
  parameters.chooseDay('2026-05-02')
  await flushPromises()
  expect(parameters.hasOwn.value).toBe(true)
  // The mocked list is the same for every day, hence a time on the 4th under the 2nd.
  expect(parameters.reportTime.value).toBe('2026-05-04 10:05:00 UTC +08:00')

  vi.mocked(getLatestReportTimeApi).mockRejectedValueOnce(new Error('No line'))
  await parameters.refresh()
  expect([parameters.day.value, parameters.state.value]).toEqual(['2026-05-02', 'loaded'])
  expect(parameters.reportTime.value).toContain('UTC')
})
