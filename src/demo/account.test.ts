/*
 * Calls the demo account's answers directly, without HTTP, and checks what has to agree between
 * records: parents with children, currencies with price limits, names with the language asked for.
 * The counts and orders written here mirror the demo data, so a menu, button or currency added
 * there has to be added here too.
 */
import { expect, it } from 'vitest'
import {
  getButtonByUserId,
  getDictDetailByLabelName,
  getMenuByUserId,
  getUserInfo,
  selectElectricityPriceDict,
} from './account'

/**
 * The date has no offset, so it is noon in whatever time zone the tests run.
 */
const moment = (lang: string) => ({ lang, now: new Date('2026-12-22T12:00:00') })

interface Node {
  id: string
  pid: string
  url: string
  parentUrl: string | null
  permission: string
  childrenList: Node[]
}

it('the menu tree holds together and grants the five tabs', () => {
  const top = getMenuByUserId()[0]!.menuList as unknown as Node[]
  const all: Node[] = []
  const walk = (nodes: Node[], parent?: Node) => {
    for (const node of nodes) {
      // A top node has no parent: its `pid` is "0" and its `parentUrl` null.
      expect([node.pid, node.parentUrl]).toEqual([parent?.id ?? '0', parent?.url ?? null])
      all.push(node)
      walk(node.childrenList, node)
    }
  }
  walk(top)
  expect(top.map(({ url }) => url.split('/')[1])).toEqual(['overview', 'station', 'alarm', 'service', 'my'])
  expect(all).toHaveLength(30)
  // As many different ids as nodes: the numbering must run on through all branches, not start
  // again in each.
  expect(new Set(all.map(({ id }) => id)).size).toBe(30)
})

it('the buttons leave out what the demo site has not', () => {
  const buttons = getButtonByUserId()
  expect(new Set(buttons).size).toBe(66)
  expect(buttons).toContain('ParamerterSettingPermission')
  for (const code of ['MyUserManage', 'MyModifyPassword', 'NotificationCenter'])
    expect(buttons).not.toContain(code)
})

it('the account has its names in the language of the user, and holds no password', async () => {
  const [korean, russian] = await Promise.all(['ko_KR', 'ru_RU'].map((lang) => getUserInfo({}, moment(lang))))
  expect(korean).toMatchObject({ roleName: '데모 계정', userName: '데모 발전소' })
  expect(russian).toMatchObject({ roleName: 'Демо-аккаунт', userName: 'Демо-станция' })
  // Joining all values also covers `orgName`, which is translated separately from the role and the
  // user name.
  expect(Object.values(russian!).join()).not.toMatch(/\p{Script=Han}/u)
  expect(korean).not.toHaveProperty('password')
})

it('dictionaries speak Chinese or English, and every currency finds its price limit', () => {
  for (const [lang, yuan] of [
    ['zh_TW', '元'],
    ['pt_BR', 'CNY'],
  ] as const) {
    const units = getDictDetailByLabelName({ dictKey: 'monetaryUnit' }, moment(lang))
    // Narrows the type to the page of records, besides stopping at a missing dictionary.
    if ('code' in units) throw new Error('no dictionary')
    expect(units.records.at(-1)).toMatchObject({ dictValue: '7', labelName: yuan })
    const prices = selectElectricityPriceDict({}, moment(lang)).dictList
    // Currency and limit are paired by label alone. A label spelt differently in one list gives
    // undefined here and fails the comparison below.
    const limits = units.records.map(
      (unit) => prices.find((price) => price.labelName === unit.labelName)?.attribute,
    )
    expect(limits).toEqual(['30', '3', '30', '3', '3', '3', '3'])
  }
  // "constructor" is a name that every plain object inherits; it must not pass for a dictionary.
  for (const dictKey of ['deviceStatus', 'constructor']) {
    expect(getDictDetailByLabelName({ dictKey }, moment('zh_CN'))).toMatchObject({ success: false })
  }
})
