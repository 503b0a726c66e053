/** "201.003.007" is 201003007: later versions are larger numbers. */
export function numberToVersion(value: number | string): string {
  const digits = String(Math.trunc(Number(value))).padStart(9, '0')
  return [digits.slice(0, -6), digits.slice(-6, -3), digits.slice(-3)].join('.')
}

/** Not a number for anything but a version. */
export const versionToNumber = (version: string): number =>
  isVersionText(version) ? Number(version.replaceAll('.', '')) : Number.NaN

export const isVersionText = (text: string): boolean => /^\d{3}\.\d{3}\.\d{3}$/.test(text)
