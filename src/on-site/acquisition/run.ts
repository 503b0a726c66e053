import type { CurrentDevice } from '@/on-site/devices'
import type { SciLink } from '@/on-site/sci/request'
import type { TcpSocket } from '@/on-site/sci/tcp-link'

/** A part of the device that keeps records of its own. */
export interface DataSource {
  /** The part's device number on the link. */
  key: string | number
  text: string
}

/** What every acquisition works with. A failure or a cancelled run is thrown; records saved before it stay. */
export interface AcquisitionRun {
  link: SciLink & Pick<TcpSocket, 'realTimeParamesValues'>
  device: CurrentDevice
  /** In the order in which the user chose them. */
  sources: readonly DataSource[]
  /** Hears whole percentages. */
  onProgress: (percent: number) => void
  signal?: AbortSignal
}

/** How much of each source is fetched. */
export const RecordScope = {
  LATEST_DATA: 1,
  ALL_RECORD: 2,
  TWO_HUNDRED_RECORD: 3,
  SIX_HUNDRED_RECORD: 4,
} as const
export type RecordScope = (typeof RecordScope)[keyof typeof RecordScope]
