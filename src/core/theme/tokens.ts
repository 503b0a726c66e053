export type ThemeName = 'default' | 'dark' | 'intl' | 'intlDark'

interface Palette {
  brand: string
  onBrand: string
  accent: string
  textPrimary: string
  textSecondary: string
  textTertiary: string
  disable: string
  pageBg: string
  cardBg: string
  popBg: string
  inputBg: string
  line: string
  lineStrong: string
  success: string
  warning: string
  danger: string
  /** The four above are for marks and fills. Words take these, to be read in the sun. */
  accentText: string
  successText: string
  warningText: string
  dangerText: string
  /** Behind small white figures and words. */
  countBg: string
  /** The way out of a dialog, beside its main button. */
  cancelText: string
  shadow: string
}

const light: Palette = {
  brand: '#1f4168',
  onBrand: '#fff',
  accent: '#648eef',
  textPrimary: '#333',
  textSecondary: '#666',
  textTertiary: '#999',
  disable: '#c4c8d0',
  pageBg: '#f3f4f6',
  cardBg: '#fff',
  popBg: '#fff',
  inputBg: '#f3f4f6',
  line: '#ebedf0',
  lineStrong: '#d7d7d9',
  success: '#06c584',
  warning: '#ffb74b',
  danger: '#ff3f3f',
  accentText: '#3262cf',
  successText: '#047a52',
  warningText: '#9a5b00',
  dangerText: '#d62828',
  countBg: '#d62828',
  cancelText: '#666',
  shadow: '0 4rpx 24rpx rgb(31 65 104 / 7%)',
}

const dark: Palette = {
  ...light,
  brand: '#7ea2f5',
  onBrand: '#10131f',
  accent: '#7ea2f5',
  textPrimary: 'rgba(255, 255, 255, 0.84)',
  textSecondary: 'rgba(255, 255, 255, 0.56)',
  textTertiary: 'rgba(255, 255, 255, 0.38)',
  disable: 'rgba(255, 255, 255, 0.24)',
  pageBg: '#14161f',
  cardBg: '#1d202c',
  popBg: '#252837',
  inputBg: '#2a2e3e',
  line: 'rgba(255, 255, 255, 0.08)',
  lineStrong: 'rgba(255, 255, 255, 0.16)',
  accentText: '#7ea2f5',
  successText: '#06c584',
  warningText: '#ffb74b',
  dangerText: '#ff6b6b',
  cancelText: 'rgba(255, 255, 255, 0.38)',
  shadow: 'none',
}

/** The four looks. Widgets name a token, never a colour of their own. */
export const palettes: Record<ThemeName, Palette> = {
  default: light,
  dark,
  intl: { ...light, brand: '#0a1535' },
  intlDark: dark,
}

/** Named design values of the kit's properties: colour names with their dark twins, and font sizes in rpx. */
export const themeTokens = {
  primary: light.textPrimary,
  'primary-dark': dark.textPrimary,
  secondary: light.textSecondary,
  'secondary-dark': dark.textSecondary,
  tertiary: light.textTertiary,
  'tertiary-dark': dark.textTertiary,
  white: '#ffffff',
  'white-dark': dark.textPrimary,
  disable: light.disable,
  'disable-dark': dark.disable,
  'pop-bg': light.popBg,
  'pop-bg-dark': dark.popBg,
  'page-bg': light.pageBg,
  'page-bg-dark': dark.pageBg,
  'primary-line': light.line,
  'primary-line-dark': dark.line,
  'secondary-line': light.lineStrong,
  'secondary-line-dark': dark.lineStrong,
  cardcolor: dark.cardBg,
  inputcolor: dark.inputBg,
  disablecolor: dark.disable,
  bodycolor: dark.pageBg,
  textDisableColor: dark.textTertiary,
  'font-size-20': 20,
  'font-size-24': 24,
  'font-size-28': 28,
  'font-size-30': 30,
  'font-size-32': 32,
  'font-size-36': 36,
  'font-size-40': 40,
  'font-size-44': 44,
  'font-size-48': 48,
  'font-size-56': 56,
} as const

export type ThemeToken = keyof typeof themeTokens

export const isThemeToken = (name: string): name is ThemeToken => Object.hasOwn(themeTokens, name)
