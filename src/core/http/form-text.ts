/** A record as the text of a form or a query: "a=1&b[c]=2&d[0]=3", its signs escaped. What is undefined is left out. */
export function formText(record: object): string {
  const pairs: string[] = []
  const add = (name: string, value: unknown): void => {
    if (value === undefined) return
    if (typeof value === 'object' && value !== null) {
      for (const [key, inner] of Object.entries(value)) add(`${name}[${key}]`, inner)
    } else pairs.push(`${encodeURIComponent(name)}=${encodeURIComponent(String(value ?? ''))}`)
  }
  for (const [key, value] of Object.entries(record)) add(key, value)
  return pairs.join('&')
}
