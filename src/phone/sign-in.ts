import type { Capability } from './capability'

export interface AppleUser {
  /** Apple's lasting id of the user. */
  openId: string
  email?: string
  fullName?: string
  identityToken?: string
  authorizationCode?: string
}

/** Signing in with an account of another app. Each rejects as cancelled. */
export interface SignIn extends Capability {
  has(provider: 'weixin' | 'apple'): boolean
  /** The code that the cloud exchanges for the user. */
  weixin(): Promise<{ code: string }>
  apple(): Promise<AppleUser>
}
