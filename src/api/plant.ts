import { endpoint } from '@/core/http/endpoint'
import type { PagedResult } from '@/core/http/envelope'
import type {
  BackflowPreventionInfo,
  BoundDevice,
  CorrectionRecord,
  DistributorMatch,
  DistributorNode,
  EnergyFlowRecord,
  EquipmentStatusCount,
  PlantForm,
  PlantGuest,
  PlantListItem,
  PlantListQuery,
  PlantRecord,
  PlantStatistics,
  PlantStatusCount,
  SnCheck,
  StoragePlantKwh,
} from '@/core/records/plant'
import type { AddressOption, AddressQuery, GeoAddress, WeatherRecord } from '@/core/records/place'
import type { UserMatch } from '@/core/records/user'
import { reshapedEndpoint } from './reshaped-endpoint'

interface OfPlant {
  plantId: string
}

export const getAppPlantMatrixApi = endpoint<PlantListQuery, PagedResult<PlantListItem>>(
  '/device/plantPowerPlantModel/getAppPlantMatrix',
  { demo: async (body, moment) => (await import('@/demo/plants')).getAppPlantMatrix(body, moment) },
)
export const getPlantStatusApi = endpoint<Partial<PlantListQuery>, PlantStatusCount>(
  '/device/plantPowerPlantModel/getPlantStatus',
  { demo: async () => (await import('@/demo/plants')).getPlantStatus() },
)
export const getPlantByIdApi = endpoint<OfPlant, PlantRecord>('/device/plantPowerPlantModel/getPlantById', {
  demo: async (body, moment) => (await import('@/demo/plants')).getPlantById(body, moment),
})
export const getPlantDataByIdApi = endpoint<OfPlant, PlantStatistics>('/monitor/plant/getPlantDataById', {
  demo: async (body, moment) => (await import('@/demo/plants')).getPlantDataById(body, moment),
})
export const getEquStatusByPlantIdApi = endpoint<OfPlant, EquipmentStatusCount>(
  '/monitor/statistics/getEquStatusByPlantId',
  { demo: async (body, moment) => (await import('@/demo/plants')).getEquStatusByPlantId(body, moment) },
)
/** The hour of the reply's `timestamp` tells day from night. */
export const getEnergyFlowChartApi = endpoint<OfPlant, EnergyFlowRecord>(
  '/monitor/plant/getEnergyFlowChart',
  {
    as: 'form',
    demo: async (body, moment) => (await import('@/demo/plants')).getEnergyFlowChart(body, moment),
  },
)
export const getBackflowPreventionEquipmentsApi = endpoint<OfPlant, BackflowPreventionInfo>(
  '/monitor/plant/getBackflowPreventionEquipments',
  { as: 'form', demo: async () => (await import('@/demo/plants')).getBackflowPreventionEquipments() },
)
export const getPlantPowerPercentageApi = endpoint<
  OfPlant & { type?: number; dateStr?: string },
  StoragePlantKwh
>('/monitor/plant/getPlantPowerPercentage', {
  demo: async (body, moment) => (await import('@/demo/plants')).getPlantPowerPercentage(body, moment),
})
/** Today first. */
export const getPlantWeatherMoreV1Api = reshapedEndpoint<
  { latitude: string; longitude: string; timezone: string },
  WeatherRecord[]
>('/device/plantPowerPlantModel/getPlantWeatherMoreV1', (place) => ({ body: { ...place, type: 0 } }), {
  demo: async (body, moment) => (await import('@/demo/plants')).getPlantWeatherMoreV1(body, moment),
})

export const creationPowerPlantApi = endpoint<PlantForm, { plantId: string }>(
  '/device/plantPowerPlantModel/creationPowerPlant',
  { code: 'CreateStation', once: true },
)
export const updatePowerPlantApi = endpoint<PlantForm, unknown>(
  '/device/plantPowerPlantModel/updatePowerPlant',
  { code: 'EditPowerStationInfo', once: true },
)
export const deletePowerPlantApi = endpoint<{ idList: string[] }, unknown>(
  '/device/plantPowerPlantModel/deletePowerPlant',
  { code: 'DeletePowerStation', once: true },
)
export const plantBindingDevApi = endpoint<
  { deviceSn: string; plantId: string; dataSourceCode?: string; deviceName?: string },
  BoundDevice
>('/device/plantPowerPlantModel/plantBindingDev', { code: 'AddDeviceByScanCode', once: true })

interface TypedContact {
  nameOrEmailOrPhone: string
}
export const getOwnerIdByNameApi = endpoint<TypedContact, UserMatch[]>(
  '/device/plantPowerPlantModel/getOwnerIdByName',
)
export const getDistributorIdByNameApi = endpoint<TypedContact, DistributorMatch[]>(
  '/device/plantPowerPlantModel/getDistributorIdByName',
  { demo: async () => (await import('@/demo/plants')).getDistributorIdByName() },
)
/** The first entry is the root of the tree. */
export const getDistributorTreeListApi = reshapedEndpoint<
  { distributorId?: string } | void,
  DistributorNode[]
>('/sys/sysOrganizationModel/getDistributorTreeList', (query) => ({ body: query ?? {} }))

export const getByLatLngApi = endpoint<{ lat: number; lng: number; lang: string }, GeoAddress>(
  '/device/geoLib/getByLatLng',
)
export const getAddressMessageApi = endpoint<AddressQuery, AddressOption[]>(
  '/device/plantPowerPlantModel/getAddressMessage',
  { demo: async (body, moment) => (await import('@/demo/plants')).getAddressMessage(body, moment) },
)

/** One of the first three is filled. */
export const queryUserByNameAndPhoneAndEmailApi = endpoint<
  { email: string; phone: string; userName: string; powerPlantId: string },
  UserMatch | null
>('/sys/sysAuthUserModel/queryUserByNameAndPhoneAndEmail')
export const authorizeApi = endpoint<{ powerPlantId: string; guestId: string }, unknown>(
  '/sys/sysAuthGuestPermissionModel/authorize',
  { code: 'Authorize', once: true },
)
export const guestPermissionDeleteApi = endpoint<{ id: string }, unknown>(
  '/sys/sysAuthGuestPermissionModel/delete',
  { as: 'form', code: 'DeleteAuth', once: true },
)
export const guestPermissionQueryApi = endpoint<
  { powerPlantId: string; pageNo: number; pageSize: number },
  PagedResult<PlantGuest>
>('/sys/sysAuthGuestPermissionModel/query', {
  demo: async () => (await import('@/demo/plants')).guestPermissionQuery(),
})
/** Whether the user only visits the plant. */
export const checkSharePowerApi = endpoint<OfPlant, { visitor: boolean }>(
  '/device/plantPowerPlantModel/checkSharePower',
  { demo: async (body, moment) => (await import('@/demo/plants')).checkSharePower(body, moment) },
)

/** Whether devices may be bound to a plant yet to be created, in the order asked. */
export const devBingSnCheckApi = endpoint<{ snList: string[] }, SnCheck[]>(
  '/device/plantPowerPlantModel/devBingSnCheck',
  {
    demo: ({ snList }) => snList.map((sn) => ({ sn, resCode: 200, errorMsg: 'Device is legal' })),
  },
)
export const getWifiGatewayByPlantIdApi = reshapedEndpoint<OfPlant, unknown[]>(
  '/device/devDeviceModel/getWifiGatewayByPlantId',
  ({ plantId }) => ({ query: { plantId } }),
  { demo: () => [] },
)
export const plantGetPcsListApi = endpoint<OfPlant, { snList?: string[] }>(
  '/device/plantPowerPlantModel/plantGetPcsList',
  { demo: () => ({}) },
)
/** When and by whom the plant's revenue was corrected. */
export const getCorrectionRecordPageApi = endpoint<
  { plantIdList: string[]; pageNo: number; pageSize: number },
  PagedResult<CorrectionRecord>
>('/device/plantRevenueCorrectionTask/getCorrectionRecordPage')
