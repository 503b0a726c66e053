import { defineStore } from 'pinia'

const noQuickInstall = () => ({ sn: '', isFromQuickInstall: false, isFromLoginQuickInstall: false })

/** What the Bluetooth flows share: the device in hand, and the page from which a flow was started. */
export const useBluetoothStore = defineStore('bluetooth', {
  state: () => ({
    /** A dongle is connected in the WiFi configuration. */
    isConnected: false,
    deviceId: '',
    /** Set while the WiFi configuration was started from that module's own page. */
    communicationMuduleSn: '',
    isFromAddDeviceEntry: false,
    isFromLoginEntry: false,
    productTypeCode: '',
    devicePn: '',
    /** The device list opened the scanner: its next show doesn't start the adapter again. */
    isTriggerScanCode: false,
    /** The user came through the permission page: the adapter needs a moment. */
    isLackOfPermissions: false,
    connectedBleInfo: { deviceId: '', serviceId: '', characteristicId: '' },
    quickInstallInfo: noQuickInstall(),
    /** Where the WiFi configuration returns to at its end. */
    sourcePageRouterPath: '',
  }),
  actions: {
    updateIsConnected(connected: boolean) {
      this.isConnected = connected
    },
    updateDeviceId(deviceId: string) {
      this.deviceId = deviceId
    },
    updatecCommunicationMuduleSn(sn: string) {
      this.communicationMuduleSn = sn
    },
    updateIsFromAddDeviceEntry(from: boolean) {
      this.isFromAddDeviceEntry = from
    },
    updateIsFromLoginEntry(from: boolean) {
      this.isFromLoginEntry = from
    },
    updateProductTypeCode(code: string) {
      this.productTypeCode = code
    },
    updateDevicePn(pn: string) {
      this.devicePn = pn
    },
    updateIsTriggerScanCode(triggered: boolean) {
      this.isTriggerScanCode = triggered
    },
    updateIsLackOfPermissions(lacking: boolean) {
      this.isLackOfPermissions = lacking
    },
    updateSourcePageRouterPath(path: string) {
      this.sourcePageRouterPath = path
    },
    clearQuickInstallInfo() {
      this.quickInstallInfo = noQuickInstall()
    },
  },
})
