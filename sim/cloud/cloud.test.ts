/*
 * Tests the simulated cloud from outside, as the app would meet it: a real HTTP server on this
 * machine passes requests to `handleCloud`, and `call` or a function from `signedIn` sends them.
 * One server serves the whole file, so a reset comes before each test. The `control` helper works
 * the simulation itself, such as its clock and its faults. Only the last test goes without HTTP
 * and asks `progressOf` directly.
 */
import { createServer, type Server } from 'node:http'
import type { AddressInfo } from 'node:net'
import { afterAll, beforeAll, beforeEach, describe, expect, it, vi } from 'vitest'
import { handleCloud } from '.'
import { createWork, progressOf } from './work'

let server: Server
let origin = ''

beforeAll(async () => {
  server = createServer((request, response) => void handleCloud(request, response))
  // Port 0 lets the system pick a free one, so the origin is known only after listening has begun.
  await new Promise<void>((listening) => server.listen(0, '127.0.0.1', listening))
  origin = `http://127.0.0.1:${(server.address() as AddressInfo).port}`
})
afterAll(() => void server.close())
beforeEach(() => {
  vi.spyOn(console, 'log').mockReturnValue()
  // Returned, so vitest waits for the reset before it starts the test.
  return control('reset')
})

const control = (path: string, body: object = {}) =>
  fetch(`${origin}/sim/${path}`, { method: 'POST', body: JSON.stringify(body) })

/**
 * The tests expect 10000 from a call that succeeds. Other codes tell why it failed, so they
 * compare the code and not the HTTP status.
 */
interface Reply {
  code: number
  message: string
  // oxlint-disable-next-line typescript/no-explicit-any -- each test knows what it asked for
  result: any
}

/**
 * Headers of the caller come last and can add a token or a cookie, or replace the language. The
 * English default matters where a test compares a message. A cut connection rejects here, which
 * the test of faults waits for.
 */
async function call(path: string, body: object = {}, headers: Record<string, string> = {}): Promise<Reply> {
  const reply = await fetch(`${origin}/intl/api${path}`, {
    method: 'POST',
    headers: { 'Content-Type': 'application/json', lang: 'en_US', ...headers },
    body: JSON.stringify(body),
  })
  return (await reply.json()) as Reply
}

/**
 * `more` comes last, so a solved captcha replaces the empty one; `undefined` as password falls
 * back to the default.
 */
const login = (userName: string, password = 'Solar2026', more: object = {}) =>
  call('/auth/sysAuth/login', { userName, password, loginWay: 1, loginType: 'app', captchaBO: {}, ...more })

/**
 * Each call signs in anew and keeps that token, so several users can act side by side in one test.
 */
async function signedIn(userName: string) {
  const { result } = await login(userName)
  return (path: string, body: object = {}) => call(path, body, { token: result.token })
}

describe('sign-in', () => {
  it('answers on both sites and under the plain address', async () => {
    // The last site gives an address without a prefix. No token is sent, so this also shows that
    // the route is open.
    for (const site of ['/china', '/intl', '']) {
      const reply = await fetch(`${origin}${site}/api/manage/tenantLinded/getTenantLangListById`, {
        method: 'POST',
      })
      expect(await reply.json()).toMatchObject({ code: 10000, result: { length: 14 } })
    }
  })

  it('names a weak password and hides it from everybody', async () => {
    expect((await login('owner')).result).toMatchObject({
      simplePasswordFlag: 0,
      roleKey: 'ROLE_APPLICATION_OWNER',
    })
    const { result } = await login('beginner', '123456')
    expect(result.simplePasswordFlag).toBe(1)
    expect(JSON.stringify(result)).not.toContain('123456')
  })

  it('asks for the slider after three wrong passwords', async () => {
    const codes = []
    for (const password of ['a', 'b', 'c']) codes.push((await login('owner', password)).code)
    // The third failure itself already asks for the slider, and then even the right password is
    // not enough.
    expect(codes).toEqual([10001, 10001, 40001])
    expect((await login('owner')).code).toBe(40001)

    // Takes a fresh token, answers it with a point and returns the proof that the login wants: the
    // token, three dashes and the same point as JSON.
    const slide = async (offset: number) => {
      const { verifyToken } = (await call('/auth/captcha/slip/get')).result
      // Offset 97 becomes x 117 and passes; offset 10 becomes x 30 and misses.
      const point = JSON.stringify({ x: offset + 20, y: 5 })
      const { code } = await call('/auth/captcha/slip/check', {
        verifyToken,
        pointJson: Buffer.from(point).toString('base64'),
      })
      return { code, captchaBO: { verifyToken, secondVerification: `${verifyToken}---${point}` } }
    }
    const missed = await slide(10)
    expect([missed.code, (await login('owner', undefined, missed)).code]).toEqual([10001, 40001])
    const passed = await slide(97)
    expect([passed.code, (await login('owner', undefined, passed)).code]).toEqual([10000, 10000])
    expect((await login('owner')).code).toBe(10000)
  })

  it('registers and recovers with a code that was sent', async () => {
    const account = { phone: '13912345678' }
    const form = { ...account, userName: 'newcomer', password: 'First2026', verificationCode: '123456' }
    // The digits are right, but nothing was sent to this phone yet.
    expect((await call('/auth/sysAuth/register', form)).code).toBe(10001)
    await call('/auth/sysAuth/sendVerificationCode', { method: 1, account: account.phone, operation: 1 })
    expect((await call('/auth/sysAuth/register', form)).code).toBe(10000)
    // Operation 1 is refused once the phone has an account; operation 2, for the recovery, is let
    // through.
    expect(
      (await call('/auth/sysAuth/sendVerificationCode', { account: account.phone, operation: 1 })).code,
    ).toBe(10001)

    await call('/auth/sysAuth/sendVerificationCode', { account: account.phone, operation: 2 })
    // The wrong guess must not use up the code, for the right one is tried next.
    const check = { account: account.phone, operation: 2, code: '000000' }
    expect((await call('/auth/sysAuth/checkVerificationCode', check)).code).toBe(10001)
    expect((await call('/auth/sysAuth/checkVerificationCode', { ...check, code: '123456' })).code).toBe(10000)
    // No code goes along here: the check just before vouches for the phone.
    expect((await call('/auth/sysAuth/forgetPwd', { ...account, password: 'Second2026' })).code).toBe(10000)
    expect((await login('newcomer', 'Second2026')).code).toBe(10000)
  })

  it('lets nobody in without a token, nor after the sign-out, nor into a stranger', async () => {
    expect((await call('/monitor/user/getPowerCapacityByUserId')).code).toBe(40002)
    const owner = await signedIn('owner')
    expect((await owner('/monitor/user/getPowerCapacityByUserId')).result.kwpSum).toBe(441.67)
    const { id } = (await login('manager')).result
    // A valid token is not enough: the manager is no account that the owner may step into.
    expect((await owner('/auth/sysAuth/loginSubAccount', { userId: id })).code).toBe(40003)
    await owner('/auth/sysAuth/logout')
    expect((await owner('/monitor/user/getPowerCapacityByUserId')).code).toBe(40002)
  })
})

it('lets a guest look at a device, and change nothing', async () => {
  const [guest, owner] = [await signedIn('guest'), await signedIn('owner')]
  const sn = '30214501A2305170010216'
  const devices = '/device/devDeviceModel'
  const { id } = (await guest(`${devices}/getDeviceDetails`, { sn })).result
  const changes: [string, object][] = [
    [`${devices}/batchSendParam`, { snList: [sn], paramList: { ctrPowerOff: 1 } }],
    [`${devices}/updateDevice`, { id, deviceName: 'Mine' }],
    ['/diagnosis/ivPvStringConfig/saveOrUpdate', [{ sn, pvStringNo: 1 }]],
  ]
  // Guest and owner send the same body, so a refusal can only be about who asks. The guest goes
  // first, while nothing has changed yet.
  for (const [path, body] of changes) {
    expect((await guest(path, body)).message).toBe('You may only look at this plant')
    expect((await owner(path, body)).code).toBe(10000)
  }
})

it('keeps a plant through its life', async () => {
  // Sees only what is his own, or what he is a guest of.
  const owner = await signedIn('guest')
  const plants = '/device/plantPowerPlantModel'
  const list = async () =>
    (await owner(`${plants}/getAppPlantMatrix`, { pageNo: 1, pageSize: 10, plantName: 'roof' })).result
  const form = { name: 'Red roof', userKwp: '12.5', powerPlantType: 1, networkType: 2, ownerId: '' }
  const { plantId } = (await owner(`${plants}/creationPowerPlant`, form)).result
  // The capacity went in as text and comes back as a number. Status 0 is that of a plant without
  // devices; it turns 600 with a silent device and 100 once that has reported.
  expect((await list()).records).toMatchObject([{ id: plantId, userKwp: 12.5, status: 0 }])
  expect((await owner('/monitor/plant/getPlantDataById', { plantId })).result).toMatchObject({
    todayKwh: 0,
    moneyUnit: 7,
  })

  const binding = { deviceSn: '30214999A0001', plantId }
  expect((await owner(`${plants}/plantBindingDev`, binding)).result.productTypeCode).toBe('202')
  expect((await owner(`${plants}/plantBindingDev`, binding)).code).toBe(10001)
  const devices = await owner('/device/devDeviceModel/devicePageByPlantId', {
    plantId,
    pageNo: 1,
    pageSize: 10,
  })
  expect(devices.result.records).toMatchObject([
    { sn: binding.deviceSn, deviceStatus: 1000, updatedTime: null },
  ])
  const taken = { ...form, snList: [binding.deviceSn] }
  expect((await owner(`${plants}/creationPowerPlant`, taken)).code).toBe(10001)
  // The refusal must leave nothing behind: no second plant appears.
  expect((await list()).total).toBe(1)

  const exchange = (newSn: string) =>
    owner('/device/devDeviceModel/exchangeDeviceManually', { oldSn: binding.deviceSn, newSn })
  // After this refusal the old device must still be in place, as the next exchange names it again.
  expect((await exchange('30214502B2306C10027')).code).toBe(10001)
  expect((await exchange('30214999A0002')).code).toBe(10000)

  expect((await list()).records).toMatchObject([{ status: 600 }])
  // 90 seconds are past the 60 for which a new device is silent.
  await control('clock', { time: new Date(Date.now() + 90_000) })
  // Only the name is sent; the network type from the creation must survive.
  await owner(`${plants}/updatePowerPlant`, { id: plantId, name: 'Green roof' })
  expect((await owner(`${plants}/getPlantById`, { plantId })).result).toMatchObject({
    name: 'Green roof',
    status: 100,
    networkTypeName: 'Surplus Energy to Grid',
  })
  await owner(`${plants}/deletePowerPlant`, { idList: [plantId] })
  expect((await list()).total).toBe(0)
})

it('makes an account for the new customer of an installer, who both see his plant', async () => {
  const installer = await signedIn('installer01')
  const figures = async (as = installer) => (await as('/monitor/user/getPowerCapacityByUserId')).result
  expect(await figures()).toBeNull()
  // An empty owner id with a name and a phone calls for a new account.
  const customer = { ownerId: '', ownerName: 'Carla', ownerUserPhone: '13511112222' }
  const plants = '/device/plantPowerPlantModel'
  const form = { name: 'House', userKwp: '10', ...customer }
  const { plantId } = (await installer(`${plants}/creationPowerPlant`, form)).result
  const { ownerUserPhone } = (await installer(`${plants}/getPlantById`, { plantId })).result
  expect(ownerUserPhone).toBe(customer.ownerUserPhone)
  expect(await figures()).toMatchObject({ kwpSum: 10 })
  // Signs in with the helper's default password, so the new account must start with that one.
  expect(await figures(await signedIn('Carla'))).toMatchObject({ kwpSum: 10 })
})

it('leaves the plants that stand to their owner', async () => {
  const plants = '/device/plantPowerPlantModel'
  const distributor = await signedIn('distributor')
  const page = { pageNo: 1, pageSize: 10 }
  const { id: plantId } = (await distributor(`${plants}/getAppPlantMatrix`, page)).result.records[0]
  const read = async () => (await distributor(`${plants}/getPlantById`, { plantId })).result
  const before = await read()
  await distributor(`${plants}/updatePowerPlant`, { ...before, remark: 'By the lake' })
  const { ownerId, ownerName } = before
  expect(await read()).toMatchObject({ ownerId, ownerName, remark: 'By the lake' })

  await distributor('/sys/sysAuthUserModel/createUser', { userName: 'Newcomer', password: 'Solar2026' })
  const newcomer = await signedIn('Newcomer')
  // An account made by the distributor does not inherit the sight of his plants.
  expect((await newcomer(`${plants}/getAppPlantMatrix`, page)).result.total).toBe(0)
})

it('shows nobody what somebody else has made', async () => {
  const [owner, guest] = [await signedIn('owner'), await signedIn('guest')]
  const made = async (user: typeof owner, of: string) => {
    const page = { pageNo: 1, pageSize: 100, orderType: '', state: '' }
    const plants = (await user('/device/plantPowerPlantModel/getAppPlantMatrix', page)).result.records
    const orders = (await user('/operation/rechargeOrder/listOrder', page)).result.records
    return [...plants, ...orders].filter(({ name, remark }) => [name, remark].includes(of)).length
  }
  for (const [user, of] of [
    [owner, 'Olivia'],
    [guest, 'Gus'],
  ] as const) {
    await user('/device/plantPowerPlantModel/creationPowerPlant', { name: of, userKwp: '5' })
    const place = { province: '', city: '', district: '', address: '' }
    const order = { ...place, remark: of, totalMoney: 30, orderGoodsList: [{ goodsId: '', goodsNumber: 1 }] }
    await user('/operation/moduleExchange/createOrder', order)
  }
  expect([await made(owner, 'Olivia'), await made(owner, 'Gus')]).toEqual([2, 0])
  expect([await made(guest, 'Gus'), await made(guest, 'Olivia')]).toEqual([2, 0])
})

it('lets a user read and settle his own affairs', async () => {
  const owner = await signedIn('owner')
  const messages = '/manage/pushMessage'
  const unread = async () => {
    const { parentDetailList } = (await owner(`${messages}/getInteriorParent`)).result
    return (parentDetailList as { unreadNumber: number }[]).map(({ unreadNumber }) => unreadNumber > 0)
  }
  // One flag per group of messages. Marking the first as read must leave the other two.
  expect(await unread()).toEqual([true, true, true])
  await owner(`${messages}/interiorSetAllRead`, { dictKey: 'systemInformModel' })
  expect(await unread()).toEqual([false, true, true])

  const phone = { phone: '13987654321', verificationCode: '123456' }
  expect((await owner('/sys/sysAuthUserModel/phoneBind', phone)).code).toBe(10001)
  await call('/auth/sysAuth/sendVerificationCode', { account: phone.phone, operation: 3 })
  expect((await owner('/sys/sysAuthUserModel/phoneBind', phone)).code).toBe(10000)
  expect((await login(phone.phone)).result.userName).toBe('owner')
})

it('stores an upload and serves it back', async () => {
  const { token } = (await login('owner')).result
  // `fetch` sets the content type of a form itself, with its boundary, so no header is given for
  // it. The name has a space, which the returned address must cope with.
  const form = new FormData()
  form.set('file', new Blob(['picture'], { type: 'image/png' }), 'me.png')
  form.set('fileName', 'my face.png')
  form.set('path', 'service/user/userImg')
  const upload = await fetch(`${origin}/china/api/manage/fileUpload/ossUpload`, {
    method: 'POST',
    headers: { token },
    body: form,
  })
  const { result } = (await upload.json()) as Reply
  const file = await fetch(result)
  expect([file.headers.get('Content-Type'), await file.text()]).toEqual(['image/png', 'picture'])
  expect((await fetch(`${origin}/sim/storage/app/guideImage/company-welcome-en.png`)).status).toBe(200)
  // Encoded slashes reach the server as they stand, while `fetch` would resolve a plain '../'
  // before sending.
  expect((await fetch(`${origin}/sim/storage/i18n/..%2f..%2fpackage.json`)).status).toBe(404)
})

it('gives every cookie a world of its own', async () => {
  // The second header has another cookie in front, so the right one must be picked by name.
  const [one, other] = [{ cookie: 'world=one' }, { cookie: 'a=b; world=other' }]
  const account = { userName: 'owner', password: 'Solar2026', loginWay: 1 }
  const { token } = (await call('/auth/sysAuth/login', account, one)).result
  const path = '/sys/sysAuthUserModel/getPushButtonSign'
  expect((await call(path, {}, { token, ...one })).code).toBe(10000)
  // The token is good, but only in the world that issued it.
  expect((await call(path, {}, { token, ...other })).code).toBe(40002)
})

it('shows the faults that a test asks for, as often as it asks', async () => {
  const path = '/manage/tenantLinded/getTenantLangListById'
  await control('faults', { path, kind: 'broken' })
  await expect(call(path)).rejects.toThrow()
  const owner = await signedIn('owner')
  // The path matches by its end, so the short form is enough. The connection is cut after the
  // work, as the count of unread messages shows below.
  await control('faults', { path: '/interiorSetAllRead', kind: 'unheard' })
  await expect(
    owner('/manage/pushMessage/interiorSetAllRead', { dictKey: 'systemInformModel' }),
  ).rejects.toThrow()
  const { parentDetailList } = (await owner('/manage/pushMessage/getInteriorParent')).result
  expect(parentDetailList[0].unreadNumber).toBe(0)
  await control('faults', { path, kind: 'refused', code: 50001, message: 'Too hot', count: 2 })
  expect([await call(path), await call(path)]).toMatchObject([
    { code: 50001, message: 'Too hot' },
    { code: 50001 },
  ])
  await control('faults', { path, kind: 'answer', result: [] })
  expect((await call(path)).result).toEqual([])
  // No path: the next request takes it, even one on a route that needs no sign-in.
  await control('faults', { kind: 'tokenInvalid' })
  expect((await call(path)).code).toBe(40002)
  expect((await call(path)).code).toBe(10000)
})

it('ends work at the question that a test names, or never', () => {
  const world = { work: createWork() }
  const ask = (id: string) => progressOf(world, 'upgrade', id).state
  // Each question counts for its own id: 'a' is done at its third, the one about 'b' in between
  // does not count, and done it stays.
  expect([ask('a'), ask('a'), ask('b'), ask('a'), ask('a')]).toEqual([
    'running',
    'running',
    'running',
    'done',
    'done',
  ])
  // A course set by a test replaces the usual three questions: this one ends at the second, and
  // with a refusal.
  world.work.courses.set('upgrade', { kind: 'upgrade', at: 2, ends: 'refused', reason: 'Battery low' })
  expect(ask('c')).toBe('running')
  expect(progressOf(world, 'upgrade', 'c')).toEqual({ state: 'refused', percent: 50, reason: 'Battery low' })
  world.work.courses.set('upgrade', { kind: 'upgrade', ends: 'never' })
  expect(Array.from({ length: 9 }, () => ask('d'))).not.toContain('done')
})
