const units = ['bytes', 'KB', 'MB', 'GB', 'TB']

/** Size of a value's text in storage, such as "1.50KB". */
export function formatTextSize(value: unknown, encoding = 'utf-8'): string {
  const text = typeof value === 'string' ? value : (JSON.stringify(value) ?? '')
  let size = /^utf-?16$/i.test(encoding) ? text.length * 2 : new Blob([text]).size
  let unit = 0
  for (; size > 1024 && unit < units.length - 1; unit++) size /= 1024
  return `${size.toFixed(2)}${units[unit]}`
}
