/*
 * Runs useDeviceLookup against a mocked endpoint. The first test holds the replies back and gives
 * them in the wrong order, to show that only the number now typed counts. The second lets a
 * request fail and asks again.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { getAlarmContentByParamApi } from '@/api/work-order'
import { useDeviceLookup } from './use-device-lookup'

vi.mock('@/api/work-order', () => ({ getAlarmContentByParamApi: vi.fn() }))
beforeEach(() => void vi.mocked(getAlarmContentByParamApi).mockReset())

const alarm = (id: string, orderId?: string) => ({
  id,
  orderId,
  createdTime: '08:00',
  alarmContent: 'Too hot',
})

it('takes only what belongs to the number that stands there', async () => {
  const answers = new Map<string, (known: object) => void>()
  vi.mocked(getAlarmContentByParamApi).mockImplementation(
    ({ pnOrSn }) =>
      new Promise((resolve) =>
        answers.set(pnOrSn, (result) => resolve({ success: true, code: 10000, result } as never)),
      ),
  )
  let sn = 'A'
  const take = vi.fn()
  const { alarms, lookUp, drop } = useDeviceLookup(() => sn, take)

  const first = lookUp()
  // Same number, question still open: this joins the first request, hence two calls in all and not
  // three.
  void lookUp()
  drop()
  sn = 'B'
  const second = lookUp()
  answers.get('B')!({ pn: 'of B', alarmList: [alarm('1'), alarm('2', 'order')] })
  await second
  // By now the question for B has replaced this one, so `find` returns before `take`.
  answers.get('A')!({ pn: 'of A', alarmList: [alarm('3')] })
  await first

  expect(take.mock.calls).toEqual([[expect.objectContaining({ pn: 'of B' })]])
  // Alarm 2 already has an order and is left out.
  expect(alarms.value.map(({ id, text }) => [id, text])).toEqual([['1', '08:00 Too hot']])
  expect(getAlarmContentByParamApi).toHaveBeenCalledTimes(2)

  drop()
  expect(alarms.value).toEqual([])
})

it('asks again after a failure', async () => {
  // The number stays 'A', so a second request is made only because the failure cleared the
  // question.
  vi.mocked(getAlarmContentByParamApi)
    .mockRejectedValueOnce(new Error('no network'))
    .mockResolvedValueOnce({ success: true, code: 10000, result: {} } as never)
  const take = vi.fn()
  const { lookUp } = useDeviceLookup(() => 'A', take)
  await lookUp()
  expect(take).not.toHaveBeenCalled()
  await lookUp()
  expect(take).toHaveBeenCalledOnce()
})
