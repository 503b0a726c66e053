import { phone } from '@/phone'
import { buildParamFile, buildWaveFile, waveOfFile, type RecordSource } from './qxd-file'
import type { WaveCurves, WaveRecord } from './types'
import { decodeWave } from './wave-curves'

/** Gives the path of the written file. */
export async function createAndSaveFile(bytes: Uint8Array, fileName: string): Promise<string> {
  // The name holds a serial number, as the device tells it.
  const path = `documents/${fileName.replace(/[\\/]/g, '-')}`
  await phone.files.write(path, bytes)
  return path
}

export const splicQxdFileHeadersAndSave = async (
  device: RecordSource,
  wave: Uint8Array,
  fileName: string,
): Promise<string> => createAndSaveFile(buildWaveFile(device, wave), fileName)

export const allParamSaveToFile = async (
  device: RecordSource,
  items: readonly Uint8Array[],
  fileName: string,
): Promise<string> => createAndSaveFile(buildParamFile(device, items), fileName)

/** What the viewer draws; after a restart it comes from the record's file. */
export async function curvesOfRecord(record: WaveRecord): Promise<WaveCurves> {
  const { axisData, stateParams } = record
  if (axisData && stateParams) return { axisData, stateParams }
  const file = await phone.files.read(record.savedFilePath)
  return decodeWave(waveOfFile(file), Number(record.sourceValue))
}
