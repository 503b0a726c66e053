/**
 * Holds the demo account's name by language code; a code without an entry gives undefined.
 */
export const roleNames: Record<string, string> = {
  zh_CN: '示例账户',
  zh_TW: '示例帳戶',
  en_US: 'Demo Account',
  de_DE: 'Demo-Konto',
  es_ES: 'Cuenta simulada',
  it_IT: 'Conto demo',
  ko_KR: '아날로그 계정',
  nl_NL: 'Demo-account',
  pt_BR: 'Conta de Demostração',
  pt_PT: 'Conta Demo',
  tr_TR: 'Demo Account',
}
