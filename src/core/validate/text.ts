/** A mobile number of mainland China. */
export const isPhoneNumber = (text: string): boolean => /^1[3-9]\d{9}$/.test(text)

/** A phone number as it is sent. Pasted ones come in groups, and some phones put invisible marks around them. */
export const ungrouped = (text: string): string => text.replace(/[\s\p{Cf}]/gu, '')

/** A user name, e-mail address or phone number by which an account is looked for. Only a phone number is nothing but digits. */
export function accountText(text: string): string {
  const number = ungrouped(text)
  return /^\+?\d+$/.test(number) ? number : text.trim()
}

const word = String.raw`[^\s<>()[\]\\.,;:@"]+`
const address = new RegExp(
  String.raw`^(${word}(\.${word})*|".+")@(\[\d{1,3}(\.\d{1,3}){3}\]|([A-Za-z\d-]+\.)+[A-Za-z]{2,})$`,
)
export const isEmail = (text: string): boolean => address.test(text)

/** For texts from outside: an address of any other scheme could run code in the app's own name. */
export const isWebAddress = (text?: string | null): text is string => /^https?:\/\//i.test(text ?? '')

export const isSignedDecimal = (text: string): boolean => /^[+-]?(0|[1-9]\d*)(\.\d+)?$/.test(text)
export const isSixDigitCode = (text: string): boolean => /^\d{6}$/.test(text)
export const isDigitsOnly = (text: string): boolean => /^\d+$/.test(text)
export const hasNoWhitespace = (text: string): boolean => !/\s/.test(text)

/** At least four letters or two ideographs. */
export function isUserNameLengthValid(text: string): boolean {
  const ideographs = text.match(/[\u4e00-\u9fff]/g)?.length ?? 0
  return text.length + ideographs >= 4
}

/** 8 to 20 characters without blanks, letters and digits among them. */
export const isPasswordValid = (text: string): boolean => /^(?=.*[A-Za-z])(?=.*\d)\S{8,20}$/.test(text)

/** Every digit of a stored number, and never an exponent. */
const plainNumber = (value: number) =>
  value.toLocaleString('en-US', { useGrouping: false, maximumFractionDigits: 20 })

/**
 * A decimal as it is being typed: a comma is a point, and only what can't stand there goes. Whether it lies within its limits
 * is for later, when the field is left. A stored number becomes the text to start with.
 */
export function decimalText(
  typed: string | number | null | undefined,
  { decimals = 3, signed = false }: { decimals?: number; signed?: boolean } = {},
): string {
  if (typeof typed === 'number') return plainNumber(typed)
  // The first of both marks only groups the digits, as in a pasted "1.234,5".
  const text = (typed ?? '')
    .trim()
    .replace(/\.(?=.*,\d)|,(?=.*\.\d)/g, '')
    .replaceAll(',', '.')
  const sign = signed && /^[-−]/.test(text) ? '-' : ''
  const [whole = '', ...rest] = text.replace(/[^\d.]/g, '').split('.')
  if (!rest.length || !decimals) return sign + whole
  return `${sign}${whole || '0'}.${rest.join('').slice(0, decimals)}`
}

/** A decimal that was typed, as it is sent: "12." wasn't typed to its end. */
export const endedDecimal = (typed: string): string => typed.trim().replace(/\.$/, '')

/** The checks of form fields, under the names that forms know. */
export const regRules = {
  checkMobilePhoneRegRule: isPhoneNumber,
  checkEmailRegRule: isEmail,
  checkPasswordRule: isPasswordValid,
  isPasswordValid,
  /** Up to three decimals. The point may come last, for it is checked while typing. */
  checkDecimalRegRule: (text: string): boolean => /^\d+(\.\d{0,3})?$/.test(text),
  checkIsNumericAndAlphabeticText: (text: string): boolean => /^[A-Za-z\d]+$/.test(text),
}
