import { markRaw } from 'vue'
import { DamagedFrame } from '@/on-site/errors'
import { convertModbusAddress } from '@/on-site/sci/address'
import { getTotalLength, parseHeader, readUnsigned } from '@/on-site/sci/layout'
import { FlashRecordHead } from './qxd-layouts'
import type { WaveChannel, WaveCurves } from './types'

const headLength = getTotalLength(FlashRecordHead)

/** Channels and states of a fault wave, given as the device sent it. The page stays alive meanwhile. */
export async function decodeWave(wave: Uint8Array, source: number): Promise<WaveCurves> {
  const head = parseHeader(wave, FlashRecordHead)
  const { nChannels, nSampleRate, nStateNum, astChannelGroupID, astStateInfo } = head
  const samples = head.nTrigPreSampleNum + head.nTrigAfterSampleNum
  if (
    !nSampleRate ||
    !nChannels ||
    nChannels > astChannelGroupID.length ||
    nStateNum > astStateInfo.length ||
    headLength + 2 * nChannels * samples > wave.length
  ) {
    throw new DamagedFrame(`${nChannels} channels of ${samples} samples in ${wave.length} bytes`)
  }

  const breathe = createBreather()
  const view = new DataView(wave.buffer, wave.byteOffset + headLength)
  const yAxisData: WaveChannel[] = []
  for (const [channel, [paramId = 0, group = 0, powerstage = 0]] of astChannelGroupID
    .slice(0, nChannels)
    .entries()) {
    const channelData = Array.from({ length: samples }, (_, sample) =>
      view.getInt16(2 * (sample * nChannels + channel), true),
    )
    yAxisData.push({
      channelAddress: String(convertModbusAddress(powerstage, source, group, paramId)),
      channelName: { powerstage, deviceId: source, group, paramId },
      channelData,
    })
    await breathe()
  }
  const xAxisData: string[] = []
  for (let sample = 0; sample < samples; sample++) {
    xAxisData.push(((sample * 1000) / nSampleRate).toFixed(1))
    if (sample % 1000 === 0) await breathe()
  }
  return {
    // Too large to be made reactive.
    axisData: markRaw({ xAxisData, yAxisData }),
    stateParams: astStateInfo.slice(0, nStateNum).map((state) => {
      const [paramId = 0, group = 0, powerstage = 0] = state
      return { powerstage, deviceId: source, group, paramId, value: readUnsigned(state, 4, 2) }
    }),
  }
}

/** Work may go on this long before the page gets its turn. */
const slice = 8

/** Await the result between steps of long work: it lets the page draw and take taps when a slice is used up. */
function createBreather(): () => Promise<void> | undefined {
  let began = performance.now()
  return () => {
    if (performance.now() - began < slice) return undefined
    return new Promise((resolve) => {
      setTimeout(() => {
        began = performance.now()
        resolve()
      })
    })
  }
}
