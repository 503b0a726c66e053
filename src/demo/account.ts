/*
 * Answers the account requests of the demo: menus, buttons, user, time zone, dictionaries and
 * alarm pages. Handlers that depend on language or time get them from the `DemoMoment` passed as
 * second argument. Menus and dictionaries are kept as short rows and grow into full records on
 * each call. Their ids come from `recordId` with a family number and a position, so moving a row
 * changes the ids of the rows behind it.
 */
import type { DemoMoment } from '@/core/http/endpoint'
import { UserRole } from '@/core/enums'
import type { DictEntry } from '@/core/records/dictionary'
import type { UserInfoRecord } from '@/core/records/user'
import type { MenuRecord } from '@/core/session/users-store'
import { settings } from '@/core/settings/settings'
import { noAnswer, nothing, paged } from './answers'
import { buttons } from './data/account/buttons'
import { dictionaries, priceLimits, retired, type DictionaryRow } from './data/account/dictionaries'
import { menus, type MenuRow } from './data/account/menus'
import { installer, written } from './data/plants/plants'
import { chineseOrEnglish, labelsOf } from './labels'
import { demoUserId, recordId } from './world'

/** Goes back to the cloud as it came: a number would lose its last digits. */
const appId = '1681654280392097797' as never

/**
 * Builds one level and calls itself for the children. `numbers` is an object so that all levels
 * advance the same counter; its default is made afresh for each outer call, which gives the same
 * ids every time. `type` is the depth, held at 3 from the third level down, where `sort` is null.
 */
function menuTree(
  rows: MenuRow[],
  parent?: { id: string; url: string },
  type = 1,
  numbers = { next: 1 },
): MenuRecord[] {
  return rows.map(([permission, name, url, children = []], index) => {
    // Taken before the children are built, so a parent comes before its children: a first menu
    // with two leaves takes 1, 2 and 3, and the next menu 4.
    const number = numbers.next++
    const id = recordId(1, number)
    return {
      id,
      name,
      i18nKey: `solvane.server.sys.menu.name.${number.toString(16).padStart(32, '0')}.000001`,
      pid: parent?.id ?? '0',
      parentUrl: parent?.url ?? null,
      sort: type === 3 ? null : index + 1,
      url,
      isFrame: 0,
      type,
      status: 1,
      permission,
      tenantId: '000001',
      remark: null,
      clientType: 2,
      platformType: 3,
      appId,
      createdTime: '2023-09-06T15:37:37.000+08:00',
      childrenList: menuTree(children, { id, url }, Math.min(type + 1, 3), numbers),
      lang: null,
    }
  })
}

export const getMenuByUserId = () => [{ clientType: 2, menuList: menuTree(menus) }]

/**
 * A copy, so that a caller who changes the list leaves the demo data alone.
 */
export const getButtonByUserId = () => [...buttons]

export const logout = () => null

/** The demo account, whatever user is asked for. */
export async function getUserInfo(_body: unknown, { lang }: DemoMoment): Promise<UserInfoRecord> {
  // A label that is missing becomes an empty text, which keeps both names strings.
  const { role = '', user = '' } = await labelsOf('account', lang)
  return {
    id: demoUserId,
    userName: user,
    nickname: user,
    employeeNo: null,
    phone: '13800138000',
    email: null,
    imgUrl: `${settings.objectStorageUrl}/service/user/userImg/userImg.png`,
    country: null,
    province: null,
    city: null,
    district: null,
    address: null,
    qqNo: null,
    wxNo: null,
    openId: null,
    miniOpenId: null,
    appleOpenId: null,
    userStatus: 1,
    alarmNotifyFlag: 0,
    organizationId: installer.id,
    orgName: written(installer.name, lang),
    tenantId: '000008',
    remark: null,
    roleId: recordId(3, 1),
    roleKey: UserRole.TENANT,
    roleName: role,
    i18nKey: null,
    createdTime: '2023-09-20 17:24:29',
    parentOrganizationId: null,
    parentOrganizationName: null,
    guestUserId: null,
  }
}

/** Empty dates leave the charts on the phone's own date, which the demo data follows. */
export const timezone = () => ({
  target: demoUserId,
  yearStr: '',
  yearMonthStr: '',
  dateStr: '',
  dateTimeStr: '2023-12-07 15:01:37',
  timestamp: 1701932497000,
  offsetStr: '+08:00',
  timeZoneStr: 'GMT+08:00',
})

interface EntryOptions {
  /**
   * The first argument of `recordId`. Dictionaries take 10 and up by their place, price limits 20,
   * so an eleventh dictionary would share the family of the price limits.
   */
  family: number
  /**
   * Counted from 0. The entry's id uses `index + 1`, as 0 is the id of the dictionary itself, the
   * `pid` of its entries.
   */
  index: number
  dictValue: number | string
  row: DictionaryRow
  lang: string
  /**
   * Given for price limits only. It also keeps the entry active when its label is among the
   * retired ones.
   */
  attribute?: string
}

/**
 * Turns a row of Chinese label, English label and key into a full record. Retirement is looked up
 * by the Chinese label whatever the language, so rewording that label in one list alone would
 * bring the entry back to status 1.
 */
function dictEntry({
  family,
  index,
  dictValue,
  row: [zh_CN, en_US, key],
  lang,
  attribute,
}: EntryOptions): DictEntry {
  return {
    id: recordId(family, index + 1),
    pid: recordId(family, 0),
    dictKey: null,
    dictValue,
    i18nKey: `solvane.server.sys.${key}`,
    description: null,
    sort: null,
    colour: null,
    dictStatus: retired.includes(zh_CN) && !attribute ? 0 : 1,
    tenantId: null,
    remark: null,
    createdTime: '2023-06-12 10:24:05',
    createdById: recordId(4, 1),
    updatedTime: null,
    updatedById: recordId(4, 1),
    delFlag: 0,
    labelName: chineseOrEnglish(lang) === 'zh_CN' ? zh_CN : en_US,
    attribute: attribute ?? null,
  }
}

export function getDictDetailByLabelName({ dictKey }: { dictKey: string }, { lang, now }: DemoMoment) {
  // The place among the keys serves twice: -1 means no such dictionary, and any other number sets
  // the id family.
  const number = Object.keys(dictionaries).indexOf(dictKey)
  if (number < 0) return noAnswer(now)
  // The cloud sends codes as text in some answers and as numbers in others.
  const asText = dictKey === 'monetaryUnit' || chineseOrEnglish(lang) === 'en_US'
  // Values count from 1. The seventh currency is "7" in every language, while the seventh row of
  // another dictionary is the number 7 in Chinese and "7" otherwise.
  const entries = dictionaries[dictKey]!.map((row, index) =>
    dictEntry({ family: 10 + number, index, dictValue: asText ? String(index + 1) : index + 1, row, lang }),
  )
  // The page size is set here; one sent with the request isn't read.
  return paged(entries, { pageSize: 100 })
}

export const getDictDetailFirstPage = getDictDetailByLabelName

/**
 * Here the value comes from the row, not from its position, and the limit travels in `attribute`.
 * Labels have to match those of `monetaryUnit` in both languages, for they are what ties a limit
 * to its currency.
 */
export const selectElectricityPriceDict = (_body: unknown, { lang }: DemoMoment) => ({
  internal: true,
  dictList: priceLimits.map(({ value, limit, label }, index) =>
    dictEntry({ family: 20, index, dictValue: value, row: label, lang, attribute: limit }),
  ),
})

/**
 * An empty list of `never` fits wherever a page of some record type is expected.
 */
export const getAlarmPage = () => paged<never>([])
export const getAlarmHistoryDate = getAlarmPage

export const getInteriorParent = nothing
export const getPushButtonSign = nothing
export const pushButtonSwitchover = nothing
export const queryGeneralSettingsInfo = nothing
