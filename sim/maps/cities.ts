/*
 * Gives the simulated map its places: a fixed list of cities, and a lookup that turns any point
 * into an address. The lookup picks the nearest city, however far away, and takes province and
 * country from its entry. Names come out in Chinese or English, with the one known name where
 * there is no Chinese one.
 */
import { minBy } from 'es-toolkit'
import type { GeoAddress } from '@/core/records/place'
import { chineseOrEnglish } from '@/demo/labels'

/** Names as "English|Chinese" where both are known here. */
type City = [name: string, country: string, latitude: number, longitude: number, province?: string]

/** What the simulated map finds by name, and what a point's place is called after. */
export const cities: City[] = [
  ['Beijing|北京市', 'CN', 39.91, 116.4],
  ['Shanghai|上海市', 'CN', 31.23, 121.47],
  ['Suzhou|苏州市', 'CN', 31.3, 120.58, 'Jiangsu|江苏省'],
  ['Hangzhou|杭州市', 'CN', 30.27, 120.16, 'Zhejiang|浙江省'],
  ['Guangzhou|广州市', 'CN', 23.13, 113.26, 'Guangdong|广东省'],
  ['Shenzhen|深圳市', 'CN', 22.54, 114.06, 'Guangdong|广东省'],
  ['Chengdu|成都市', 'CN', 30.57, 104.07, 'Sichuan|四川省'],
  ['Wuhan|武汉市', 'CN', 30.59, 114.31, 'Hubei|湖北省'],
  ['Harbin|哈尔滨市', 'CN', 45.8, 126.53, 'Heilongjiang|黑龙江省'],
  ['Urumqi|乌鲁木齐市', 'CN', 43.83, 87.62, 'Xinjiang|新疆'],
  ['Berlin', 'DE', 52.52, 13.4],
  ['Hamburg', 'DE', 53.55, 9.99],
  ['Cologne', 'DE', 50.94, 6.96, 'North Rhine-Westphalia'],
  ['Munich|慕尼黑', 'DE', 48.14, 11.58, 'Bavaria|巴伐利亚州'],
  ['Vienna', 'AT', 48.21, 16.37],
  ['Salzburg', 'AT', 47.8, 13.05],
  ['Zurich', 'CH', 47.38, 8.54],
  ['Paris', 'FR', 48.86, 2.35],
  ['Lyon', 'FR', 45.76, 4.84],
  ['Bordeaux', 'FR', 44.84, -0.58],
  ['Marseille', 'FR', 43.3, 5.37],
  ['Rome', 'IT', 41.9, 12.5],
  ['Milan', 'IT', 45.46, 9.19],
  ['Naples', 'IT', 40.85, 14.27],
  ['Madrid', 'ES', 40.42, -3.7],
  ['Barcelona', 'ES', 41.39, 2.17],
  ['Seville', 'ES', 37.39, -5.98],
  ['Lisbon', 'PT', 38.72, -9.14],
  ['Porto', 'PT', 41.15, -8.61],
  ['Amsterdam', 'NL', 52.37, 4.9],
  ['Brussels', 'BE', 50.85, 4.35],
  ['London', 'GB', 51.51, -0.13],
  ['Manchester', 'GB', 53.48, -2.24],
  ['Dublin', 'IE', 53.35, -6.26],
  ['Copenhagen', 'DK', 55.68, 12.57],
  ['Oslo', 'NO', 59.91, 10.75],
  ['Stockholm', 'SE', 59.33, 18.07],
  ['Helsinki', 'FI', 60.17, 24.94],
  ['Warsaw', 'PL', 52.23, 21.01],
  ['Prague', 'CZ', 50.08, 14.44],
  ['Budapest', 'HU', 47.5, 19.04],
  ['Bucharest', 'RO', 44.43, 26.1],
  ['Athens', 'GR', 37.98, 23.73],
  ['Kyiv', 'UA', 50.45, 30.52],
  ['Istanbul', 'TR', 41.01, 28.98],
  ['Ankara', 'TR', 39.93, 32.86],
  ['Moscow', 'RU', 55.76, 37.62],
  ['Novosibirsk', 'RU', 55.03, 82.92],
  ['Dubai', 'AE', 25.2, 55.27],
  ['Riyadh', 'SA', 24.71, 46.68],
  ['Cairo', 'EG', 30.04, 31.24],
  ['Casablanca', 'MA', 33.57, -7.59],
  ['Lagos', 'NG', 6.52, 3.38],
  ['Nairobi', 'KE', -1.29, 36.82],
  ['Johannesburg', 'ZA', -26.2, 28.05],
  ['Cape Town', 'ZA', -33.92, 18.42],
  ['Karachi', 'PK', 24.86, 67.01],
  ['Delhi', 'IN', 28.61, 77.21],
  ['Mumbai', 'IN', 19.08, 72.88],
  ['Bangkok', 'TH', 13.76, 100.5],
  ['Hanoi', 'VN', 21.03, 105.85],
  ['Singapore', 'SG', 1.35, 103.82],
  ['Jakarta', 'ID', -6.21, 106.85],
  ['Manila', 'PH', 14.6, 120.98],
  ['Seoul', 'KR', 37.57, 126.98],
  ['Busan', 'KR', 35.18, 129.08],
  ['Tokyo', 'JP', 35.68, 139.69],
  ['Osaka', 'JP', 34.69, 135.5],
  ['Sydney', 'AU', -33.87, 151.21],
  ['Perth', 'AU', -31.95, 115.86],
  ['Auckland', 'NZ', -36.85, 174.76],
  ['New York', 'US', 40.71, -74.01],
  ['Chicago', 'US', 41.88, -87.63],
  ['Houston', 'US', 29.76, -95.37],
  ['Los Angeles', 'US', 34.05, -118.24],
  ['Toronto', 'CA', 43.65, -79.38],
  ['Vancouver', 'CA', 49.28, -123.12],
  ['Mexico City', 'MX', 19.43, -99.13],
  ['Bogotá', 'CO', 4.71, -74.07],
  ['São Paulo', 'BR', -23.55, -46.63],
  ['Recife', 'BR', -8.05, -34.88],
  ['Buenos Aires', 'AR', -34.6, -58.38],
  ['Santiago', 'CL', -33.45, -70.67],
]

/** Named after the nearest of the cities, in the user's language as far as it is known. */
export function placeNear(lat: number, lng: number, lang: string): GeoAddress {
  const radian = Math.PI / 180
  // The `!` holds as long as the list is not empty. Most cities have no province, which then
  // becomes an empty text.
  const [name, code, , , province = ''] = minBy(cities, ([, , latitude, longitude]) => {
    // Brings the difference in longitude into -180 to 180, so that cities across the date line
    // count as near. From longitude -175 to Auckland at 174.76 it is 889.76 % 360 - 180 = -10.24
    // degrees, not 349.76. The cosine shrinks it, as degrees of longitude get narrower towards the
    // poles: at latitude 60 they count half.
    const across = (((longitude - lng + 540) % 360) - 180) * Math.cos(lat * radian)
    // A distance in degrees on a flat map, good for ranking cities but not a length.
    return Math.hypot(latitude - lat, across)
  })!
  const isChinese = chineseOrEnglish(lang) === 'zh_CN'
  // "Munich|慕尼黑" gives its first part in English and its last in Chinese. "Berlin" has a single
  // part, which is both first and last, so it serves either language.
  const say = (names: string) => names.split('|').at(isChinese ? -1 : 0) ?? ''
  // Turns the code into a name, such as DE into Germany, and falls back to the code itself.
  const country = new Intl.DisplayNames(isChinese ? 'zh-CN' : 'en', { type: 'region' }).of(code) ?? code
  // The text is already in the user's language, so it also serves as the key.
  const named = (text: string) => ({ i18nName: text, nameKey: text })
  // The coordinates are those asked for, not the city's. Empty parts are dropped from the
  // formatted address, so Berlin gives "Berlin Germany" without a double space, and Munich "Munich
  // Bavaria Germany".
  return {
    country: named(country),
    province: named(say(province)),
    city: named(say(name)),
    district: named(''),
    formattedAddress: [say(name), say(province), country].filter(Boolean).join(' '),
    lat,
    lng,
  }
}
