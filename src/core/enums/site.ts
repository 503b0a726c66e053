/**
 * Codes for server sites, languages, home tabs and links to other apps, where language codes take
 * an underscore ('zh_CN') although the Intl functions of JavaScript expect a hyphen ('zh-CN').
 */
export const ServerSite = {
  CHINA_STATION: 1,
  INTERNATIONAL_STATION: 2,
} as const
export type ServerSite = (typeof ServerSite)[keyof typeof ServerSite]

/** What the app itself speaks is in `core/locale/languages.ts`. */
export const Language = {
  SIMPLIFIED_CHINESE: 'zh_CN',
  ENGLISH: 'en_US',
  TRADITIONAL_CHINESE: 'zh_TW',
  BRAZILIAN_PORTUGUESE: 'pt_BR',
  GERMAN: 'de_DE',
  TURKISH: 'tr_TR',
  DUTCH: 'nl_NL',
  PORTUGUESE: 'pt_PT',
  SPANISH_LANGUAGE: 'es_ES',
  ITALIAN: 'it_IT',
  KOREAN: 'ko_KR',
  RUSSIAN: 'ru_RU',
} as const
export type Language = (typeof Language)[keyof typeof Language]

/**
 * FOLLOW_SYSTEM is no language code: it has to be resolved to a member of Language before texts
 * can be looked up.
 */
export const LanguageChoice = {
  CHINESE: 'zh_CN',
  ENGLISH: 'en_US',
  FOLLOW_SYSTEM: 'follow_system',
} as const
export type LanguageChoice = (typeof LanguageChoice)[keyof typeof LanguageChoice]

/**
 * Counts from 1, so a key is not an array index: PLANT_PAGE would be index 0.
 */
export const HomeTabKey = {
  PLANT_PAGE: 1,
  STATISTICS_PAGE: 2,
  CREATE_STATION_BUTTON: 3,
  SERVICE_PAGE: 4,
  MY_PAGE: 5,
} as const
export type HomeTabKey = (typeof HomeTabKey)[keyof typeof HomeTabKey]

export const AppUrlScheme = {
  HARMONY_ALIPAY: 'alipays://',
  ANDROID_AND_IOS_ALIPAY: 'alipay://',
  WECHAT: 'weixin://',
  PETAL_MAP: 'maps://',
} as const
export type AppUrlScheme = (typeof AppUrlScheme)[keyof typeof AppUrlScheme]
