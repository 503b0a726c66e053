/** Languages that the app itself speaks. A tenant may offer others: his texts lie over the English ones then. */
export const shippedLanguages = [
  'zh_CN',
  'zh_TW',
  'en_US',
  'de_DE',
  'es_ES',
  'fr_FR',
  'it_IT',
  'ko_KR',
  'nl_NL',
  'pt_BR',
  'pt_PT',
  'ru_RU',
  'tr_TR',
] as const

export type ShippedLanguage = (typeof shippedLanguages)[number]

export const shippedLanguage = (code: string): ShippedLanguage =>
  shippedLanguages.find((known) => known === code) ?? 'en_US'
