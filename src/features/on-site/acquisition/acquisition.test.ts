/*
 * Checks how raw numbers from a device become readable: event and fault codes become names, and
 * recorded waves and states become values with names and units. Small tables made here stand for
 * those of a product. Each test also asks for something that its table lacks, to fix what is shown
 * then.
 */
import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, expect, test } from 'vitest'
import type { WaveCurves } from '@/on-site/records/types'
import { eventNames } from '@/on-site/tables/event-names'
import { useWifiStore } from '@/on-site/tables/wifi-store'
import { param, pointTable, text } from '@sim/devices/small-tables'
import { bitsOf, statesOf, wavesOf } from './wave'

beforeEach(() => setActivePinia(createPinia()))

const device = { productTypeCode: '202', productProtocol: '600.000.000' }

test('faults are named by power stage, source and code, events by source and code', () => {
  const event = (powerStage: string, source: string, name: string) => ({
    powerStage,
    device: source,
    code: '5',
    key: '',
    eventType: '0' as const,
    eventName: text(name),
  })
  // Keyed by product type and then by protocol, the two fields of `device`.
  useWifiStore().eventRecordJsonData = {
    202: {
      '600.000.000': {
        source: [{ sourceName: text('Grid'), sourceValue: '1' }],
        eventRecord: [event('0', '1', 'Low'), event('1', '1', 'High'), event('0', '2', 'Other')],
      },
    },
  }
  const names = eventNames(device)
  // 0x1005 is stage 1 with code 5, and plain 5 is stage 0. The table has nothing for stage 2, so
  // 0x2005 leaves the bare code.
  expect(names.faultNames('1', [0x1005, 5, 0x2005])).toEqual(['5-High', '5-Low', '5'])
  // Events are looked up without a stage: source 1 with code 5 gives `Low`, the first of its two
  // entries.
  expect([names.eventName(1, 5), names.eventName(2, 5), names.eventName(1, 6)]).toEqual([
    'Low',
    'Other',
    '--',
  ])
  expect([names.sourceName(1), names.sourceName('7')]).toEqual(['Grid', '--'])
  // A protocol without a table gives no names at all, not even bare codes.
  expect(eventNames({ ...device, productProtocol: '1' }).faultNames('1', [5])).toEqual([])
})

test('a wave is shown in the units of its table, and what that lacks as it came', () => {
  const bit = (place: number) => ({ enum_bit16: String(place), description: text(`bit ${place}`) })
  // Packs source, group 12 and id into one number: source 1 with id 3 is 65536 + 3072 + 3 = 68611.
  const address = (source: number, id: number) => String(source * 65536 + 12 * 256 + id)
  const table = pointTable([
    param(address(1, 3), 'int16', { param_name: text('Voltage'), scale: '10', param_unit: 'V' }),
    param(address(1, 4), 'bit16', { param_name: text('Flags'), children: [bit(0), bit(1), bit(2)] }),
  ])
  const place = (deviceId: number, paramId: number) => ({ powerstage: 0, deviceId, group: 12, paramId })
  const channel = (deviceId: number) => ({
    channelAddress: '',
    channelName: place(deviceId, 3),
    channelData: [15, -20],
  })
  const curves: WaveCurves = {
    axisData: { xAxisData: ['0.0', '1.0'], yAxisData: [channel(1), channel(2)] },
    stateParams: [
      { ...place(1, 4), value: 5 },
      { ...place(1, 9), value: 7 },
    ],
  }
  // The scale of 10 divides: 15 becomes 1.5 and -20 becomes -2. Source 2 is not in the table, so
  // its numbers stay as they came, without a unit.
  expect(wavesOf(curves, table).map(({ name, unit, values }) => [name, unit, values])).toEqual([
    ['G-12.3 Voltage', 'V', [1.5, -2]],
    ['R-12.3 solvane.app.localDebug.dataAcquisition.unknownParameters', '', [15, -20]],
  ])
  const [flags, unknown] = statesOf(curves, table)
  // 5 is 101 in binary, filled up to the 16 digits of a `bit16`.
  expect(flags).toMatchObject({ value: '0000000000000101', hasBits: true })
  expect(unknown).toMatchObject({ value: '7', hasBits: false })
  // The options count from the last digit, so bits 0 and 2 are set and bit 1 is not.
  expect(bitsOf(flags!.address, flags!.value, table).map(({ isSet }) => isSet)).toEqual([true, false, true])
})
