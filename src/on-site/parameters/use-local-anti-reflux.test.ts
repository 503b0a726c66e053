import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, expect, test, vi } from 'vitest'
import { ServerSite } from '@/core/enums'
import { useLocaleStore } from '@/core/locale/locale-store'
import { router } from '@/core/navigation/router'
import { useWifiStore } from '@/on-site/tables/wifi-store'
import { hideToast } from '@/runtime'
import { toast } from '@/runtime/overlays'
// oxlint-disable-next-line no-restricted-imports -- tables made for tests
import { param, pointTable, text } from '@sim/devices/small-tables'
import { useLocalAntiReflux } from './use-local-anti-reflux'

const group = { groupName: text('Anti-reflux'), permissionLevel: '1', type: '2' as const }
const table = pointTable(
  [param('7', 'enum'), param('8', 'int16'), param('9', 'int16', { permission_level: '9' })],
  [
    { ...group, groupNum: '101', paramId: ['8'] },
    { ...group, groupNum: '109', paramId: ['9', '8', '7'] },
    { ...group, groupNum: '109', type: '1', paramId: ['7'] },
  ],
)
const device = (productTypeCode: string) => ({ sn: 'S1', productTypeCode, productProtocol: '001.000.000' })
const { goToLocalDebugAntiRefluxPage: go } = useLocalAntiReflux()

beforeEach(() => {
  setActivePinia(createPinia())
  hideToast()
  const own = { '001.000.000': table }
  useWifiStore().groupJsonData = { 202: own, 706: own, 220: own }
})

test('opens the group of an inverter or a data logger, as far as the user may set it', async () => {
  const push = vi.spyOn(router, 'pushFromTop').mockResolvedValue('done')
  await go(device('202'), { 706: [] })
  expect(push).toHaveBeenLastCalledWith('ParamSettingDetailsLocalDebug', {
    paramGroupOption: expect.objectContaining({
      groupNum: '109',
      paramList: [expect.objectContaining({ modbusAddr: '7' }), expect.objectContaining({ modbusAddr: '8' })],
    }),
    devParamListParam: device('202'),
    hasDtuDevice: 'true',
  })
  useLocaleStore().setSeverSite(ServerSite.INTERNATIONAL_STATION)
  await go(device('706'), { 706: [] })
  expect(push).toHaveBeenLastCalledWith(
    'Intl_ParamSettingDetailsLocalDebug',
    expect.objectContaining({
      paramGroupOption: expect.objectContaining({ groupNum: '101' }),
      hasDtuDevice: '',
    }),
  )
  expect(toast.value).toBeUndefined()
})

test('says so when there is no such group', async () => {
  const push = vi.spyOn(router, 'pushFromTop')
  await go(device('220'), {})
  await go({ ...device('202'), productProtocol: '009.000.000' }, {})
  expect(push).not.toHaveBeenCalled()
  expect(toast.value).toBeDefined()
})
