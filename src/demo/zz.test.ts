/*
 * Prints what the demo's handlers answer at two fixed moments, for reading by eye, as nothing is
 * asserted. Each pass goes from the user's totals to the plants, then to devices, meters,
 * parameters and weather, and hands every handler the same `m`, so that all answers belong to one
 * moment.
 */
import { it } from 'vitest'
import { getStatisticsDataByUserId, getPowerCapacityByUserId } from './overview'
import { getChartDataByUserId } from './charts'
import {
  getAppPlantMatrix,
  getEnergyFlowChart,
  getPlantPowerPercentage,
  getPlantWeatherMoreV1,
} from './plants'
import { devicePage } from './devices'
import { getBatteryData, getDeviceStatistics, dcParam, acParam } from './inverters'
import { getMeterKwhDetailBySn, realTimeData } from './meters'
import { getParamGroupList } from './params'
import { hybridInverterSNs, inverterSNs, meterSNs } from './world'
it('x', async () => {
  // Without a zone these texts are read as local time, so both stay midday and evening on any
  // machine.
  for (const t of ['2026-12-22T12:30:00', '2026-12-22T19:00:00']) {
    const m = { lang: 'en_US', now: new Date(t) }
    console.time('first')
    console.log(getStatisticsDataByUserId({}, m), getPowerCapacityByUserId({}, m))
    console.timeEnd('first')
    // Not like for like: the first timing also covers `getPowerCapacityByUserId` and the printing.
    console.time('again')
    getStatisticsDataByUserId({}, m)
    console.timeEnd('again')
    console.log(getChartDataByUserId({ type: 4, dateStr: '' }, m))
    // The ids in this page feed the two per-plant tables below, so a plant beyond the first ten
    // would not appear there.
    const l = await getAppPlantMatrix({ pageNo: 1, pageSize: 10 }, m)
    console.table(
      l.records.map(({ name, userKwp, nowKw, todayKwh, monthKwh, yearKwh, sumKwh, fillTime }) => ({
        name,
        userKwp,
        nowKw,
        todayKwh,
        monthKwh,
        yearKwh,
        sumKwh,
        fillTime,
      })),
    )
    console.table(
      l.records.map(({ id }) => getEnergyFlowChart({ plantId: id }, m)),
      ['realTimePower', 'batteryStatus', 'batteryPower', 'soc', 'gridFinalAp', 'loadConsume'],
    )
    console.table(
      l.records.map(({ id }) => getPlantPowerPercentage({ plantId: id, type: 2, dateStr: '2026-12' }, m)),
    )
    console.time('list')
    const d = await devicePage({ pageNo: 1, pageSize: 10, parentCode: 'PCS' }, m)
    console.timeEnd('list')
    console.table(d.records, ['realTimePower', 'electricToday', 'electricMonth', 'electricTotal', 'fullHour'])
    const sn = hybridInverterSNs.ONE
    console.log(
      JSON.stringify(await getBatteryData({ sn }, m)),
      JSON.stringify(dcParam({ sn: inverterSNs.ONE }, m)),
      JSON.stringify(await acParam({ sn: inverterSNs.ONE }, m)),
      JSON.stringify(await getDeviceStatistics({ sn }, m)),
    )
    console.log(
      getMeterKwhDetailBySn({ sn: meterSNs.ONE }, m),
      JSON.stringify(await realTimeData({ sn: meterSNs.ONE }, m)),
    )
    // Awaited one by one, which keeps the hybrid inverter's groups ahead of the other's. A missing
    // label adds nothing after the value.
    for (const s of [sn, inverterSNs.ONE])
      for (const g of await getParamGroupList({ sn: s }, m))
        console.log(
          g.i18nKey,
          '|',
          g.paramList.map((p) => `${p.paramName}: ${p.paramValue}${p.label ?? ''}`).join('; '),
        )
    console.log(await getPlantWeatherMoreV1({}, m))
  }
})
