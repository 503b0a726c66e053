import type { Capability, Stop } from './capability'

export interface PushNotification {
  /** "notificationArrived" or "notificationOpened" (the user tapped it). */
  notificationEventType: 'notificationArrived' | 'notificationOpened'
  title?: string
  content?: string
  extras: Record<string, string>
}

export interface Push extends Capability {
  init(): Promise<void>
  /** The first listener also hears what was tapped before, such as the notification that started the app. */
  onNotification(listener: (notification: PushNotification) => void): Stop
  setAlias(alias: string, sequence: number): Promise<void>
  deleteAlias(sequence: number): Promise<void>
  /** Whether the user lets this app notify him. */
  isAllowed(): Promise<boolean>
  /** Opens the phone's page where he can; rejects when it stays closed. */
  openSettings(): Promise<void>
  /** Number on the app's icon; 0 takes it off. Works where push does not, as far as the system lets it. */
  setBadge(count: number): Promise<void>
}
