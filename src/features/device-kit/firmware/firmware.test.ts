/*
 * Downloads firmware on a simulated phone and checks what is then offered for a device and what is
 * left in storage. The simulated cloud answers from `served`, which firmware() fills while it
 * describes a package; a test that wants a file to fail must therefore change the entry after that
 * call. Phone and files start anew before each test. The last test is about the lists of device
 * models and needs no downloads.
 */
import { effectScope } from 'vue'
import { beforeEach, expect, test, vi } from 'vitest'
import type { FirmwarePackage } from '@/core/records/firmware'
import { getDeviceModelBySn } from '@/on-site/devices'
import { phone } from '@/phone'
import { startSimPhone } from '@sim/phone'
import { packagesFor, readDownloadedFirmwareIds, readFirmwareIndex, writeDeviceModelCaches } from './library'
import { useDownloads } from './use-downloads'

const PART = 100
const base = 'https://files.test/firmware/'

/** Files by address; anything else is not there. */
let served: Record<string, { status?: number; body: Uint8Array | string }>

beforeEach(async () => {
  served = {}
  await startSimPhone({
    system: 'android',
    // Looks into `served` at each request, so entries that a test deletes or replaces later on
    // count, too.
    cloud: async ({ path }) => served[path.replace('/firmware/', '')] ?? { status: 404, body: 'Not found' },
  })
})

function firmware(
  id: string,
  fileName: string,
  parts = 0,
  more: Partial<FirmwarePackage> = {},
): FirmwarePackage {
  // Three parts of INV600_2.binw become INV600_2.binw.001 to .003; with 0 parts the file is served
  // whole under its own name.
  const names = parts ? Array.from({ length: parts }, (_, index) => `${fileName}.00${index + 1}`) : [fileName]
  for (const name of names) served[name] = { body: new Uint8Array(PART).fill(Number(id)) }
  // In a split package fileUrl starts its file name with an x, under which nothing is served, so
  // the download has to go by ossUrlList.
  return {
    id,
    fileName,
    // The end of the address is not the name that devices are found by.
    fileUrl: `${base}${parts ? 'x' : ''}${fileName}`,
    sendType: parts ? 1 : 0,
    ossUrlList: parts ? names.map((name) => base + name) : null,
    fileBytes: String(PART * names.length),
    fileSize: '0.1KB',
    fileUploadTime: '2026-05-04 09:30:00',
    remark: null,
    type: '1',
    typeGroup: 1,
    parentProductTypeCode: 'Inverter',
    productTypeCode: '202',
    productModelCode: null,
    ...more,
  }
}
/**
 * Gives the ids of the packages that failed, so an empty list means that all came through.
 */
const download = async (...packages: FirmwarePackage[]) => {
  const downloads = effectScope().run(() => useDownloads(phone))!
  return (await downloads.start(packages))?.map(({ id }) => id)
}
const saved = async () => (await phone.files.list('saved/')).map(({ path }) => path.slice('saved/'.length))

const device = {
  sn: 'INV6000001',
  productCode: 'INV600',
  productTypeCode: '202',
  productProtocol: '600.000.000',
}

test('a package never comes over an open line, on which anybody could change it', async () => {
  const start = vi.spyOn(phone.downloads, 'start')
  // Passed as `more`, which is spread last in firmware() and so replaces the https address.
  const fileUrl = 'http://files.test/firmware/INV600_1.binw'
  expect(await download(firmware('1', 'INV600_1.binw', 0, { fileUrl }))).toEqual([])
  expect(start.mock.calls.map(([address]) => address)).toEqual([fileUrl.replace('http', 'https')])
})

test('what was downloaded is offered on site, in one piece or in parts', async () => {
  expect(await download(firmware('1', 'INV600_1.binw'), firmware('2', 'INV600_2.binw', 3))).toEqual([])
  const [whole, split] = packagesFor(device)
  expect(whole).toMatchObject({ fileName: 'INV600_1.binw', id: '1' })
  expect(await phone.files.exists(`saved/${whole!.timeStampFileName as string}`)).toBe(true)
  expect(split!.fileName).toBe('INV600_2.binw')
  // Chunks count from 0 although the file names count from .001.
  expect(split!.chunkList!.map(({ chunkIndex, chunkSize }) => [chunkIndex, chunkSize])).toEqual([
    [0, PART],
    [1, PART],
    [2, PART],
  ])
  // A split package has a list of saved names here, one for each chunk in order, where a whole one
  // has a single string.
  expect(split!.timeStampFileName).toEqual(split!.chunkList!.map((chunk) => chunk.timeStampFileName))
  expect(packagesFor({ ...device, productCode: 'HYB001' })).toEqual([])
})

test('a file that fails stops no other, and half a package leaves nothing behind', async () => {
  const gone = firmware('1', 'INV600_1.binw')
  delete served['INV600_1.binw']
  const torn = firmware('2', 'INV600_2.binw', 3)
  // Two of the three parts can still be fetched; they must not stay behind when the third fails.
  delete served['INV600_2.binw.003']
  const loginPage = firmware('3', 'INV600_3.binw')
  // Stands for a network that answers with its login page: there is no error status, only the
  // wrong content.
  served['INV600_3.binw'] = { body: '<html>Welcome to our hotel</html>' }
  expect(await download(gone, torn, loginPage, firmware('4', 'INV600_4.binw'))).toEqual(['1', '2', '3'])
  expect([...(await readDownloadedFirmwareIds())]).toEqual(['4'])
  // One file is left, that of package 4.
  expect(await saved()).toHaveLength(1)
})

test('a package published anew takes the place of the old one with its files; a lost file can be fetched again', async () => {
  await download(firmware('1', 'INV600_1.binw', 2))
  // The same id with a later upload time, now in one piece: both parts of the first download have
  // to go, which leaves one file.
  await download(firmware('1', 'INV600_1.binw', 0, { fileUploadTime: '2026-06-01 10:00:00' }))
  expect(readFirmwareIndex()).toMatchObject([{ id: '1', fileUploadTime: '2026-06-01 10:00:00' }])
  const files = await saved()
  expect(files).toHaveLength(1)
  // The file is there but shorter than the 100 bytes that the package states, so it must not count
  // as downloaded.
  await phone.files.write(`saved/${files[0]}`, 'half of it')
  expect(await readDownloadedFirmwareIds()).toEqual(new Set())
  await phone.files.remove(`saved/${files[0]}`)
  expect(await readDownloadedFirmwareIds()).toEqual(new Set())
})

test('device models are added to those that the phone knows, each in the list of its type', () => {
  const model = (productCode: string, productTypeCode: string, deviceModel: string) => ({
    productCode,
    productTypeCode,
    deviceModel,
  })
  writeDeviceModelCaches('Gateway', [model('AAA', '705', 'Mobile'), model('BBB', '707', 'Old name')])
  // BBB gets its new name while AAA, which isn't in this call, stays; the empty list after it must
  // not clear anything.
  writeDeviceModelCaches('Gateway', [model('BBB', '707', 'WiFi')])
  writeDeviceModelCaches('Gateway', [])
  // Type 705 has a list of its own, in which the entries no longer carry their type code.
  expect(phone.storage.get('Digitizer')).toEqual([{ productCode: 'AAA', deviceModel: 'Mobile' }])
  expect(getDeviceModelBySn('1BBB1', 'Gateway')).toBe('WiFi')
})
