import { Refusal } from './call'
import type { World } from './world'

const CODE = '123456'

export function sendCode(world: World, account: string): null {
  world.codes.set(account, 'sent')
  console.log(`[cloud] verification code for ${account}: ${CODE}`)
  return null
}

/** The pages name the code differently. One that was checked a page earlier counts too. */
export function proveCode(
  world: World,
  account: string,
  { code, verificationCode }: { code?: string; verificationCode?: string },
): void {
  const state = world.codes.get(account)
  if (state !== 'checked' && (!state || (code ?? verificationCode) !== CODE)) {
    throw new Refusal('验证码错误', 'The verification code is wrong')
  }
  world.codes.delete(account)
}
