export interface WiredDevice {
  type: string
  version: string
  sn: string
  /** kW */
  ratedPower?: number
}

/** What is wired to each module of the simulated site. On site and in the cloud it is the same. */
export const wired: Record<string, WiredDevice[]> = {
  WIFI00000000000001: [
    { type: '202', version: '600.000.000', sn: 'INV6000000000000A1', ratedPower: 50 },
    { type: '202', version: '001.000.000', sn: 'INV0010000000000B2', ratedPower: 30 },
    { type: '220', version: '001.000.000', sn: 'HYB0010000000000C3', ratedPower: 10 },
    { type: '209', version: '001.000.000', sn: 'PCS0010000000000D4', ratedPower: 100 },
    { type: '706', version: '001.000.000', sn: 'LOG0010000000000E5' },
  ],
}
