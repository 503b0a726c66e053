/*
 * Answers the address pickers and turns place names back into codes, both from one nested tree of
 * places. A picker request names a level and the codes chosen above it, and the walk goes down the
 * tree along those codes. The reverse lookup goes down by name in either language.
 */
import type { AddressOption, AddressQuery } from '@/core/records/place'
import type { PlantForm } from '@/core/records/plant'
import { chineseOrEnglish } from '@/demo/labels'
import type { Call, Routes } from '../call'

interface Place {
  code: string
  chinese: string
  english: string
  within?: Place[]
}
const place = (code: string, chinese: string, english: string, within?: Place[]): Place => ({
  ...{ code, chinese, english, within },
})

/** Where the plants of this world stand, and where a new one can. */
const countries: Place[] = [
  place('156', '中国', 'China', [
    place('156320000', '江苏省', 'Jiangsu', [
      place('156320500', '苏州市', 'Suzhou', [
        place('156320506', '吴中区', 'Wuzhong'),
        place('156320507', '相城区', 'Xiangcheng'),
        place('156320509', '吴江区', 'Wujiang'),
      ]),
    ]),
    place('156330000', '浙江省', 'Zhejiang', [
      place('156330100', '杭州市', 'Hangzhou', [place('156330106', '西湖区', 'Xihu')]),
    ]),
  ]),
  place('276', '德国', 'Germany', [
    place('27609', '巴伐利亚州', 'Bavaria', [
      place('27609162', '慕尼黑', 'Munich'),
      place('27609761', '奥格斯堡', 'Augsburg'),
    ]),
  ]),
]

const levels = ['countryCode', 'provinceCode', 'cityCode', 'districtCode'] as const

function options({ body, lang }: Call<AddressQuery>): AddressOption[] {
  const type = Number(body.type)
  let found: Place[] | undefined = countries
  // The type is the number of levels already chosen. Type 0 takes no step and lists the countries;
  // type 2 with codes 156 and 156320000 steps twice and lists Suzhou. An unknown code makes the
  // result undefined, and the remaining steps keep it so.
  for (const level of levels.slice(0, type)) found = found?.find(({ code }) => code === body[level])?.within
  if (!found?.length) return []
  const isChinese = chineseOrEnglish(lang) === 'zh_CN'
  // The entry without restriction comes first with a null code, and only where there are places to
  // choose from: below Munich the answer is an empty list.
  return [
    { name: isChinese ? '不限' : 'No restriction', code: null, type, i18nKey: null },
    ...found.map(({ code, chinese, english }) => ({
      ...{ name: isChinese ? chinese : english, code, type, i18nKey: null },
    })),
  ]
}

/** The codes of a plant whose form has only the names of its place. */
export function regionCodes({ country, province, city, district }: PlantForm) {
  const codes: Partial<Record<(typeof levels)[number], string>> = {}
  let within: Place[] | undefined = countries
  for (const [index, name] of [country, province, city, district].entries()) {
    // Each name is sought only inside the place found before it. Once one is missing, it and the
    // levels below get an empty code: Germany, Bavaria, Munich without a district gives 276,
    // 27609, 27609162 and ''.
    const found: Place | undefined = within?.find((one) => name && [one.chinese, one.english].includes(name))
    codes[levels[index]!] = found?.code ?? ''
    within = found?.within
  }
  return codes
}

export const routes: Routes = { getAddressMessageApi: options }
