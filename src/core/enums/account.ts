/**
 * Holds the fixed codes for sign-in, verification, roles and phone permissions. Each constant
 * object is paired with a type of the same name, the union of its values, so one import serves as
 * value and type. `as const` keeps the literals; without it the unions would widen to string or
 * number.
 */
export const LoginType = {
  LOGIN_TYPE_PC: 'pc',
  LOGIN_TYPE_APP: 'app',
  LOGIN_TYPE_PAD: 'pad',
} as const
export type LoginType = (typeof LoginType)[keyof typeof LoginType]

export const LoginWay = {
  LOGIN_WAY_USERNAME: 1,
  LOGIN_WAY_PHONE: 2,
  LOGIN_WAY_EMAIL: 3,
  LOGIN_WAY_WECHAT: 4,
  LOGIN_WAY_SUPERIOR: 5,
  LOGIN_WAY_APPLE: 6,
} as const
export type LoginWay = (typeof LoginWay)[keyof typeof LoginWay]

/**
 * Phone and email have other numbers than in LoginWay, where they are 2 and 3. The compiler
 * accepts 1 or 2 as either type, so it won't catch a mix-up.
 */
export const VerifyMethod = {
  PHONE: 1,
  EMAIL: 2,
} as const
export type VerifyMethod = (typeof VerifyMethod)[keyof typeof VerifyMethod]

export const VerifyOperation = {
  REGISTER: 1,
  FORGET_PASSWORD: 2,
  REPLACE_BIND: 3,
  LOGOFF_ACCOUNT: 4,
  ALARM_CONFIG_CUSTOM: 5,
  ALARM_CONFIG_PLATFORM: 6,
} as const
export type VerifyOperation = (typeof VerifyOperation)[keyof typeof VerifyOperation]

export const UserRole = {
  DISTRIBUTOR: 'ROLE_APPLICATION_DISTRIBUTOR',
  OWNER: 'ROLE_APPLICATION_OWNER',
  TENANT: 'ROLE_TENANT_MANAGER',
} as const
export type UserRole = (typeof UserRole)[keyof typeof UserRole]

/** The users that a role is meant for: owners, installers and dealers are "business". */
export const RoleType = {
  ADMIN: 1,
  TENANT: 2,
  BUSINESS: 3,
} as const
export type RoleType = (typeof RoleType)[keyof typeof RoleType]

export const LoginToolEntry = {
  WI_FI_CONFIG: 1,
  LOCAL_DEBUGGING: 2,
  QUICK_INSTALL: 3,
} as const
export type LoginToolEntry = (typeof LoginToolEntry)[keyof typeof LoginToolEntry]

/**
 * Both values are truthy, so compare with a member instead of testing the value itself.
 */
export const BindStatus = {
  BIND: 1,
  UNBOUND: 2,
} as const
export type BindStatus = (typeof BindStatus)[keyof typeof BindStatus]

export const ThirdPartyProvider = {
  WEIXIN: 'weixin',
  APPLE: 'apple',
} as const
export type ThirdPartyProvider = (typeof ThirdPartyProvider)[keyof typeof ThirdPartyProvider]

/**
 * Weak is 1 and strong is 0: a truthiness test is true for the weak one.
 */
export const PasswordStrength = {
  WEAKPWD: 1,
  STRONGPWD: 0,
} as const
export type PasswordStrength = (typeof PasswordStrength)[keyof typeof PasswordStrength]

export const PermissionType = {
  ALBUM: 'album',
  CAMERA: 'camera',
  LOCATION: 'location',
  MICROPHONE: 'microphone',
  SYSTEM_LOCATION: 'systemLocation',
} as const
export type PermissionType = (typeof PermissionType)[keyof typeof PermissionType]
