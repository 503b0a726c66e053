/** A day on a grid of ten minutes; positions count its labels from "00:00". */
export interface RecordedDay {
  /** Where the device reported. What a series doesn't hold there is 0. */
  reported: [from: number, to: number][]
  series: { first: number; values: number[] }[]
  /** Charged and discharged, kWh; null when the device was silent. */
  battery: [charged: number, discharged: number] | null
}

/** Energy in kWh a month, of an inverter of this power. */
export interface RecordedYear {
  ratedPower: number
  months: number[]
}

export const silentDay: RecordedDay = { reported: [], series: [], battery: null }
