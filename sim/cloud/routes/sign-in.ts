/*
 * Answers the routes by which a person gets into an account: password or code sign-in,
 * registration, binding an outside identity, the slider check, switching accounts and logging out.
 * Accounts, codes, tokens, captchas and failure counts live in the shared world, so one call
 * leaves state that a later one reads. A slider picture must be fetched, checked and then quoted
 * in the login that needs it, in that order. Handlers wrapped in open read neither the user nor
 * the token of the call.
 */
import { randomUUID } from 'node:crypto'
import { LoginWay, UserRole, VerifyOperation } from '@/core/enums'
import { ResponseCode } from '@/core/http/envelope'
import type { CaptchaProof, CodeCheck, CodeRequest, SignInRequest } from '@/core/records/user'
import { open, Refusal, type Call, type Routes } from '../call'
import { sliderPictures } from '../captcha'
import { proveCode, sendCode } from '../codes'
import { memory } from '../memory'
import { createUser, newId, signIn, type User, type World } from '../world'
import { mayManage } from './users'

/** Where the pieces of successive slider pictures belong. */
const pieces = [142, 97, 201]

/**
 * The account may be a user name, phone or email and must match in full. An empty or missing
 * account finds nobody, so an unfilled field can't match a user who lacks it too.
 */
const find = (world: World, account?: string | null) =>
  account
    ? world.users.find(({ userName, phone, email }) => [userName, phone, email].includes(account))
    : undefined

/** The accounts that a user came from, by token: one who went on as a sub-user may go back. */
const cameFrom = memory(() => new Map<string, string[]>())

/** A passed picture opens one attempt. */
function takeProof(world: World, proof: CaptchaProof = {}): boolean {
  // The entry is deleted whether or not the proof holds, so another attempt needs a new picture.
  // To pass, slip/check must have stored a point under this token, and the proof must repeat
  // token, three hyphens and that point's text exactly.
  const passed = world.captchas.get(proof.verifyToken ?? '')?.passed
  world.captchas.delete(proof.verifyToken ?? '')
  return passed !== undefined && proof.secondVerification === `${proof.verifyToken}---${passed}`
}

interface LoginBody extends SignInRequest {
  code?: string
  verificationCode?: string
}

function login({ world, body }: Call<LoginBody>) {
  const account = body.phone || body.email || body.userName || ''
  const user = find(world, account)
  // A password wins over a code when the body has both.
  const byCode = !body.password && Boolean(body.code ?? body.verificationCode)
  if (byCode) {
    proveCode(world, account, body)
    if (!user) throw new Refusal('账号不存在', 'There is no such account')
    return signIn(world, user)
  }
  // Failures are counted under the text that was typed, so one person's phone and email count
  // separately, and unknown accounts count too. Counts 0 and 1 fail plainly; the third failure, at
  // count 2, already answers THREE_PASSWORD_ERROR. From count 3 on, a slider proof is needed
  // before the password is compared at all.
  const wrong = world.wrongPasswords.get(account) ?? 0
  if (wrong >= 3 && !takeProof(world, body.captchaBO)) {
    throw new Refusal('请完成滑块验证', 'Please pass the slider check', ResponseCode.THREE_PASSWORD_ERROR)
  }
  if (!user || user.password !== body.password) {
    world.wrongPasswords.set(account, wrong + 1)
    const code = wrong === 2 ? ResponseCode.THREE_PASSWORD_ERROR : ResponseCode.FAIL
    throw new Refusal('账号或密码错误', 'The account or password is wrong', code)
  }
  // Checked after the password, so a wrong password doesn't reveal that the account is disabled.
  if (!user.userStatus) throw new Refusal('账号已停用', 'This account is disabled')
  world.wrongPasswords.delete(account)
  return signIn(world, user)
}

interface Registration {
  userName?: string
  nickname?: string
  orgName?: string
  password?: string
  phone?: string
  email?: string
  roleKey?: string
  openid?: string
  loginWay?: number
  code?: string
  verificationCode?: string
}

/**
 * Without an openid the result is empty, so merging it into a user changes nothing. A loginWay
 * other than WeChat, or none, counts as Apple.
 */
const binding = ({ openid, loginWay }: { openid?: string; loginWay?: number }): Partial<User> => {
  if (!openid) return {}
  return loginWay === LoginWay.LOGIN_WAY_WECHAT ? { openId: openid } : { appleOpenId: openid }
}

function register({ world, body }: Call<Registration>) {
  const contact = body.phone || body.email || ''
  proveCode(world, contact, body)
  const userName = body.userName || contact
  // find skips empty values, so leaving out the phone or email causes no clash.
  if ([userName, body.phone, body.email].some((account) => find(world, account))) {
    throw new Refusal('账号已存在', 'This account exists already')
  }
  const user = createUser({
    id: newId(world),
    userName,
    // A user who comes by WeChat or Apple has no password, and no weak one to change either.
    password: body.password ?? `a1${randomUUID().slice(0, 18)}`,
    roleKey: body.roleKey ?? UserRole.OWNER,
    nickname: body.nickname || null,
    orgName: body.orgName || null,
    phone: body.phone || null,
    email: body.email || null,
    imgUrl: null,
    isNewcomer: true,
    settings: {},
    ...binding(body),
  })
  world.users.push(user)
  return signIn(world, user)
}

/** Binds a WeChat or Apple identity to the account that proved its code. */
function bindAndSignIn({ world, body }: Call<Registration>) {
  const contact = body.phone || body.email || ''
  const user = find(world, contact)
  proveCode(world, contact, body)
  if (!user) throw new Refusal('账号不存在', 'There is no such account')
  Object.assign(user, binding(body))
  return signIn(world, user)
}

export const routes: Routes = {
  '/auth/sysAuth/login': open(login),
  '/auth/sysAuth/register': open(register),
  '/auth/sysAuth/fastRegisterLogin': open(register),
  '/auth/sysAuth/fastRegisterLoginIos': open(register),

  '/auth/sysAuth/sendVerificationCode': open(({ world, body }: Call<CodeRequest>) => {
    const known = find(world, body.account)
    if (body.operation === VerifyOperation.REGISTER && known) {
      throw new Refusal('账号已存在', 'This account exists already')
    }
    if (body.operation === VerifyOperation.FORGET_PASSWORD && !known) {
      throw new Refusal('账号不存在', 'There is no such account')
    }
    return sendCode(world, body.account)
  }),
  '/auth/sysAuth/checkVerificationCode': open(({ world, body }: Call<CodeCheck>) => {
    proveCode(world, body.account, body)
    // The mark takes the place of the code. logoffAccountApi in the users routes looks for exactly
    // this word before it removes an account.
    world.codes.set(body.account, 'checked')
    return null
  }),
  '/auth/sysAuth/forgetPwd': open(({ world, body }: Call<Registration>) => {
    const contact = body.phone || body.email || ''
    const user = find(world, contact)
    if (!user || !body.password) throw new Refusal('账号不存在', 'There is no such account')
    proveCode(world, contact, body)
    user.password = body.password
    // Counts are kept by typed text, so deleting the contact's alone would leave one made under
    // the user name. Clearing the map resets the counts of all accounts.
    world.wrongPasswords.clear()
    return null
  }),

  '/auth/captcha/slip/get': open(({ world }: Call) => {
    const verifyToken = randomUUID()
    // The counter walks through the pieces in turn: at 4 it gives index 1, so x is 97.
    const x = pieces[world.nextPicture++ % pieces.length]!
    world.captchas.set(verifyToken, { x })
    return { verifyToken, ...sliderPictures(x) }
  }),
  '/auth/captcha/slip/check': open(({ world, body }: Call<{ verifyToken: string; pointJson: string }>) => {
    const captcha = world.captchas.get(body.verifyToken)
    // The point arrives as base64 of JSON. With the piece at 142, an x of 166 gives offset 146,
    // which is 4 away and passes; 170 gives 150, which is 8 away, and the picture is thrown out.
    const point = Buffer.from(body.pointJson, 'base64').toString()
    // The app counts from 20 to the left of the picture.
    const offset = (JSON.parse(point) as { x: number }).x - 20
    if (!captcha || Math.abs(offset - captcha.x) > 6) {
      world.captchas.delete(body.verifyToken)
      throw new Refusal('验证失败', 'The piece is not in its place')
    }
    // The decoded text is kept as it came, because takeProof compares it character by character.
    captcha.passed = point
    return null
  }),

  '/auth/sysAuth/logout': ({ world, token }: Call) => {
    world.tokens.delete(token)
    return null
  },
  '/auth/sysAuth/loginSubAccount': ({ world, user, token, body }: Call<{ userId: string }>) => {
    const wanted = world.users.find(({ id }) => id === body.userId)
    const parents = cameFrom(world).get(token) ?? []
    if (!wanted || !(parents.includes(body.userId) || mayManage(world, user, wanted))) {
      throw new Refusal('无权限', 'This account is not yours to manage', ResponseCode.PERMISSION_DENIED)
    }
    if (!wanted.userStatus) throw new Refusal('账号已停用', 'This account is disabled')
    const reply = signIn(world, wanted)
    // The trail moves on to the new token. If A enters B and then C, C's token holds A and B, so C
    // may return to either without managing them.
    cameFrom(world).set(reply.token, [...parents, user.id])
    return reply
  },

  '/auth/sysAuth/getWeChatOpenid': open(({ body }: Call<{ code: string }>) => ({
    openid: `wechat-${body.code}`,
  })),
  '/auth/sysAuth/thirdPartyLogin': open(({ world, body }: Call<{ openid: string }>) => {
    const user = world.users.find(({ openId, appleOpenId }) => [openId, appleOpenId].includes(body.openid))
    // Without a bound account the app goes on to bind or register one.
    return user ? signIn(world, user) : null
  }),
  '/auth/sysAuth/weChatLoginGetCode': open(({ world, body }: Call<{ phone?: string; email?: string }>) =>
    sendCode(world, body.phone || body.email || ''),
  ),
  '/auth/sysAuth/weChatLoginCheckCode': open(bindAndSignIn),
}
