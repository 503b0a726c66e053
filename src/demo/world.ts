/** The people, plants and devices of the demo world. Ids are texts: as numbers they would lose their last digits. */
export const stationIDs = {
  STATIONID_ONE: '1701412846210138101',
  STATIONID_TWO: '1701412846210138202',
  STATIONID_THREE: '1701412846210138303',
  STATIONID_FOUR: '1701412846210138404',
  STATIONID_FIVE: '1701412846210138505',
  STATIONID_SIX: '1701412846210138606',
} as const

export const inverterSNs = {
  ONE: '30214501A2305170010216',
  TWO: '30214502B2306C10027',
  THREE: '30214503C118D23070038',
  FOUR: '30214504A2308E100049',
  FIVE: '30214505A2308E100050',
  SIX: '302145061AB2309110061',
  SEVEN: '302145072C23100072',
  EIGHT: '30214508D2310F0083',
  NINE: '30214509E2311000094',
  TEN: '30214510F231112G0105',
} as const

export const hybridInverterSNs = {
  ONE: '30526001H2305J00010011',
  TWO: '305260022306000022',
  THREE: '305260033K2307L033',
  FOUR: '305260042308000044',
} as const

/** Modules that report over 4G. */
export const gprsPNs = {
  ONE: '30817001P230500011',
  TWO: '30817002P230600022',
  THREE: '30817003Q2307R0033',
  FOUR: '30817004S23080T00044',
} as const

/** Modules that report over WiFi. */
export const wifiPNS = {
  FIVE: '30919005W23050X00055',
  SIX: '30919006W23060X00066',
  SEVEN: '30919007W23070X00077',
  EIGHT: '30919008Y230800088',
} as const

export const communicationModulePNs = { ...gprsPNs, ...wifiPNS } as const

/** The first is the hybrid inverter that logs for its plant. */
export const dtuSNs = { ONE: hybridInverterSNs.THREE, TWO: '3A:51:0C:7E:92:B4:1D:02' } as const

export const chargerSNs = { ONE: '30630051230801' } as const

export const meterSNs = { ONE: '3A:51:0C:7E:92:B4:2E:01' } as const

export const demoUserId = '1704123456789012301'

/** Whether a table holds exactly this id or serial number. */
export const holds = (table: Readonly<Record<string, string>>, id: string): boolean =>
  Object.values(table).includes(id)

/** Ids of records that nothing else names, in the cloud's form of 19 digits. */
export const recordId = (family: number, index: number): string =>
  `16816542${String(family).padStart(4, '0')}${String(index).padStart(7, '0')}`
