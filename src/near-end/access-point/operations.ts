import { ContentType } from '@/core/enums'

export interface OperationOnWire {
  path: string
  method?: 'GET' | 'POST'
  contentType?: string
  /** ms; none for a file, which takes as long as it takes. */
  timeout?: number
  timeoutRetry?: number
  failRetry?: number
}

/** A read may be sent again; a write or a file never is by itself. */
const read = { timeout: 15_000, timeoutRetry: 1, failRetry: 1 }
const write = { timeout: 15_000 }
/** Their callers ask again in their own time. */
const poll = { timeout: 5000 }
const form = { contentType: ContentType.APPLICATION_X_WWW_FORM_URLENCODEED }
const file = { contentType: 'application/octet-stream' }

/** What the device's access point offers, and where. */
export const operations = {
  topology: { path: '/topology', method: 'GET', ...read },
  readParams: { path: '/params/read', ...read },
  writeParams: { path: '/params/write', ...write },
  chart: { path: '/chart', ...read },
  stationConfig: { path: '/station/config', ...form, ...write },
  stationStatus: { path: '/station/status', method: 'GET', ...poll },
  disconnectTime: { path: '/station/disconnect', ...form, ...write },
  upgradeStart: { path: '/upgrade/start', ...write },
  upgradeChunkInfo: { path: '/upgrade/chunk', ...write },
  upgradeFile: { path: '/upgrade/file', ...file },
  upgradeStatus: { path: '/upgrade/status', ...poll },
  /** Modules below version 201.000.000. */
  upgradeStartOld: { path: '/firmware/start', ...form, ...write },
  upgradeFileOld: { path: '/firmware/file', ...file },
} satisfies Record<string, OperationOnWire>

export type Operation = keyof typeof operations
