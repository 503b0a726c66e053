/** Where to fetch what the phone or a device will run: on an open line anybody could put something else in its place. */
export const packageAddress = (address: string): string =>
  address.startsWith(`${globalThis.location?.origin}/`) ? address : address.replace(/^http:/i, 'https:')
