/*
 * Tests signing in, going on as a sub-user, signing out and the demo site against a simulated
 * phone and a table of answers that stands in for the cloud. Page changes are written to `moves`
 * instead of being made, and the phone's calls are read from `log`. A test bends `answers` to
 * steer the course: a deleted entry is a refusal, a promise whose resolver is kept holds a request
 * open until the test lets it arrive. Pinia, answers and both records start anew before each test,
 * while demo mode and the navigator's stack do not.
 */
import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, expect, test, vi } from 'vitest'
import { ref } from 'vue'
import { useNewsStore } from '@/app/news-store'
import { useMyStore } from '@/app/settings/my-store'
import { useAlarmParamStore } from '@/core/alarms/filter-store'
import { useDeviceDataStore } from '@/core/settings/device-data-store'
import { useWorkOrderStore } from '@/core/settings/work-order-store'
import { installEndpoints } from '@/core/http/endpoint'
import { ResponseCode } from '@/core/http/envelope'
import { navigator, router } from '@/core/navigation/router'
import { useStationStore } from '@/core/plants/station-store'
import type { SignInReply } from '@/core/records/user'
import { isDemoMode, setDemoMode } from '@/core/session/demo-site'
import { useUsersStore } from '@/core/session/users-store'
import { useSearchWords } from '@/features/search/words'
import { useWifiStore } from '@/on-site/tables/wifi-store'
import { phone } from '@/phone'
import { hideToast, type PageInstance } from '@/runtime'
import { toast } from '@/runtime/overlays'
// oxlint-disable-next-line no-restricted-imports -- tests run on a simulated phone
import { startSimPhone } from '@sim/phone'
import { jumpDemoSite, signedIn, signInAsSubUser, signOut } from './session'

/**
 * Id and token carry the name, so that an assertion shows whose they are. Flag 0 keeps the account
 * off the way to `ModifyPassword`, which 1 leads to.
 */
const account = (name: string) =>
  ({ id: `id-${name}`, userName: name, token: `token-${name}`, simplePasswordFlag: 0 }) as SignInReply

/** The user waits on the page. */
const here = ref(true)

/** Answers by the end of the path; a function gets the body. */
let answers: Record<string, unknown>
/** The code of what has no answer there; a gateway's page has none. */
let refusal: number | undefined
/** What the phone was asked for, and which pages were opened. */
let log: string[]
let moves: string[]

beforeEach(async () => {
  // Comes first, so that every store a test takes is a new one without the user of the test
  // before.
  setActivePinia(createPinia())
  log = (await startSimPhone({ system: 'android' })).sim.log
  moves = []
  refusal = ResponseCode.FAIL
  answers = {
    getMenuByUserId: [{ menuList: [{ url: 'pages/overview' }] }],
    getButtonByUserId: ['Alarm'],
    // Turns the id back into an account: 'id-dealer' gives the user 'dealer' with 'token-dealer'.
    loginSubAccount: ({ userId }: { userId: string }) => account(userId.replace('id-', '')),
    logout: null,
  }
  installEndpoints(
    async (path, body) => {
      // Looked up at each request, so a test can change `answers` halfway through.
      const answer = answers[path.split('/').at(-1)!]
      const result = typeof answer === 'function' ? await answer(body) : answer
      // Only undefined counts as refused. `logout: null` is therefore a success without a result,
      // and the same entry deleted gives the code in `refusal`.
      const code = (result === undefined ? refusal : ResponseCode.SUCCESS) as number
      return { success: result !== undefined, message: '', code, result, timestamp: 0 }
    },
    () => (isDemoMode() ? { lang: 'en_US', now: new Date() } : undefined),
  )
  // Nothing reaches the navigator's stack this way, so `endSession` finds no login page there
  // unless a test puts one in.
  for (const move of ['replaceAll', 'push'] as const) {
    vi.spyOn(router, move).mockImplementation(async (name) => {
      moves.push(`${move} ${name}`)
      return 'done'
    })
  }
})

test('a sign-in brings the rights, the notifications and the home page, and remembers the account once', async () => {
  const users = useUsersStore()
  const secret = { password: 'Solar2026', rememberPassword: true, checkedPrivacy: true }
  await signedIn(account('ann'), secret)
  // Declining to be remembered removes the account from the list, which is why ben is missing from
  // it below.
  await signedIn(account('ben'), { password: 'other', rememberPassword: false })
  // By a code: the password that is remembered stays.
  await signedIn(account('ann'), { checkedPrivacy: true })

  expect(users.token).toBe('token-ann')
  expect(users.buttonsPermissions).toEqual(['Alarm'])
  expect(moves.at(-1)).toBe('replaceAll Overview')
  // `signedIn` does not wait for the push service, so the alias can come after it has returned.
  await vi.waitFor(() => expect(log.at(-1)).toBe('alias id-ann'))
  // Nothing of whom nobody asked to remember.
  expect(users.allRememberPasswordUsers.map(({ userName, password }) => [userName, password])).toEqual([
    ['ann', 'Solar2026'],
  ])
})

test('without rights nobody is signed in, and he is told why', async () => {
  delete answers.getButtonByUserId
  // Takes away a toast of an earlier test; otherwise the next check could pass without a new one.
  hideToast()
  expect(await signedIn(account('ann'))).toBe(false)
  expect(toast.value).toBeDefined()
  expect(useUsersStore().token).toBe('')
  // Alias and home page come after the rights, so neither may have been touched.
  expect([...log, ...moves]).toEqual([])
})

// `signedIn` returns before `takeOver` and `remember`: the token goes to the page as a parameter
// and is not in the store, and the weak password is not kept.
test('a weak password is changed before anything opens', async () => {
  await signedIn({ ...account('ann'), simplePasswordFlag: 1 }, { password: '123456', rememberPassword: true })
  const { token, userInformation, allRememberPasswordUsers } = useUsersStore()
  expect({ token, id: userInformation.id, allRememberPasswordUsers }).toEqual({
    token: '',
    id: 'id-ann',
    allRememberPasswordUsers: [],
  })
  expect([...log, ...moves]).toEqual(['push ModifyPassword'])
})

test('signing out leads back through the accounts that went on as a sub-user, then out', async () => {
  const users = useUsersStore()
  await signedIn(account('manager'))
  await signInAsSubUser('id-dealer', here)
  await signInAsSubUser('id-owner', here)
  const seen = [users.userInformation.userName]
  // The parents are [manager, dealer] while owner is signed in. Each round takes the last one, so
  // two rounds lead to dealer and manager, and the third finds the list empty and signs out for
  // good.
  for (let i = 0; i < 3; i++) {
    await signOut(here)
    seen.push(users.userInformation.userName)
  }
  expect(seen).toEqual(['owner', 'dealer', 'manager', undefined])
  expect(users.token).toBe('')
  expect(users.buttonsPermissions).toEqual([])
  expect(moves.at(-1)).toBe('replaceAll Login')
})

test('nothing of an account meets the next user, also when its sign-in had expired', async () => {
  const users = useUsersStore()
  await signedIn(account('manager'))
  await signInAsSubUser('id-dealer', here)
  useAlarmParamStore().setAlarmParam({ alarmGrade: [2], timeStart: '2026-01-01', timeEnd: '' })
  useWorkOrderStore().updateTransferOrderPhone('13900000003')
  const station = useStationStore()
  Object.assign(station, {
    sortItem: { sort: 1 },
    regionItem: { countryCode: 'CN' },
    curSelectStatusIndex: 2,
  })
  station.updateDeviceType('Inverter')
  useDeviceDataStore().setDeviceScreenParams({ deviceSeries: ['202'] })
  useNewsStore().unread = 3
  useMyStore().appGeneralSetting = { coalSave: 1 }
  await phone.files.write('cache/invoice.pdf', 'Ann’s')
  await phone.files.write('saved/wave.qxd', 'from on site')
  // Stands for an expired sign-in: the token goes, but the dealer's user record stays. By its id
  // `signedIn` sees that ann is somebody else and clears the work, too.
  users.clearToken()

  await signedIn(account('ann'))
  expect([useAlarmParamStore().alarmGrade, useAlarmParamStore().timeStart]).toEqual([[], ''])
  expect(useWorkOrderStore().transferOrderPhone).toBe('')
  expect([station.sortItem, station.regionItem, useNewsStore().unread]).toEqual([{}, {}, 0])
  expect([station.stationPageDeviceType, station.curSelectStatusIndex]).toEqual(['PowerPlant', 0])
  expect(useDeviceDataStore().deviceScreenParams.deviceSeries).toEqual([])
  expect(useMyStore().appGeneralSetting).toEqual({})
  // Clearing the cache is started without waiting for it.
  await vi.waitFor(async () => expect(await phone.files.exists('cache/invoice.pdf')).toBe(false))
  expect(await phone.files.exists('saved/wave.qxd')).toBe(true)
  // One sign-out is enough only because the manager is no longer in the list of parents; else this
  // would lead back to him.
  await signOut(here)
  expect([users.token, users.userInformation.userName]).toEqual(['', undefined])
})

test('what was typed under an account is there for its own user alone', async () => {
  const type = () => {
    useStationStore().updateSearchHistoryMap(['Ann’s roof'], 'PowerPlant')
    useSearchWords('warningList').remember('SN1')
    useWifiStore().updateHomeWiFiInfo('Ann', 'Secret123')
  }
  // Empty lists add nothing and a missing password adds '', so a cleared phone gives [''].
  const typed = () => [
    ...useStationStore().searchHistoryMap.PowerPlant!,
    ...useSearchWords('warningList').words.value,
    useWifiStore().userHomeWiFiInfo.passwords.Ann ?? '',
  ]
  const all = ['Ann’s roof', 'SN1', 'Secret123']
  await signedIn(account('ann'))
  type()
  // The same id comes back after the expiry, so `forgetWork` is not called.
  useUsersStore().clearToken()
  await signedIn(account('ann'))
  expect(typed()).toEqual(all)
  useUsersStore().clearToken()
  // Now the rights fail for the same user. His token is dropped but his record stays, and with it
  // what he typed.
  const { getButtonByUserId, ...others } = answers
  answers = others
  await signedIn(account('ann'))
  answers = { ...others, getButtonByUserId }
  expect(typed()).toEqual(all)
  await signedIn(account('ben'))
  expect(typed()).toEqual([''])
  type()
  // Taken while ben is signed in and called after he has left, as by a search that ends late: its
  // word must not be stored for the next user.
  const { remember } = useSearchWords('warningList')
  await signOut(here)
  remember('found late')
  expect(typed()).toEqual([''])
})

test('the demo site never acts for an account', async () => {
  await signedIn(account('ann'))
  await jumpDemoSite()
  const { token, userInformation } = useUsersStore()
  expect([token, userInformation.id, isDemoMode()]).toEqual(['', undefined, true])
  // Demo mode outlives the test's new Pinia, so it is switched off by hand.
  setDemoMode(false)

  // An expired sign-in has no end of its own.
  await signedIn(account('ann'))
  // Without a token there is still a user record, and that is what makes `jumpDemoSite` delete the
  // alias.
  useUsersStore().clearToken()
  await jumpDemoSite()
  expect([log.at(-1), moves.at(-1)]).toEqual(['no alias', 'replaceAll Overview'])
  setDemoMode(false)
})

test('a sub-user whose rights do not load leaves the account as it was', async () => {
  const users = useUsersStore()
  await signedIn(account('manager'))
  // The dealer's menus differ from the manager's and do load, so the check below shows that they
  // were not left behind when the buttons failed.
  answers.getMenuByUserId = [{ menuList: [{ url: 'pages/station' }] }]
  delete answers.getButtonByUserId
  expect(await signInAsSubUser('id-dealer', here)).toBe(false)
  expect([users.token, users.userInformation.userName]).toEqual(['token-manager', 'manager'])
  expect(users.menuPermissions).toEqual([{ url: 'pages/overview' }])
  // The manager was not added to the parents, so this signs out at once instead of signing in as
  // him again.
  await signOut(here)
  expect(users.token).toBe('')
})

test('who goes back or on while he signs in as a sub-user stays who he was', async () => {
  const users = useUsersStore()
  await signedIn(account('manager'))
  // The two moments at which he can leave: before the reply is there, when `takeOver` is not even
  // begun, and while the rights load, when the account has already been changed.
  for (const slow of ['loginSubAccount', 'getButtonByUserId']) {
    const answer = answers[slow]
    const isHere = ref(true)
    answers[slow] = async (body: { userId: string }) => {
      isHere.value = false
      // Checked straight after leaving, with no tick between: the watcher in `changeAccount` has
      // to be synchronous to have restored the manager by now.
      expect(users.userInformation.userName).toBe('manager')
      return typeof answer === 'function' ? answer(body) : answer
    }
    expect(await signInAsSubUser('id-dealer', isHere)).toBe(false)
    answers[slow] = answer
    expect([users.token, users.buttonsPermissions, moves.at(-1)]).toEqual([
      'token-manager',
      ['Alarm'],
      'replaceAll Overview',
    ])
  }
})

test('a sign-out that is answered late ends nobody else', async () => {
  const users = useUsersStore()
  for (const next of [() => signedIn(account('ben')), jumpDemoSite]) {
    await signedIn(account('ann'))
    let arrive!: (result: null) => void
    answers.logout = () => new Promise((resolve) => (arrive = resolve))
    const leaving = signOut(here)
    // `arrive` is set once the logout request is out. Clearing the token earlier would not test an
    // answer that is on its way.
    await vi.waitFor(() => expect(arrive).toBeDefined())
    // The cloud has ended it, and another request was told so.
    users.clearToken()
    await next()
    // What the next user has is noted before the late answer comes, and must be the same after it.
    const { token, buttonsPermissions } = users
    arrive(null)
    await leaving
    expect([users.token, users.buttonsPermissions, moves.at(-1)]).toEqual([
      token,
      buttonsPermissions,
      'replaceAll Overview',
    ])
    setDemoMode(false)
  }
})

test('a sign-out ends here although another request was told first, and however long the push service takes', async () => {
  const users = useUsersStore()
  await signedIn(account('ann'))
  let finish = (): void => undefined
  // Holds the first deletion open, so that the next alias has to queue behind it.
  vi.spyOn(phone.push, 'deleteAlias').mockReturnValueOnce(new Promise((resolve) => (finish = resolve)))
  // With the token gone, `signOut` swallows this error and ends the session; while somebody is
  // still signed in it would be thrown on.
  answers.logout = () => {
    users.clearToken()
    throw new Error('an answer to an earlier user')
  }
  expect(await signOut(here)).toBe(true)
  expect([users.userInformation.id, moves.at(-1)]).toEqual([undefined, 'replaceAll Login'])
  // Whose notifications come last is who has signed in last.
  await signedIn(account('ben'))
  expect(log).not.toContain('alias id-ben')
  finish()
  await vi.waitFor(() => expect(log.at(-1)).toBe('alias id-ben'))

  // Before the sign-ins, so that the time limit of the alias runs on the fake clock. Ann's call
  // never settles, and carl's gets its turn only once those 60 seconds are over.
  vi.useFakeTimers()
  vi.spyOn(phone.push, 'setAlias').mockReturnValueOnce(new Promise(() => {}))
  await signedIn(account('ann'))
  await signedIn(account('carl'))
  await vi.advanceTimersByTimeAsync(60_000)
  vi.useRealTimers()
  expect(log.at(-1)).toBe('alias id-carl')
})

test('who leaves before his sign-in is there is not signed in, and nobody else is signed out', async () => {
  const users = useUsersStore()
  const left = new AbortController()
  const { getButtonByUserId } = answers
  let arrive!: (rights: unknown) => void
  answers.getButtonByUserId = () => new Promise((resolve) => (arrive = resolve))
  const ann = signedIn(account('ann'), {}, left.signal)
  // The token is set before the rights are asked for, so ann is halfway in here: the abort has
  // something to undo.
  await vi.waitFor(() => expect(users.token).toBe('token-ann'))
  left.abort()
  expect(users.token).toBe('')
  answers.getButtonByUserId = getButtonByUserId
  await signedIn(account('ben'))
  // Ann's rights arrive under ben's token. Her sign-in clears the token only where it is still her
  // own, so his stays.
  arrive(getButtonByUserId)
  // The second call gets a signal that is aborted already and gives up before it touches any
  // store.
  expect([await ann, await signedIn(account('ann'), {}, left.signal), users.token]).toEqual([
    false,
    false,
    'token-ben',
  ])
})

test('rights that come late change nothing for whoever has signed out or in meanwhile', async () => {
  const users = useUsersStore()
  const { getButtonByUserId } = answers
  let arrive!: (rights: unknown) => void

  await signedIn(account('manager'))
  answers.getButtonByUserId = () => new Promise((resolve) => (arrive = resolve))
  const subUser = signInAsSubUser('id-dealer', here)
  await vi.waitFor(() => expect(users.token).toBe('token-dealer'))
  // The parents are only listed once the rights are there, so this sign-out goes straight to the
  // logout and not back to the manager.
  await signOut(here)
  arrive(getButtonByUserId)
  expect([await subUser, users.token, users.userInformation.id]).toEqual([false, '', undefined])

  // The held answer is still in place, and `arrive` now belongs to ann's request.
  const ann = signedIn(account('ann'))
  await vi.waitFor(() => expect(users.token).toBe('token-ann'))
  answers.getButtonByUserId = getButtonByUserId
  await signedIn(account('ben'))
  arrive(getButtonByUserId)
  expect([await ann, users.token]).toEqual([false, 'token-ben'])
})

test('who cannot go back to his own account signs out, but not because the cloud is busy', async () => {
  await signedIn(account('manager'))
  await signInAsSubUser('id-dealer', here)
  delete answers.loginSubAccount
  // The loop sets the shared `refusal` itself. No code counts as 0, and like 504 it is below 1000:
  // these and the request limit say nothing about the account, so `signOut` throws and the dealer
  // stays.
  for (refusal of [undefined, 504, ResponseCode.OVER_REQUEST_LIMIT]) {
    await expect(signOut(here)).rejects.toThrow()
    expect(useUsersStore().token).toBe('token-dealer')
  }
  // This one is about the account: it is told, and the sign-out goes on to the logout, which still
  // succeeds.
  refusal = ResponseCode.PERMISSION_DENIED
  expect(await signOut(here)).toBe(true)
  expect([useUsersStore().token, moves.at(-1)]).toEqual(['', 'replaceAll Login'])
})

test('the demo site is left as an account is, without asking the cloud', async () => {
  // A logout that reached the table would now be refused, and `signOut` would throw.
  delete answers.logout
  await jumpDemoSite()
  expect(useUsersStore().buttonsPermissions).toContain('Alarm')
  expect(await signOut(here)).toBe(true)
  expect(useUsersStore().buttonsPermissions).toEqual([])
  expect(moves.at(-1)).toBe('replaceAll Login')
})

test('a sign-out that the cloud refuses changes nothing', async () => {
  await signedIn(account('ann'))
  delete answers.logout
  // The refusal is thrown before `endSession`, so nothing has been cleared yet.
  await expect(signOut(here)).rejects.toThrow()
  expect(useUsersStore().token).toBe('token-ann')
})

test('who has signed out is forgotten, also where the sign-in was found ended before the answer came', async () => {
  await signedIn(account('ann'))
  answers.logout = () => {
    useUsersStore().clearToken()
    // Put on the stack by hand, since the router is mocked. With no token and a login page there,
    // `endSession` takes the session for over: it still forgets the user, whose id matches, but
    // opens no page, so `moves` keeps its single entry.
    navigator.stack.push({ name: 'Login' } as PageInstance)
    return null
  }
  await signOut(here)
  // The stack is shared by all tests of the file, so the page must not stay in it.
  navigator.stack.pop()
  await vi.waitFor(() => expect(log.at(-1)).toBe('no alias'))
  expect([useUsersStore().userInformation.id, moves]).toEqual([undefined, ['replaceAll Overview']])
})
