import { pick } from 'es-toolkit'
import { ref } from 'vue'
import { defineStore } from 'pinia'

const allFiles = () => ({
  fileType: [] as (string | number)[],
  dataSource: [] as (string | number)[],
  occurrenceDateStart: '',
  occurrenceDateEnd: '',
})

/** What the lists of device data are filtered by. */
export const useDeviceDataStore = defineStore(
  'deviceData',
  () => {
    const deviceScreenParams = ref({ deviceSeries: [] as string[] })
    const fileScreenParams = ref(allFiles())
    return {
      deviceScreenParams,
      fileScreenParams,
      clear(): void {
        deviceScreenParams.value = { deviceSeries: [] }
        fileScreenParams.value = allFiles()
      },
      setDeviceScreenParams: (value: typeof deviceScreenParams.value) =>
        void (deviceScreenParams.value = pick(value, ['deviceSeries'])),
      setFileScreenParams: (value: typeof fileScreenParams.value) =>
        void (fileScreenParams.value = pick(value, [
          'fileType',
          'dataSource',
          'occurrenceDateStart',
          'occurrenceDateEnd',
        ])),
    }
  },
  { persist: true },
)
