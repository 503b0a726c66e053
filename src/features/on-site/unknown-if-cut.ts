import { LinkCancelled } from '@/near-end/errors'

/** Who leaves Bluetooth while a value is on its way cuts the link: nobody knows whether it arrived. */
export function unknownIfCut(error: unknown): 'unconfirmed' {
  if (error instanceof LinkCancelled) return 'unconfirmed'
  throw error
}
