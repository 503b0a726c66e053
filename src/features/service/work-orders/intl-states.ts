import type { DictEntry } from '@/core/records/dictionary'
import type { IntlWorkOrderRecord } from '@/core/records/intl-work-order'
import type { StateLook } from '@/components/state/state-look'

const colors: StateLook['color'][] = ['accent', 'warning', 'success', 'danger', 'accent', 'warning']

/** The state of an International work order; its name comes from the dictionary "workOrderStatus". */
export const intlOrderColor = (status: number | undefined): StateLook['color'] =>
  colors[status ?? -1] ?? 'text-tertiary'

/** "" for a value that the dictionary doesn't have. */
export const labelOf = (entries: readonly DictEntry[], value: number | undefined): string =>
  (value !== undefined && entries.find(({ dictValue }) => Number(dictValue) === value)?.labelName) || ''

/** In warranty or out of it, as the cloud words it. */
export const intlWarrantyBadge = ({
  warrantyStatus,
  warrantyStatusName,
}: Pick<IntlWorkOrderRecord, 'warrantyStatus' | 'warrantyStatusName'>) =>
  warrantyStatusName
    ? { text: warrantyStatusName, color: ['success', 'danger'][warrantyStatus ?? -1] ?? 'text-tertiary' }
    : undefined
