import { defineStore } from 'pinia'

export interface CurrentDevice {
  sn: string
  productTypeCode: number | string
  /** Empty while unknown. */
  productProtocol: string
}

/** The near-end device that pages work on without being told: whoever chose it fills this before he opens them. */
export const useCurrentDeviceStore = defineStore('currentDevice', {
  state: () => ({
    currentDevice: { sn: '', productTypeCode: '', productProtocol: '' } as CurrentDevice,
  }),
  actions: {
    updateCurrentDeviceStore({ sn, productTypeCode, productProtocol }: CurrentDevice) {
      this.currentDevice = { sn, productTypeCode, productProtocol }
    },
  },
})
