const first = '000.000.001'
const release = (...majors: string[]) => majors.map((major) => `${major}.000.000`)
const builds = (count: number) => Array.from({ length: count }, (_, build) => `001.000.00${build}`)

/** The on-site tables that come with the app: versions by device type, a folder a family. */
export const tableCatalogue = {
  'debug-group-config': {
    202: release('001', '002', '003', '004', '007', '600', '610', '620', '640', '700'),
    206: release('002', '600'),
    209: release('001', '640'),
    220: release('001', '600'),
    302: builds(6),
    705: [first],
    706: release('001', '002'),
    707: [first],
    720: [...builds(4), ...release('002', '004')],
    721: builds(8),
    730: release('001', '003'),
  },
  'debug-special-param-config': {
    202: release('001', '002', '003', '004', '007', '600', '610', '620', '640', '700'),
    206: release('002', '600'),
    209: release('001'),
    220: release('001'),
    302: release('001'),
    705: [first],
    706: release('001', '002'),
    707: [first],
    730: release('001'),
  },
  'debug-event-record': {
    202: release('600', '620', '640', '700'),
    206: release('600'),
    209: release('640'),
    220: release('600'),
    710: release('600'),
  },
} as const satisfies Record<string, Record<number, readonly string[]>>

export type TableFamily = keyof typeof tableCatalogue

/**
 * Whether a device can tell the version `told` on the acquisition link. Hybrid inverters and converters have one of their own
 * there. A version with places for the pages is the one that its devices are listed by.
 */
export function canTell(
  { productTypeCode, productProtocol: listed }: { productTypeCode: number | string; productProtocol: string },
  told: string,
): boolean {
  if (!listed || told === listed) return true
  const has = (family: TableFamily, type: number | string) => {
    const versions: Record<string, readonly string[]> = tableCatalogue[family]
    return versions[type]?.includes(told) ?? false
  }
  if (has('debug-special-param-config', productTypeCode)) return false
  const types = Object.keys(tableCatalogue['debug-event-record'])
  return (
    has('debug-event-record', productTypeCode) || !types.some((other) => has('debug-event-record', other))
  )
}
