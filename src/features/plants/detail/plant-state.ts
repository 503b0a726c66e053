/*
 * Maps a plant's status number to the look it is shown with; a status outside the four listed
 * gives undefined, which callers must handle.
 */
import { stateLook as look, type StateLook } from '@/components/state/state-look'
import { StationStatusEnum } from '@/core/enums'

const plantStates: Record<number, StateLook> = {
  [StationStatusEnum.STATION_NORMAL]: look('online', 'success'),
  [StationStatusEnum.STATION_OFFLINE]: look('offline', 'text-tertiary'),
  [StationStatusEnum.STATION_ALARM]: look('alarm', 'danger'),
  [StationStatusEnum.UNBOUND]: look('unbound', 'accent'),
}
export const plantState = (status: number): StateLook | undefined => plantStates[status]
