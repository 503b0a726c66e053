import { defineStore } from 'pinia'

/** What the Bluetooth flows share: the module in hand. */
export const useBluetoothStore = defineStore('bluetooth', {
  state: () => ({
    /** The module of `deviceId` is connected. */
    isConnected: false,
    deviceId: '',
    /** The user came through the permission page: the adapter needs a moment. */
    isLackOfPermissions: false,
  }),
  actions: {
    updateIsConnected(connected: boolean) {
      this.isConnected = connected
    },
    updateDeviceId(deviceId: string) {
      this.deviceId = deviceId
    },
    updateIsLackOfPermissions(lacking: boolean) {
      this.isLackOfPermissions = lacking
    },
  },
})
