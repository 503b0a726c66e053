/*
 * Drives useRecipients with a reactive pair of channel flags and a mocked account lookup. Each
 * test fills rows through setUp and then reads receivers(), which gives either the records to save
 * or the translation key of what is wrong. The signed-in user and the site come from stores that
 * are made anew before each test.
 */
import { effectScope, reactive } from 'vue'
import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, describe, expect, it, vi } from 'vitest'
import { getUserInfoByEqualKeyApi } from '@/api/user'
import { ServerSite } from '@/core/enums'
import { useLocaleStore } from '@/core/locale/locale-store'
import { useUsersStore } from '@/core/session/users-store'
import { CONTACT, USER } from './recipients'
import { useRecipients } from './use-recipients'

vi.mock('@/api/user')

const users: Record<string, { id: string; userName: string; phone: string; email: null }> = {
  ann: { id: '1', userName: 'ann', phone: '13900000001', email: null },
  bob: { id: '2', userName: 'bob', phone: '13900000002', email: null },
}
const envelope = { success: true, message: '', code: 10000, timestamp: 0 }

beforeEach(() => {
  setActivePinia(createPinia())
  // A name without an entry is a successful answer with a null result, which must stay different
  // from a request that fails.
  vi.mocked(getUserInfoByEqualKeyApi).mockImplementation(async ({ equalKey }) => ({
    ...envelope,
    result: users[equalKey] ?? null,
  }))
  // Makes bob the signed-in user, so his contact counts as proven and ann's doesn't.
  useUsersStore().userInformation.id = '2'
})

function setUp(flags = { smsPushFlag: false, emailPushFlag: true }) {
  const channels = reactive(flags)
  // useRecipients takes the current effect scope as the owner of its rows, so it has to run inside
  // one.
  const recipients = effectScope().run(() => useRecipients(() => channels))!
  const add = (source: number) => {
    recipients.append()
    const recipient = recipients.recipientList.at(-1)!
    recipient.choose(source)
    return recipient
  }
  return { ...recipients, channels, add }
}
const notice = (name: string) => `solvane.app.alarm.alarmnotice.${name}`
const stored = { phone: '1', phoneVerified: true, email: '', emailVerified: false }

it('sends the account of the name that stands there now, in each row its own', async () => {
  const { add, remove, receivers } = setUp({ smsPushFlag: true, emailPushFlag: true })
  const [first, second, third] = [add(USER), add(USER), add(USER)]
  first.fields.userName = 'ann'
  second.fields.userName = 'ann'
  // Both rows have found ann by now; the second is then renamed without waiting, so receivers()
  // itself must wait for bob.
  await Promise.all([first.accountProblem(), second.accountProblem()])
  second.fields.userName = 'bob'
  remove(first)
  // The third row still has no name, and one bad row holds back the whole list.
  expect(await receivers()).toBe(notice('enterAssociatedUser'))
  remove(third)
  // The user's own number needs no proof.
  expect(await receivers()).toEqual([
    { userId: '2', phone: '13900000002', phoneVerified: true, email: '', emailVerified: true },
  ])

  second.fields.userName = 'nobody'
  expect(await receivers()).toBe(notice('enterAssociatedUser'))
  // From here the lookup rejects, which must read as a network error and not as an unknown name.
  vi.mocked(getUserInfoByEqualKeyApi).mockRejectedValue(new Error('offline'))
  second.fields.userName = 'ann'
  expect(await receivers()).toBe('solvane.app.common.layout.networkError')
})

describe('a typed contact', () => {
  it('must be reached by what is sent', async () => {
    const { channels, add, receivers, recipientList } = setUp({ smsPushFlag: true, emailPushFlag: false })
    const contact = add(CONTACT)
    expect(await receivers()).toBe(notice('enterPhoneOrEmail'))
    contact.prove('phone', '13900000009')
    expect(await receivers()).toMatchObject([{ phone: '13900000009', phoneVerified: true }])
    // With only email on, a new row is asked for an address alone, so the proven phone number no
    // longer helps.
    Object.assign(channels, { smsPushFlag: false, emailPushFlag: true })
    expect(await receivers()).toBe(notice('enterEmailTips'))
    // Proven for the one source, not for the other.
    contact.choose(USER)
    contact.choose(CONTACT)
    expect(contact.contact.value.phone).toBe('')
    expect(recipientList).toHaveLength(1)
  })

  it('has an address on the International site', async () => {
    // Has to come before setUp, because useRecipients reads the site once, when it is called.
    useLocaleStore().serverSite = ServerSite.INTERNATIONAL_STATION
    const { append, add, receivers } = setUp()
    append({ ...stored, email: 'a@b.c', emailVerified: true })
    const contact = add(CONTACT)
    contact.prove('phone', '2')
    expect(await receivers()).toBe(notice('enterEmailTips'))
    contact.prove('email', 'd@e.f')
    // The stored row keeps its phone number '1' although International doesn't show it; the new
    // row loses its '2'.
    expect(await receivers()).toMatchObject([
      { phone: '1', email: 'a@b.c' },
      { phone: '', phoneVerified: false, email: 'd@e.f' },
    ])
  })
})

it('keeps whoever is stored, also without a type or a name; rows without a source go', async () => {
  const { append, receivers, recipientList } = setUp()
  append({ ...stored, userId: '1' })
  append(stored)
  append()
  expect(recipientList.map(({ fields }) => fields.sourceValue)).toEqual([USER, CONTACT, undefined])
  expect(await receivers()).toEqual([{ ...stored, userId: '1' }, stored])
  // Only email is switched on here, but a stored row is checked for both kinds, so its unproven
  // number still counts.
  append({ ...stored, type: CONTACT, phoneVerified: false })
  expect(await receivers()).toBe(notice('enterPhoneValidate'))
})
