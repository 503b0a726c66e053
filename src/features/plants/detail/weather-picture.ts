/** Pictures: clear, clear night, some clouds, some clouds at night, clouds, showers, rain, thunder, snow, fog. */
const byCode: Record<string, [day: number, night: number]> = {
  '01': [0, 1],
  '02': [2, 3],
  '03': [4, 4],
  '04': [4, 4],
  '09': [6, 6],
  '10': [5, 6],
  '11': [7, 7],
  '13': [8, 8],
  '50': [9, 9],
}
/** The first that fits counts: sleet is snow, a thundery shower is thunder. */
const byWord: [words: RegExp, picture: number][] = [
  [/雷|Thunder|Storm/, 7],
  [/雪|冰雹|Snow|Sleet|Hail/, 8],
  [/雾|霾|尘|沙|Fog|Haze|Mist|Dust|Sand/, 9],
  [/阵雨|Shower/, 5],
  [/雨|Rain|Drizzle/, 6],
  [/少云|晴间多云|Partly|FewClouds/, 2],
  [/云|阴|Cloud|Overcast/, 4],
  [/ClearNight/, 1],
  [/晴|Sunny|Clear/, 0],
]

/** The cloud tells the weather by a Chinese word, a code such as "10n" or a name such as "WeatherSunny". */
export function weatherPicture(icon: string | null | undefined): string | undefined {
  const [, code = '', time] = /^(\d\d)([dn])$/.exec(icon ?? '') ?? []
  const picture = code
    ? byCode[code]?.[time === 'n' ? 1 : 0]
    : byWord.find(([words]) => words.test(icon ?? ''))?.[1]
  return picture === undefined ? undefined : `/static/images/station/station/weather-${picture}.svg`
}
