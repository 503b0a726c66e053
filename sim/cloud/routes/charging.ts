/*
 * Answers the app's questions about a charging pile and its charge in the simulated cloud.
 * Starting puts a new charge into the world's map under the charger's serial number, and stopping
 * changes that stored object in place. The status route calls followCharge with the current time
 * before it reads anything from the charge, whereas the result route reads the charge as stored.
 * Hours and energy are derived from the begin and end times on each request.
 */
import dayjs from 'dayjs'
import type { ChargingPileStatusInfo, ChargingResultInfo } from '@/core/records/charging'
import { Refusal, type Call, type Routes } from '../call'
import { charges, chargerStatus, followCharge, type Charge } from '../charges'
import { newId } from '../world'
import { details } from './devices'

const CHARGERS = '/device/chargingPiles'
const POWER = 7

/** A minute counts as an hour: nobody waits for a battery. */
const hoursOf = ({ begin, end }: Charge) => Number(((end - begin) / 60_000).toFixed(2))
/**
 * Takes the rounded hours, so amount and time shown agree: 90 seconds give 1.5 hours and 10.5.
 */
const energyOf = (charge: Charge) => Number((hoursOf(charge) * POWER).toFixed(2))

export const routes: Routes = {
  [`${CHARGERS}/getChargingParamList`]: async (
    call: Call<{ sn: string }>,
  ): Promise<ChargingPileStatusInfo | null> => {
    const { world, body, now } = call
    const device = await details(call)
    if (!device) return null
    const charge = followCharge(world, body.sn, now)
    const isCharging = charge?.state === 'charging'
    return {
      deviceStatus: chargerStatus(world, body.sn),
      sn: device.sn,
      name: device.name,
      ratedPower: device.ratedPower ? Number(device.ratedPower) : null,
      chargedAmount: isCharging ? energyOf(charge) : null,
      chargingActualCurrent: isCharging ? 31.8 : null,
      chargingActualVoltage: isCharging ? 228.4 : null,
      chargingActualPower: isCharging ? POWER : null,
      chargedTime: isCharging ? hoursOf(charge) : null,
    }
  },
  [`${CHARGERS}/operateCharging`]: ({ world, body, now }: Call<{ sn: string; actionCode: number }>): null => {
    const { sn, actionCode } = body
    const charge = charges(world).get(sn)
    // Zero starts a charge and replaces any earlier one of this charger. Begin and end are equal,
    // so the new charge counts 0 hours.
    if (!actionCode) {
      const time = now.getTime()
      charges(world).set(sn, { id: newId(world), state: 'starting', begin: time, end: time })
    } else if (charge?.state === 'charging') Object.assign(charge, { state: 'over', end: now.getTime() })
    else throw new Refusal('当前未在充电', 'The charger is not charging')
    return null
  },
  [`${CHARGERS}/getChargingResult`]: ({ world, body }: Call<{ sn: string }>): ChargingResultInfo | null => {
    const charge = charges(world).get(body.sn)
    if (!charge) return null
    const end = dayjs(charge.end)
    // The start is counted back from the end in scaled hours, not taken from begin, so that it
    // fits chargedTime: 90 seconds ending at 12:00:00 show a start at 10:30:00.
    return {
      equipmentSn: body.sn,
      chargingStartTime: end.subtract(hoursOf(charge), 'hour').format('YYYY-MM-DD HH:mm:ss'),
      chargingEndTime: end.format('YYYY-MM-DD HH:mm:ss'),
      chargedTime: hoursOf(charge),
      chargedAmount: energyOf(charge),
    }
  },
}
