import dayjs from 'dayjs'

/** How a warranty stands, by the last word of its texts' keys. It ends with its last day. */
export function warrantyState(until: string | null | undefined) {
  if (!until) return 'unknown'
  return dayjs().isAfter(until, 'day') ? 'OverInsurance' : 'InInsurance'
}

export const warrantyColors = { unknown: 'accent', OverInsurance: 'danger', InInsurance: 'success' }
