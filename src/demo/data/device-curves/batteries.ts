import { silentDay, type RecordedDay } from './recordings'

/** State of charge in %, today's first: the batteries are empty. */
export const days: RecordedDay[] = [
  {
    reported: [
      [79, 84],
      [105, 128],
    ],
    series: [],
    battery: [0, 0],
  },
  silentDay,
  { reported: [[0, 108]], series: [], battery: [0, 0] },
]
