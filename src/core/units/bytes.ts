const units = ['B', 'KB', 'MB', 'GB', 'TB']

/** Such as "1.50KB". */
export function formatBytes(bytes: number): string {
  let size = bytes
  let unit = 0
  for (; size >= 1024 && unit < units.length - 1; unit++) size /= 1024
  return `${unit ? size.toFixed(2) : size}${units[unit]}`
}

/** What a value takes as text in storage. */
export function formatTextSize(value: unknown, encoding = 'utf-8'): string {
  const text = typeof value === 'string' ? value : (JSON.stringify(value) ?? '')
  return formatBytes(/^utf-?16$/i.test(encoding) ? text.length * 2 : new Blob([text]).size)
}
