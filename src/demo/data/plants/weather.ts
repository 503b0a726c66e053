/** Highest and lowest temperature, the sky, the wind's direction and strength; from today on. */
export type ForecastRow = [max: number, min: number, sky: string, direction: string | number, power: string]

export const mainlandForecast: ForecastRow[] = [
  [23, 16, '多云', '无风向', '1-3'],
  [24, 17, '多云', '无风向', '1-3'],
  [25, 18, '多云', '无风向', '1-3'],
  [26, 18, '多云', '无风向', '1-3'],
]

/** The sky by its label. */
export const forecast: ForecastRow[] = [
  [16, 12, 'overcast clouds', 13, '7.23'],
  [13, 10, 'overcast clouds', 34, '4.97'],
  [20, 13, 'overcast clouds', 56, '2.69'],
  [23, 16, 'broken clouds', 25, '1.65'],
  [14, 10, 'scattered clouds', 13, '5.06'],
  [9, 8, 'few clouds', 27, '6.65'],
]
