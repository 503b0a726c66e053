import type { LoginWay, VerifyMethod, VerifyOperation } from '@/core/enums'

/** Shows that the slider captcha was passed: the token, "---" and the JSON text of the point. */
export interface CaptchaProof {
  verifyToken?: string
  secondVerification?: string
}

/** PNG pictures in Base64. */
export interface CaptchaPicture {
  verifyToken: string
  jigsawImageBase64: string
  originalImageBase64: string
}

export interface SignInRequest {
  userName?: string
  phone?: string
  email?: string
  password?: string
  loginWay: LoginWay
  loginType: 'app'
  captchaBO?: CaptchaProof
}

export interface SignInReply {
  token: string
  id: string
  userName: string
  nickname: string | null
  tenantId: string
  roleId: string
  roleKey: string
  phone: string | null
  email: string | null
  sign?: string
  /** 1 phone number, 2 e-mail address, 0 nothing. */
  lackInfoType: number
  organizationId: string
  devicePermissionLevel: number | null
  /** A `PasswordStrength`. */
  simplePasswordFlag: number
}

export interface CodeRequest {
  method: VerifyMethod
  account: string
  operation: VerifyOperation
}

export interface CodeCheck {
  verifyMethod: VerifyMethod
  operation: VerifyOperation
  account: string
  code: string
}

/** A user as others find him by his name, phone number or e-mail address. */
export interface UserMatch {
  id: string
  userName: string
  phone: string | null
  email: string | null
}

export interface UserInfoRecord extends UserMatch {
  nickname: string | null
  employeeNo: string | null
  /** Address of the avatar. */
  imgUrl: string | null
  country: string | null
  province: string | null
  city: string | null
  district: string | null
  address: string | null
  qqNo: string | null
  wxNo: string | null
  /** Set while the account is bound to WeChat, and `appleOpenId` to Apple. */
  openId: string | null
  miniOpenId: string | null
  appleOpenId: string | null
  /** 1 enabled. */
  userStatus: number
  alarmNotifyFlag: number
  organizationId: string
  orgName: string | null
  tenantId: string
  remark: string | null
  roleId: string
  roleKey: string
  roleName: string
  i18nKey: string | null
  createdTime: string
  parentOrganizationId: string | null
  parentOrganizationName: string | null
  guestUserId: string | null
}

/** How the user wants income and environmental benefits counted. */
export interface GeneralSettings {
  coalSave?: number
  reduction?: number
  treePlanting?: number
  newMonetaryUnit?: string | number
  newMonetaryUnitName?: string
  /** The income currency has been changed. */
  monetaryUnitUpdatedStatus?: boolean
  /** 0 or false while income is being converted into a new currency. */
  calculationCompleted?: boolean | number
}

/** The fields to change, with the user they belong to. */
export interface UserChange {
  id: string | number
  userName: string
  /** The user's present role. */
  updateRoleKey: string
  nickname?: string | null
  orgName?: string | null
  phone?: string | null
  email?: string | null
  userStatus?: number
  roleName?: string
  imgUrl?: string
}

export interface NewUser {
  roleKey: string
  userName: string
  nickname?: string
  orgName?: string
  password: string
  phone?: string
  email?: string
}
