import type { SimHttpReply } from '@sim/phone/world'
import type { SimDevice } from './device'
import type { SimModule } from './module'

/** What goes wrong with upgrades; may be changed at any time. */
export interface SimUpgradeFaults {
  /** Step 1 to 18 at which the device gives up. */
  failsAt?: number
  /** What an upload in the old way is answered. */
  oldStatus?: number
}

interface Run {
  device: SimDevice
  /** Parts of the file, and which of them comes or has come last. */
  parts: number
  part: number
  /** Bytes that were announced. */
  size?: number
  /** When the part was whole. */
  since?: number
  done: boolean
  /** The step at which the device has given up. */
  failedAt?: number
}

const lastStep = 18
/** Told by a device that lacks the file. */
const withoutFile = 7
/** From here on the device holds the file. */
const received = 10

export interface UpgradeRequest {
  sn_list?: string[]
  chunk_coun?: number
  current_chunk_size?: number
  current_chunk_index?: number
}

/** A package names its version in its first bytes, or none. */
const versionOf = (file: Uint8Array) => {
  const [version] = /^\d{3}\.\d{3}\.\d{3}/.exec(String.fromCharCode(...file.subarray(0, 11))) ?? []
  return version ? Number(version.replaceAll('.', '')) : undefined
}

/** Upgrades devices by serial number, through steps 0 to 18; one that comes in parts goes through them for each. */
export function createUpgrades(module: SimModule, time: number, faults: SimUpgradeFaults) {
  const files: Uint8Array[] = []
  let run: Run | undefined
  let old = false

  const refusal = (reason: string): SimHttpReply => ({ status: 400, body: reason })

  function step({ since, done }: Run): number {
    if (done || !since) return done ? lastStep : 0
    const at = Math.min(1 + Math.floor(((Date.now() - since) / time) * (lastStep - 1)), lastStep - 1)
    return at === withoutFile ? at + 1 : at
  }

  function begin({ sn_list: [sn = ''] = [] }: UpgradeRequest, parts = 1, part = 1, size?: number) {
    const device = module.find(sn)
    if (!device) return refusal('no such device')
    if (part > 1 && (run?.device !== device || run.part !== part - 1 || !run.done)) {
      return refusal('a part is missing')
    }
    run = { device, parts, part, size, done: false }
    return { body: {} }
  }

  function finish(own: Run): void {
    if (run !== own) return
    if (faults.failsAt) return void (own.failedAt = faults.failsAt)
    own.done = true
    if (own.part === own.parts) own.device.upgrade(versionOf(files.at(-own.parts)!))
  }

  return {
    files,
    /** A module that starts anew takes its access point with it. */
    isAway: () =>
      run?.device.sn === module.sn &&
      run.part === run.parts &&
      step(run) > received &&
      step(run) < received + 4,

    start: (request: UpgradeRequest) => begin(request),
    announce: (request: UpgradeRequest) =>
      begin(request, request.chunk_coun, request.current_chunk_index, request.current_chunk_size),

    take(body: unknown): SimHttpReply {
      if (!(body instanceof Uint8Array) || !body.length) return refusal('empty file')
      if (!run || run.since) return refusal('nothing was announced')
      if (run.size !== undefined && run.size !== body.length) return refusal('wrong size')
      files.push(body)
      run.since = Date.now()
      setTimeout(finish, time, run)
      return { body: {} }
    },

    /** A device that is not being upgraded has nothing to tell. */
    status({ sn_list: [sn] = [] }: UpgradeRequest) {
      if (!run || run.device.sn !== sn) return { result: 0, status: 0, percent: 0 }
      const failsAt = run.failedAt ?? faults.failsAt ?? Infinity
      const status = run.failedAt ?? Math.min(step(run), failsAt)
      const result = status === failsAt ? 2 : run.done ? 1 : 0
      return { result, status, percent: Math.floor((status / lastStep) * 100) }
    },

    /** The old way knows the module alone. */
    startOld(): SimHttpReply {
      old = true
      return { body: {} }
    },
    takeOld(body: unknown): SimHttpReply {
      const { oldStatus = 200 } = faults
      if (!(body instanceof Uint8Array) || !body.length) return refusal('empty file')
      if (!old) return refusal('nothing was announced')
      if (oldStatus !== 200) return { status: oldStatus, body: 'upgrade failed' }
      old = false
      files.push(body)
      module.devices[0]!.upgrade(versionOf(body))
      module.withoutTopology = false
      return { body: {} }
    },
  }
}
