import { defineStore } from 'pinia'

/** What the Bluetooth flows share: the module in hand, and how they came to it. */
export const useBluetoothStore = defineStore('bluetooth', {
  state: () => ({
    /** The module of `deviceId` is connected. */
    isConnected: false,
    deviceId: '',
    /** Serial number of the module tapped last, as it calls itself. */
    moduleName: '',
    /** The user came through the permission page: the adapter needs a moment. */
    isLackOfPermissions: false,
    /** `sn` is the module's, once its devices are known. */
    quickInstallInfo: { sn: '', isFromQuickInstall: false },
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
