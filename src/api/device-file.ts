/*
 * Uploads wave files and events in batches and reads and stores the user's upload settings. A
 * batch travels as one JSON string in `listJson`, not as an array in the body.
 */
import { endpoint } from '@/core/http/endpoint'
import type { DeviceFileSettings, EventUploadItem, WaveFileUploadItem } from '@/core/records/device-file'
import { emptyBody, reshapedEndpoint } from './reshaped-endpoint'

/** At most 200 files and events a call. */
export const batchUploadWaveFileApi = reshapedEndpoint<(WaveFileUploadItem | EventUploadItem)[], unknown>(
  '/diagnosis/wave/batchUploadWaveFile',
  (files) => ({ body: { listJson: JSON.stringify(files) } }),
  { code: 'DeviceDataBatchUpload', once: true },
)
/**
 * Answers with the same type that `userConfigOperationApi` takes, so settings can be read, changed
 * and sent back whole.
 */
export const queryUserConfigApi = reshapedEndpoint<void, DeviceFileSettings>(
  '/diagnosis/wave/queryUserConfig',
  emptyBody,
)
export const userConfigOperationApi = endpoint<DeviceFileSettings, unknown>(
  '/diagnosis/wave/userConfigOperation',
  {
    code: 'DeviceDataSetting',
  },
)
