/** How strong a radio is, from 0 (hardly there) to 3. */
export const signalLevel = (dBm: number): number => [-80, -70, -60].filter((limit) => dBm >= limit).length

const pictures = ['none', 'low', 'middle', 'high']

export const signalPicture = (dBm: number): string =>
  `/static/images/service/wifi-config/icon-wifi-${pictures[signalLevel(dBm)]}.svg`
