import { ContentType } from '@/core/enums'

export interface OperationOnWire {
  path: string
  method?: 'GET' | 'POST'
  contentType?: string
  /** ms; that of a file goes by its size. */
  timeout?: number
  timeoutRetry?: number
  failRetry?: number
  /** The reply is a record: a text in its place is what came of one. */
  record?: true
}

/** A busy device answers a read with this text. */
export const DEVICE_BUSY = 'wait wait me'

/** A read may be sent again; a write or a file never is by itself. */
const read = { timeout: 15_000, timeoutRetry: 1, failRetry: 1 }
const write = { timeout: 15_000 }
/** Their callers ask again in their own time. */
const poll = { timeout: 5000 }
const form = { contentType: ContentType.APPLICATION_X_WWW_FORM_URLENCODEED }
const file = { contentType: 'application/octet-stream' }

/** What the device's access point offers, and where. */
export const operations = {
  topology: { path: '/topology', method: 'GET', record: true, ...read },
  readParams: { path: '/params/read', record: true, ...read },
  writeParams: { path: '/params/write', record: true, ...write },
  chart: { path: '/chart', record: true, ...read },
  stationConfig: { path: '/station/config', ...form, ...write },
  stationStatus: { path: '/station/status', method: 'GET', record: true, ...poll },
  disconnectTime: { path: '/station/disconnect', ...form, ...write },
  upgradeStart: { path: '/upgrade/start', ...write },
  upgradeChunkInfo: { path: '/upgrade/chunk', ...write },
  upgradeFile: { path: '/upgrade/file', ...file },
  upgradeStatus: { path: '/upgrade/status', record: true, ...poll },
  /** Modules below version 201.000.000. */
  upgradeStartOld: { path: '/firmware/start', ...form, ...write },
  upgradeFileOld: { path: '/firmware/file', ...file },
} satisfies Record<string, OperationOnWire>

export type Operation = keyof typeof operations
