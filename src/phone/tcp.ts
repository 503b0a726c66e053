/*
 * Contract for raw TCP: connect gives a connection that passes bytes both ways until it closes.
 */
import type { Capability } from './capability'

export interface TcpConnection {
  write(bytes: Uint8Array): Promise<void>
  close(): void
  /**
   * TCP keeps no message bounds: a chunk may hold part of a message or several.
   */
  onMessage(listener: (chunk: Uint8Array) => void): void
  onClose(listener: () => void): void
}

export interface Tcp extends Capability {
  connect(target: { address: string; port: number }): Promise<TcpConnection>
}
