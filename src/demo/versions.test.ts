/*
 * Checks which report times a device offers and which versions it lists. The tables fix the clock
 * to a leap day, so the count of reports follows from the time of day, the date asked for and the
 * kind of device.
 */
import { expect, it } from 'vitest'
import { getParamGroupList } from './params'
import { at } from './testing'
import { deviceVersionList, getDeviceTimeList } from './versions'
import { chargerSNs, dtuSNs, hybridInverterSNs, inverterSNs, wifiPNS } from './world'

// By 11:00:00 there have been 658 whole minutes since 00:01:02, which make 131 steps of five and
// 132 reports, the last at 10:56:02.
it.each([
  // device, time of day, reports until then, the newest
  [inverterSNs.ONE, '00:00:00', 0, undefined],
  [inverterSNs.ONE, '00:01:02', 1, '00:01:02'],
  [hybridInverterSNs.THREE, '11:00:00', 132, '10:56:02'],
  [wifiPNS.FIVE, '23:59:59', 288, '23:56:02'],
  [chargerSNs.ONE, '23:59:59', 0, undefined],
])('%s has reported by %s', (sn, time, count, newest) => {
  const times = getDeviceTimeList({ sn, time: '2028-02-29' }, at(`2028-02-29T${time}`))
  expect([times.length, times[0]]).toEqual([count, newest && `2028-02-29 ${newest}`])
  expect(times).toEqual([...new Set(times)].sort().reverse())
})

// In turn a day that is over, one yet to come and one before the device was there. The last two
// have no time to pass on, so the date itself is asked for.
it.each([
  ['2028-02-28', 288, 12],
  ['2028-03-01', 0, 0],
  ['2021-02-28', 0, 0],
])('on %s it has reported %i times, %i groups', async (time, count, groups) => {
  const device = { sn: hybridInverterSNs.ONE, time }
  const now = at('2028-02-29T09:00:00')
  const times = getDeviceTimeList(device, now)
  expect(times.filter((report) => report.startsWith(time))).toHaveLength(count)
  expect(times).toHaveLength(count)
  expect(await getParamGroupList({ ...device, time: times[0] ?? time }, now)).toHaveLength(groups)
})

it('versions are those of the kind of device, named in the language', async () => {
  const of = (sn: string, lang: string) => deviceVersionList({ sn }, { lang, now: new Date() })
  expect((await of(inverterSNs.ONE, 'zh_CN')).slice(0, 3)).toEqual([
    { name: '后台协议', value: '600.000.000' },
    { name: '电网码版本号', value: '--' },
    { name: '软件版本_DC_AC', value: '108.000.000' },
  ])
  const counts = [hybridInverterSNs.THREE, dtuSNs.TWO, wifiPNS.EIGHT, chargerSNs.ONE].map((sn) =>
    of(sn, 'it_IT'),
  )
  expect((await Promise.all(counts)).map((list) => list.length)).toEqual([10, 9, 1, 0])
})
