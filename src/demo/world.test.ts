/*
 * Holds the demo world to one story: user, plants, devices, batteries and the meter are asked at
 * the same moment and must give the same figures. The large block repeats this for times,
 * languages and time zones at the edges of days, months and years. The tests after it look at
 * single rules, such as the energy balance of each hour, midnight, past periods that stay as they
 * were and dates without data. `held` unwraps the answers and throws if there is none, while
 * `last` finds the point or bar of the present.
 */
import dayjs from 'dayjs'
import { range, sum } from 'es-toolkit'
import { afterEach, describe, expect, it, vi } from 'vitest'
import { ChartDateType, DeviceStatus, DeviceType } from '@/core/enums'
import type { ChartValues, EnergyChartRecord } from '@/core/records/chart'
import type { EnergyFlowDirectionRecord } from '@/core/records/device-values'
import type { PlantListItem } from '@/core/records/plant'
import {
  getChartDataByPowerPlantId,
  getChartDataByUserId,
  getDeviceLineChart,
  getDeviceParamCurve,
  getPlantTrendCurve,
} from './charts'
import { deviceCountByPlantId, deviceStatusList, devicePage, devicePageByPlantId } from './devices'
import { getDeviceDetails } from './device-details'
import { deviceOf } from './device-records'
import { dcParam, getBatteryData, getDeviceStatistics, getEnergyFlowDirection } from './inverters'
import { getMeterKwhDetailBySn } from './meters'
import { getPowerCapacityByUserId, getStatisticsDataByUserId, queryPowerPlantData } from './overview'
import {
  getAppPlantMatrix,
  getEnergyFlowChart,
  getEquStatusByPlantId,
  getPlantById,
  getPlantDataById,
  getPlantPowerPercentage,
} from './plants'
import { at, held, last } from './testing'
import { hybridInverterSNs, inverterSNs, meterSNs, stationIDs } from './world'

/**
 * One page has to hold the whole list, for the sums below are taken over its records.
 */
const everything = { pageNo: 1, pageSize: 99 }
/**
 * Slots and bars without a value are null and count as 0.
 */
const total = (values: (number | null)[] | null) => sum((values ?? []).map(Number))
const cents = (value: number) => Math.round(value * 100) / 100

/** Years of rounded days may differ by a little. */
const agree = (one: number, other: number) =>
  expect(Math.abs(one - other)).toBeLessThan(0.2 + other / 100_000)

// Without this the zone set by one test would still hold for the next.
afterEach(() => void vi.unstubAllEnvs())

// Among them are a leap day, the minutes before and after New Year, and both days on which Berlin
// changes its clocks. On 2027-10-31 the time 02:30 even occurs twice there.
describe.each([
  // now, language, the phone's time zone, whether the sun shines
  ['2026-12-22T12:00:00', 'en_US', 'UTC', true],
  ['2026-12-22T19:00:00', 'zh_CN', 'Asia/Shanghai', false],
  ['2028-02-29T12:04:59', 'de_DE', 'Asia/Shanghai', true],
  ['2027-03-31T00:00:00', 'ko_KR', 'Asia/Shanghai', false],
  ['2026-12-31T23:55:00', 'tr_TR', 'Asia/Shanghai', false],
  ['2027-01-01T00:05:00', 'pt_BR', 'America/Sao_Paulo', false],
  ['2027-03-28T12:30:00', 'it_IT', 'Europe/Berlin', true],
  ['2027-10-31T02:30:00', 'ru_RU', 'Europe/Berlin', false],
  ['2031-07-31T12:00:00', 'zh_TW', 'Asia/Taipei', true],
])('at %s in %s, %s', (time, lang, zone, sunny) => {
  // The zone has to be set before `at` parses the time, which it reads as local. Each test calls
  // this itself because the zone is reset after each.
  const here = () => {
    vi.stubEnv('TZ', zone)
    return at(time, lang)
  }
  // From the shortest period to the longest. The headlines are listed in the same order, and the
  // tests match the two by index.
  const dates = [
    [ChartDateType.DAY, time.slice(0, 10)],
    [ChartDateType.MONTH, time.slice(0, 7)],
    [ChartDateType.YEAR, time.slice(0, 4)],
    [ChartDateType.TOTAL, ''],
  ] as const

  /** The headline is the sum of the bars, the last bar the headline of the shorter period. */
  function sumsUp(charts: EnergyChartRecord[], headlines: (number | null | undefined)[]) {
    const [day, ...others] = charts
    // The ten minutes that still run count when they are over.
    const over = day!.powerList!.slice(0, last(day!.powerList))
    // The points are kW for ten minutes, so a sixth of their sum is kWh: 120 in sum make 20 kWh.
    // Comparing the ratio with 1 allows the same relative error to small and large plants; a
    // headline of 0 or null is replaced as divisor and must go with a sum of 0.
    expect(total(over) / 6 / (headlines[0] || 1)).toBeCloseTo(headlines[0] ? 1 : 0, 2)
    // Here index 0 is the month. Its bars add up to `headlines[1]`, and its last bar is today,
    // which is `headlines[0]`.
    others.forEach(({ kwhList }, index) => {
      expect(cents(total(kwhList))).toBe(headlines[index + 1])
      expect(kwhList![last(kwhList)]).toBe(headlines[index])
    })
  }

  it("the user's figures are those of the plants, and of the charts", async () => {
    const moment = here()
    const { records } = await getAppPlantMatrix(everything, moment)
    // Adds first and rounds afterwards, as adding decimals leaves tiny errors that `toBe` would
    // not forgive.
    const all = (field: keyof PlantListItem) => cents(sum(records.map((plant) => Number(plant[field]))))
    const user = getStatisticsDataByUserId({}, moment)
    const { kwpSum, realPowerSum } = getPowerCapacityByUserId({}, moment)
    expect([kwpSum, realPowerSum]).toEqual([all('userKwp'), all('nowKw')])
    expect(kwpSum).toBe(441.67)
    expect(realPowerSum > 0).toBe(sunny)
    expect(realPowerSum).toBeLessThan(kwpSum)
    const kwh = [user.dayKwh, user.monthKwh, user.yearKwh, user.totalKwh]
    expect(kwh).toEqual((['todayKwh', 'monthKwh', 'yearKwh', 'sumKwh'] as const).map(all))
    // A longer period contains the shorter one, so day, month, year and total can never fall.
    // Equal figures, as on New Year's Day, pass too.
    expect(kwh).toEqual(kwh.toSorted((one, other) => one - other))
    expect(queryPowerPlantData().allSum).toBe(records.length)

    const charts = dates.map(([type, dateStr]) => held(getChartDataByUserId({ type, dateStr }, moment)))
    expect(charts.map(({ userKwh }) => userKwh)).toEqual(kwh)
    expect(charts.map(({ userEarnings }) => userEarnings)).toEqual([
      user.dayEarnings,
      user.monthEarnings,
      user.yearEarnings,
      user.totalEarnings,
    ])
    // The last point that is not null belongs to the slot still running, hence it equals the power
    // of now.
    expect(charts[0]!.powerList![last(charts[0]!.powerList)]).toBe(realPowerSum)
    sumsUp(charts, kwh)
  })

  it("a plant's state, capacity, power and energy are the same wherever they are shown", async () => {
    const moment = here()
    const { records } = await getAppPlantMatrix(everything, moment)
    expect(records.map(({ id }) => id)).toEqual(Object.values(stationIDs))
    for (const listed of records) {
      const plantId = listed.id
      const plant = held(await getPlantById({ plantId }, moment))
      for (const field of ['name', 'status', 'statusName', 'userKwp', 'address', 'ownerName'] as const)
        expect(plant[field], field).toBe(listed[field])
      // No field of a plant may be left undefined or shown as '--'.
      expect(Object.entries(plant).filter(([, value]) => value === undefined || value === '--')).toEqual([])

      const { records: devices, total: count } = await devicePageByPlantId({ plantId, ...everything }, moment)
      // Devices that produce nothing may lack these fields and then add 0.
      const all = (
        field:
          'userKwp' | 'realTimePower' | 'electricToday' | 'electricMonth' | 'electricYear' | 'electricTotal',
      ) => cents(sum(devices.map((device) => device[field] ?? 0)))
      const statistics = held(getPlantDataById({ plantId }, moment))
      const flow = held(getEnergyFlowChart({ plantId }, moment))
      // Each row holds one figure: first as the list of plants gives it, then from the other
      // answers. Repeating the first for each of the others compares them in one go and names the
      // plant on failure.
      for (const [figure, ...others] of [
        [listed.userKwp, all('userKwp'), statistics.nowKwp, flow.ratedPower],
        [listed.nowKw, all('realTimePower'), statistics.nowPower, flow.realTimePower],
        [listed.todayKwh, all('electricToday'), statistics.todayKwh],
        [listed.monthKwh, all('electricMonth'), statistics.monthKwh],
        [listed.yearKwh, all('electricYear'), statistics.yearKwh],
        [listed.sumKwh, all('electricTotal'), statistics.totalKwh],
      ])
        expect(others, listed.name).toEqual(others.map(() => figure))

      // What is generated less what goes into the battery must equal the load plus the exchange
      // with the grid, which is positive when feeding in: 10 kW made, 2 stored and 5 used leave 3
      // for the grid.
      const charge = flow.batteryChargePower! - flow.batteryDischargePower!
      expect(flow.realTimePower! - charge).toBeCloseTo(flow.loadConsume! + flow.gridFinalAp!, 1)

      const charts = dates.map(([type, dateStr]) =>
        held(getChartDataByPowerPlantId({ plantId, type, dateStr }, moment)),
      )
      const kwh = [listed.todayKwh, listed.monthKwh, listed.yearKwh, listed.sumKwh]
      expect(charts.map(({ plantKwh }) => plantKwh)).toEqual(kwh)
      sumsUp(charts, kwh)

      for (const [type, dateStr] of dates) {
        const query = { plantId, type, dateStr }
        const split = held(getPlantPowerPercentage(query, moment))
        // The chart types count from 1 in the order of `dates`, so day reads index 0.
        expect(split.powerGeneration).toBe(kwh[type - 1])
        agree(split.toGrid + split.toLoad + split.toBattery, split.powerGeneration)
        agree(split.fromGrid + split.fromPv + split.fromBattery, split.powerConsumption)
        if (type === ChartDateType.DAY) continue
        const trend = held(await getPlantTrendCurve(query, moment)).paramListBO.paramListValue
        const trends = trend.map(({ paramValue }) => cents(total(paramValue)))
        // The order is that of the curves in the answer, so swapping two curves there fails here.
        expect(trends).toEqual([
          split.powerGeneration,
          split.fromBattery,
          split.toBattery,
          split.toGrid,
          split.fromGrid,
        ])
      }

      const inverters = held(getEquStatusByPlantId({ plantId }, moment))
      expect(inverters.sumNumber).toBe(listed.deviceStatusOnline)
      // Running and standing by make up the whole, which leaves no room for a third state among
      // the inverters.
      expect(Number(inverters.runCount) + Number(inverters.standByCount)).toBe(inverters.sumNumber)
      expect(Number(inverters.runCount)).toBe(
        devices.filter(({ deviceStatus }) => deviceStatus === DeviceStatus.RUN).length,
      )
      expect(held(deviceCountByPlantId({ plantId }, moment))[0]!.deviceCount).toBe(count)
      expect(new Set(devices.map(({ powerPlantName }) => powerPlantName))).toEqual(new Set([plant.name]))
    }
  })

  it('an inverter is the same in its list, its details, its headline, its charts and its inputs', async () => {
    const moment = here()
    const lists = ['Inverter', 'PCS'].map(async (parentCode) => {
      const { records } = await devicePage({ ...everything, parentCode }, moment)
      expect(records.length).toBe(
        ((await deviceStatusList({ productTypeCode: parentCode }, moment)) as { sumNumber: number })
          .sumNumber,
      )
      return records
    })
    const rows = (await Promise.all(lists)).flat()
    // Two string inverters stand for their kind; the hybrids are all checked.
    const shown: string[] = [inverterSNs.ONE, inverterSNs.SEVEN, ...Object.values(hybridInverterSNs)]
    for (const row of rows.filter(({ sn }) => shown.includes(sn))) {
      const { sn } = row
      const details = held(await getDeviceDetails({ sn }, moment))
      for (const field of [
        'deviceStatus',
        'deviceStatusName',
        'name',
        'pn',
        'powerPlantId',
        'userKwp',
      ] as const)
        expect(details[field], field).toBe(row[field])

      // In the dark only a battery keeps an inverter running.
      const runs = sunny || details.productTypeCode === DeviceType.HYBRID_INVERTER
      expect(details.deviceStatus).toBe(runs ? DeviceStatus.RUN : DeviceStatus.STANDBY)

      const headline = held(await getDeviceStatistics({ sn }, moment))
      const value = (key: string) => Number(headline[key]?.paramValue)
      const figures = [row.realTimePower, row.electricToday, row.fullHour, row.electricTotal]
      // The keys follow the order of `figures`, one for one.
      expect(
        ['ACActivePower', 'dayElectricity', 'fullHourDay', 'totalGeneratingCapacity'].map(value),
      ).toEqual(figures)
      const flow = held(getEnergyFlowDirection({ sn }, moment))
      expect([flow.acActivePower, flow.pvFlow]).toEqual([row.realTimePower, sunny ? 1 : 0])
      // Each tracker's power was rounded before it got here, so the sum may miss the total by a
      // few hundredths.
      const inputs = sum(held(dcParam({ sn }, moment)).map(({ power }) => Number(power)))
      expect(inputs).toBeCloseTo(Number(flow.dcInputPower), 1)

      const query = { sn, dateStr: time.slice(0, 10), dataModelParamKeyList: ['ACActivePower'] }
      const today = held(await getDeviceParamCurve(query, moment))
      expect([today.dailyPowerGen, today.fullHourDay].map(Number)).toEqual([row.electricToday, row.fullHour])
      const { paramValue } = today.paramListBO.paramListValue[0]!
      expect(paramValue[last(paramValue)]).toBe(row.realTimePower)
      // Slots yet to come are null and count as 0, which cannot lift the maximum.
      expect(Math.max(...paramValue.map(Number))).toBeLessThan(row.ratedPower)

      // The day has no bars and is cut off, which shifts the indexes: `bars[0]` is the month and
      // belongs to `kwh[1]`.
      const bars = dates
        .slice(1)
        .map(([type, dateStr]) => held(getDeviceLineChart({ sn, type, dateStr }, moment)))
      const kwh = [row.electricToday, row.electricMonth, row.electricYear, row.electricTotal]
      expect(bars.map((chart) => chart.kwh)).toEqual(kwh.slice(1))
      bars.forEach(({ kwhList }, index) => {
        expect(cents(total(kwhList))).toBe(kwh[index + 1])
        expect(kwhList![last(kwhList)]).toBe(kwh[index])
      })
    }
  })

  it('a battery charges, rests or serves, and all that show it agree', async () => {
    const moment = here()
    for (const sn of Object.values(hybridInverterSNs)) {
      const battery = new Map(
        held(await getBatteryData({ sn }, moment)).map((row) => [row.paramKey, row.paramValue]),
      )
      const flow = held(getEnergyFlowDirection({ sn }, moment))
      const power = Number(battery.get('battPower'))
      // `battPower` is negative while charging, so the sign alone must give the direction that the
      // flow shows.
      expect(Math.sign(power)).toBe(flow.batteryFlow)
      expect(Number(battery.get('battSoc'))).toBe(flow.soc)
      expect(Number(flow.soc)).toBeGreaterThanOrEqual(10)
      expect(Number(flow.soc)).toBeLessThanOrEqual(100)
      const headline = held(await getDeviceStatistics({ sn }, moment))
      const kWh = (key: string) => Number(battery.get(key))
      for (const key of ['dailybattChargeCapacity', 'totalbattChargeCapacity'])
        expect(Number(headline[key]!.paramValue)).toBe(kWh(key))
      const stored = kWh('dailybattChargeCapacity') - kWh('dailybattDischargeQuantity')
      const { batteryCapacity } = held(await getDeviceDetails({ sn }, moment))
      // The charge starts the day at 10 % and moves with what was stored since: 5 kWh in a battery
      // of 10 kWh make 60 %. The comparison allows half a point for rounding.
      expect(flow.soc).toBeCloseTo(10 + (100 * stored) / batteryCapacity!, 0)
    }
  })

  it('a meter counts what its plant exchanges with the grid', () => {
    const moment = here()
    const meter = held(getMeterKwhDetailBySn({ sn: meterSNs.ONE }, moment))
    const split = held(getPlantPowerPercentage({ plantId: stationIDs.STATIONID_THREE, type: 4 }, moment))
    // Forward is what the plant drew from the grid, reverse what it fed in, both since the
    // beginning.
    expect([meter.totalForwardKwh, meter.totalReverseKwh].map(Number)).toEqual([split.fromGrid, split.toGrid])
  })
})

it('at every hour the inverters, their plants and the meter tell one story', async () => {
  const { ONE, TWO, THREE, FOUR } = hybridInverterSNs
  for (const hour of range(24)) {
    const moment = at(`2026-07-15T${String(hour).padStart(2, '0')}:00:00`)
    const flowOf = (plantId: string) => held(getEnergyFlowChart({ plantId }, moment))
    for (const flow of Object.values(stationIDs).map(flowOf)) {
      const stored = flow.batteryChargePower! - flow.batteryDischargePower!
      // Five decimals leave room for the errors of floating point but not for a cent of rounding,
      // so the shown figures themselves must balance.
      expect(flow.realTimePower! - stored).toBeCloseTo(flow.loadConsume! + flow.gridFinalAp!, 5)
    }
    const exchangeOf = (sn: string) => {
      const flow = held(getEnergyFlowDirection({ sn }, moment)) as Required<EnergyFlowDirectionRecord>
      const [grid, load] = [
        flow.gridFlow * Number(flow.gridConnActivePower),
        Number(flow.totalBackupLoadPower),
      ]
      // The flows are -1, 0 or 1 and give the direction, so a charging battery is subtracted from
      // the generated power.
      const made = Number(flow.acActivePower) + flow.batteryFlow * Number(flow.battPower)
      expect(made, `${sn} at ${hour}`).toBeCloseTo(grid + load, 5)
      const plant = flowOf(deviceOf(sn)!.powerPlantId)
      return { grid, load, plantGrid: plant.gridFinalAp!, plantLoad: plant.loadConsume! }
    }
    for (const { grid, load, plantGrid, plantLoad } of [ONE, THREE].map(exchangeOf)) {
      // A product below 0 would mean that the inverter feeds in while its plant draws, or the
      // reverse. These two carry just a part of their plant's load.
      expect(grid * plantGrid, `at ${hour}`).toBeGreaterThanOrEqual(0)
      expect(load).toBeLessThan(plantLoad)
    }
    // Where it is the only one, all of the plant hangs on it.
    for (const { grid, load, plantGrid, plantLoad } of [TWO, FOUR].map(exchangeOf))
      expect([grid, load], `at ${hour}`).toEqual([plantGrid, plantLoad])
    const [meter] = (await devicePage({ ...everything, parentCode: 'Meter' }, moment)).records
    // The meter counts the other way round: drawing from the grid is positive for it and negative
    // for the plant.
    expect(Number(meter!.totalActivePower)).toBeCloseTo(-flowOf(meter!.powerPlantId).gridFinalAp!, 5)
  }
})

it('a battery gives back what it took before the day ends', () => {
  // At the first moment of 2027 the year 2026 is over. A remainder left in the battery each night
  // would add up over the year and exceed the half kWh allowed.
  const moment = at('2027-01-01T00:00:00')
  for (const plantId of Object.values(stationIDs)) {
    const trend = getPlantPowerPercentage({ plantId, type: ChartDateType.YEAR, dateStr: '2026' }, moment)
    const { fromBattery, toBattery } = held(trend)
    expect(fromBattery).toBeCloseTo(toBattery, 0)
  }
})

it("the plants' clocks show the hour of the phone, or it would be night there at noon", async () => {
  vi.stubEnv('TZ', 'Europe/Berlin')
  const plantId = stationIDs.STATIONID_ONE
  for (const time of ['2027-01-01T12:00:00', '2027-07-01T12:00:00']) {
    const { timezone } = held(await getPlantById({ plantId }, at(time)))
    const { timestamp } = getEnergyFlowChart({ plantId }, at(time))
    // Noon on a Berlin phone is 11:00 UTC in winter and 10:00 in summer, yet both must give 04:00
    // UTC, which is noon at +08:00. The timestamp thus carries the phone's hour over to the
    // plant's zone, not the true instant.
    expect([timezone, new Date(timestamp).toISOString()]).toEqual([
      '+08:00',
      `${time.slice(0, 10)}T04:00:00.000Z`,
    ])
  }
})

it('no energy is lost at midnight, nor at the turn of a month or a year', () => {
  for (const [evening, midnight] of [
    ['2026-12-31T23:59:59', '2027-01-01T00:00:00'],
    ['2028-02-29T23:59:59', '2028-03-01T00:00:00'],
  ] as const) {
    const [before, after] = [evening, midnight].map((time) => getStatisticsDataByUserId({}, at(time)))
    // One second apart, so the total must not move, while the day and the month start again from
    // 0.
    expect(after!.totalKwh).toBe(before!.totalKwh)
    expect([after!.dayKwh, after!.monthKwh]).toEqual([0, 0])
  }
})

it('a past day, month and year stay what they were', () => {
  const asked = [
    [ChartDateType.DAY, '2026-12-21'],
    [ChartDateType.MONTH, '2026-11'],
    [ChartDateType.YEAR, '2025'],
  ] as const
  for (const [type, dateStr] of asked) {
    // The same period is asked for twice, half a year apart. The whole answers are compared, so a
    // figure that depends on the present would show.
    const seen = ['2026-12-22T09:00:00', '2027-06-30T18:00:00'].map((time) =>
      getChartDataByUserId({ type, dateStr }, at(time)),
    )
    expect(seen[0]).toEqual(seen[1])
  }
})

it('shows nothing of what is yet to come, nor of the time before the connection', async () => {
  const moment = at('2026-12-31T23:59:59')
  const tomorrow = held(getChartDataByUserId({ type: 1, dateStr: '2027-01-01' }, moment))
  // A day to come has null as its sum, not 0, and not a single point on its curve.
  expect([tomorrow.userKwh, last(tomorrow.powerList)]).toEqual([null, -1])
  const plantId = stationIDs.STATIONID_ONE
  const first = held(getChartDataByPowerPlantId({ type: 2, dateStr: '2023-11', plantId }, moment))
  // The plant was connected late in that November, so four bars have a value and the days before
  // are null.
  expect(first.kwhList!.filter((kwh) => kwh !== null)).toHaveLength(4)
  const curve = held(
    await getDeviceParamCurve(
      {
        sn: inverterSNs.ONE,
        dateStr: dayjs(moment.now).add(1, 'day').format('YYYY-MM-DD'),
        dataModelParamKeyList: ['ACActivePower'],
      },
      moment,
    ),
  )
  const values: ChartValues = curve.paramListBO.paramListValue[0]!.paramValue
  // A device shows the missing sum as '--', where the user's chart has null.
  expect([last(values), curve.dailyPowerGen]).toEqual([-1, '--'])
})
