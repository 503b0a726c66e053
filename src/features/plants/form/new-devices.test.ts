/*
 * Holds back the cloud's answer about a serial number to show that two checks made at the same
 * time share one request.
 */
import { expect, it, vi } from 'vitest'
import { Maker, useNewDevices } from './new-devices'

const cloud = vi.hoisted(() => ({ devBingSnCheckApi: vi.fn() }))
vi.mock('@/api/plant', () => cloud)
vi.mock('@/core/locale/i18n', () => ({ t: (key: string) => key }))

it('asks once about a number whose field is left by the tap that goes on', async () => {
  const answers: (() => void)[] = []
  cloud.devBingSnCheckApi.mockImplementation(
    ({ snList }: { snList: string[] }) =>
      new Promise((resolve) =>
        answers.push(() => resolve({ code: 10000, result: snList.map((sn) => ({ sn, resCode: 200 })) })),
      ),
  )
  const devices = useNewDevices('')
  devices.maker.value = Maker.OWN
  devices.entries[0]!.sn = '3052'
  const problem = devices.problem()
  // The call to problem() has already sent its question before its first wait, so this check finds
  // it under way and joins it.
  void devices.check()
  expect(answers).toHaveLength(1)
  answers[0]!()
  expect(await problem).toBeUndefined()
})
