/*
 * Pins down what the API modules send, without a server. A stub installed before each test records
 * path, body and options and answers with an empty success, so the tests compare the record with
 * what is expected. The later tests cover the demo site, where answers come without a request, and
 * the uniqueness of paths over all modules in this folder.
 */
import { beforeEach, expect, it } from 'vitest'
import { FirmwareTypeGroup } from '@/core/enums'
import { installEndpoints } from '@/core/http/endpoint'
import { isDemoMode, setDemoMode } from '@/core/session/demo-site'
import { getPushButtonSignApi } from './message'
import { loginSubAccountApi, logoutApi } from './auth'
import { deviceCountByPlantIdApi } from './device'
import { batchUploadWaveFileApi } from './device-file'
import { getDictDetailFirstPageApi } from './dictionary'
import { getFirmwareUpgradeStatusApi, getPatchListByTypeGroupApi } from './firmware'
import { getUserAdviceOrderDetailApi } from './intl-work-order'
import { deleteOrderApi } from './order'
import { updateUserParamListApi } from './parameter'
import { creationPowerPlantApi, getByLatLngApi, getPlantWeatherMoreV1Api } from './plant'
import { allIndexDetailMonthReportApi } from './report'
import { recordLogApi } from './settings'
import { generalDetailsApi } from './work-order'

/**
 * Filled by the stub, one entry for each request. Both variables are reset before each test, so no
 * test sees the requests of another.
 */
let sent: unknown[][] = []
let demo = false

beforeEach(() => {
  sent = []
  demo = false
  // The second function is called later and reads `demo` then, so a test can switch to the demo
  // site after this setup.
  installEndpoints(
    async (path, body, { as, code, once }) => {
      sent.push([path, body, { as, code, once }])
      return { success: true, message: '', code: 10000, result: null, timestamp: 0 }
    },
    () => (demo ? { lang: 'en_US', now: new Date(0) } : undefined),
  )
})

const place = { latitude: '1', longitude: '2', timezone: '+01:00' }

// Each row holds a call, its path, its body and only those options that differ from undefined.
// Values that go into the path are escaped: "a&b" must arrive as a%26b, or it would start a second
// parameter, and the slash in "3A:51/1" as %2F, or it would add a path segment.
it.each<[() => unknown, string, unknown, object]>([
  [() => recordLogApi(), '/sys/operateLog/recordLog', {}, { code: '' }],
  [() => recordLogApi('GridCode'), '/sys/operateLog/recordLog', {}, { code: 'GridCode' }],
  [
    () => loginSubAccountApi({ userId: 7 }),
    '/auth/sysAuth/loginSubAccount',
    { userId: 7 },
    { as: 'form', code: '' },
  ],
  [
    () => deviceCountByPlantIdApi({ plantId: '1' }),
    '/device/devDeviceModel/deviceCountByPlantId?plantId=1',
    { plantId: '1' },
    {},
  ],
  [
    () => updateUserParamListApi({ businessType: 1, list: [] }),
    '/device/devDeviceModel/updateUserParamList?businessType=1',
    [],
    { code: 'UpdateUserParam' },
  ],
  [
    () => getDictDetailFirstPageApi({ dictKey: 'monetaryUnit' }),
    '/sys/sysDictModel/getDictDetailByLabelName',
    { dictKey: 'monetaryUnit', pageNo: 1, pageSize: 100 },
    {},
  ],
  [
    () => getPlantWeatherMoreV1Api(place),
    '/device/plantPowerPlantModel/getPlantWeatherMoreV1',
    { ...place, type: 0 },
    {},
  ],
  [
    () => allIndexDetailMonthReportApi({ reportDate: '2024-05' }),
    '/analysis/operationReport/allIndexDetailMonthReport?reportDate=2024-05',
    undefined,
    { code: 'MonthReportDetails' },
  ],
  [
    () => creationPowerPlantApi({ name: 'Roof' }),
    '/device/plantPowerPlantModel/creationPowerPlant',
    { name: 'Roof' },
    { code: 'CreateStation', once: true },
  ],
  [
    () => generalDetailsApi({ orderId: 'a&b' }),
    '/manage/flowOrder/generalDetails?orderId=a%26b',
    { orderId: 'a&b' },
    {},
  ],
  [
    () => deleteOrderApi({ id: '17' }, 'Other'),
    '/operation/rechargeOrder/deleteOrder?id=17',
    { id: '17' },
    { code: 'Other', once: true },
  ],
  [
    () => getUserAdviceOrderDetailApi({ id: '3' }),
    '/operation/workOrder/getUserAdviceOrderDetail?id=3',
    undefined,
    {},
  ],
  [
    () =>
      getPatchListByTypeGroupApi({
        productTypeCodeList: [],
        deviceModel: '',
        typeGroup: FirmwareTypeGroup.PATCH,
      }),
    '/device/devFirmwareModel/getPatchListByTypeGroup',
    { productTypeCodeList: [], deviceModel: '', typeGroup: 2 },
    { code: 'Patch' },
  ],
  [
    () => getFirmwareUpgradeStatusApi({ snCode: '3A:51/1' }),
    '/device/devFirmwareUpgradeRecordModel/getFirmwareUpgradeStatus/3A%3A51%2F1',
    {},
    {},
  ],
  [
    () => batchUploadWaveFileApi([]),
    '/diagnosis/wave/batchUploadWaveFile',
    { listJson: '[]' },
    { code: 'DeviceDataBatchUpload', once: true },
  ],
])('%s asks as the server expects', async (call, path, body, options) => {
  await call()
  // The undefined defaults stand before the row's own options, so an endpoint that sends a code or
  // `once` which its row doesn't name fails.
  expect(sent).toEqual([[path, body, { as: undefined, code: undefined, once: undefined, ...options }]])
})

it('answers the demo site without a request, and asks the cloud for what it has no answer to', async () => {
  demo = true
  // The 4 can only be the demo's answer, since the stub's result is null.
  expect((await getDictDetailFirstPageApi({ dictKey: 'networkType' })).result.total).toBe(4)
  // The stub reports success, so false shows that the demo site has answered here too.
  expect((await getPushButtonSignApi()).success).toBe(false)
  expect(sent).toEqual([])
  // Has no demo answer, so it goes through to the stub even on the demo site.
  await getByLatLngApi({ lat: 1, lng: 2, lang: 'en_US' })
  expect(sent).toHaveLength(1)
})

it('leaves the demo site with the sign-out', async () => {
  // Sets the stored mode that the sign-out must clear. The local `demo` is separate and only makes
  // the endpoints answer as the demo site.
  setDemoMode(true)
  demo = true
  expect((await logoutApi()).code).toBe(10000)
  expect(isDemoMode()).toBe(false)
  // The stub would give code 10000 as well; only the empty record proves that no request was made.
  expect(sent).toEqual([])
})

it('holds one endpoint for each path, except where one asks in two ways', () => {
  // Collects the modules by pattern, so a new API file is covered without being named here. Tests
  // are left out, as importing this one would run it again.
  const modules = import.meta.glob<Record<string, { path?: string }>>(['./*.ts', '!./*.test.ts'], {
    eager: true,
  })
  // A set, because an endpoint that two modules export is still one and must not count as a
  // duplicate.
  const endpoints = new Set(Object.values(modules).flatMap((module) => Object.values(module)))
  // Exports without a path, such as plain helper functions, drop out here.
  const paths = [...endpoints].flatMap(({ path }) => path ?? [])
  // Three or four segments of letters, digits and underscores: "/device/devAlarm/getAlarmPage" has
  // three. A query, a hyphen or a trailing slash fails.
  expect(paths.filter((path) => !/^(\/\w+){3,4}$/.test(path))).toEqual([])
  // Keeps each occurrence after the first, so this path is held by exactly two endpoints; a third
  // would list it twice.
  expect(paths.filter((path, index) => paths.indexOf(path) !== index)).toEqual([
    '/sys/sysDictModel/getDictDetailByLabelName',
  ])
})
