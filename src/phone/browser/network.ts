/*
 * Tells the type of network from `onLine` and, where the browser has it, `navigator.connection`.
 * Events of both lead to the same function, which reads the state afresh.
 */
import type { Network, NetworkType } from '../network'
import { listen } from './dom'

interface NetworkInformation extends EventTarget {
  type?: string
}

const connection = () => (navigator as Navigator & { connection?: NetworkInformation }).connection

function currentType(): NetworkType {
  if (!navigator.onLine) return 'none'
  const type = connection()?.type
  // No `connection`, or a type such as `cellular`, gives `unknown`, which still counts as
  // connected.
  return type === 'wifi' || type === 'ethernet' ? type : 'unknown'
}

export const network: Network = {
  type: async () => currentType(),
  onChange(listener) {
    const tell = () => {
      const networkType = currentType()
      listener({ isConnected: networkType !== 'none', networkType })
    }
    const stops = [listen(window, ['online', 'offline'], tell), listen(connection(), ['change'], tell)]
    return () => stops.forEach((stop) => stop())
  },
}
