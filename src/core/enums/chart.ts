/**
 * Numbers and names for chart periods, ranks and sizes, where `periodNames` is keyed by the
 * period's number, so that 2 gives 'month' and a new period needs an entry there too.
 */
export const ChartDateType = {
  DAY: 1,
  MONTH: 2,
  YEAR: 3,
  TOTAL: 4,
} as const
export type ChartDateType = (typeof ChartDateType)[keyof typeof ChartDateType]

/** What texts and tables call a period. */
export const periodNames = {
  [ChartDateType.DAY]: 'day',
  [ChartDateType.MONTH]: 'month',
  [ChartDateType.YEAR]: 'year',
  [ChartDateType.TOTAL]: 'total',
} as const

/**
 * The first rank is 0, so a truthiness test would take it for a missing one.
 */
export const ChartRank = {
  USER_CHART_RANK: 0,
  STATION_CHART_RANK: 1,
  DEVICE_CHART_RANK: 2,
  LOCAL_DEBUG_CHART_RANK: 3,
  WEATHER_CHART_RANK: 4,
  METER_CHART_RANK: 5,
  HYBRID_INVERTER_BATTERY: 6,
} as const
export type ChartRank = (typeof ChartRank)[keyof typeof ChartRank]

export const ChartSize = {
  VERTICAL: 300,
  HORIZONTAL: 470,
} as const
export type ChartSize = (typeof ChartSize)[keyof typeof ChartSize]
