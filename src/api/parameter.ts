import { endpoint } from '@/core/http/endpoint'
import type { PagedResult } from '@/core/http/envelope'
import type { DtuCheck } from '@/core/enums'
import type { DeviceModelCodes } from '@/core/records/device'
import type {
  CloudParamGroup,
  ControllerParam,
  CustomParamGroup,
  ParamEntry,
  ParamGroupEntry,
  ParamSendRecord,
  ParamSendRecordQuery,
  ParamSendRequest,
} from '@/core/records/parameter'
import { reshapedEndpoint } from './reshaped-endpoint'

interface AtTime {
  sn: string
  /** A report time, or the day while none is chosen. */
  time: string
}
interface Devices {
  snList: string[]
}

export const getParamGroupListApi = endpoint<AtTime, ParamGroupEntry[]>(
  '/device/devDeviceModel/getParamGroupList',
  { demo: async (body, moment) => (await import('@/demo/params')).getParamGroupList(body, moment) },
)
/** Whether the user has picked parameters of his own. */
export const queryUserParamSettingApi = endpoint<AtTime, boolean>(
  '/device/devDeviceModel/queryUserParamSetting',
  { demo: async (body, moment) => (await import('@/demo/params')).queryUserParamSetting(body, moment) },
)
export const getUserCustomParamDataApi = endpoint<AtTime, ParamEntry[]>(
  '/device/devDeviceModel/getUserCustomParamData',
  { demo: async (body, moment) => (await import('@/demo/params')).getUserCustomParamData(body, moment) },
)
export const getParamListWithSelectedApi = endpoint<
  DeviceModelCodes & { businessType: number },
  CustomParamGroup[]
>('/device/devDeviceModel/getParamListWithSelected', {
  demo: async (body, moment) => (await import('@/demo/params')).getParamListWithSelected(body, moment),
})
export const updateUserParamListApi = reshapedEndpoint<
  { businessType: number; list: CustomParamGroup[] },
  unknown
>(
  '/device/devDeviceModel/updateUserParamList',
  ({ businessType, list }) => ({ query: { businessType }, body: list }),
  {
    code: 'UpdateUserParam',
    demo: async (body, moment) => (await import('@/demo/params')).updateUserParamList(body, moment),
  },
)

/** The parameters that can be set through the cloud, with their present values. */
export const getDevSendParamListApi = endpoint<DeviceModelCodes & { sn: string }, CloudParamGroup[]>(
  '/device/devParamSendRecordModel/getDevSendParamList',
  { code: '' },
)
/** Asked before values are sent: a data logger may stand in the way. */
export const checkTopologyHasDtuApi = endpoint<ParamSendRequest, DtuCheck>(
  '/device/devDeviceModel/checkTopologyHasDtu',
)
/** Answers the id of the batch. */
export const batchSendParamApi = endpoint<ParamSendRequest, string>('/device/devDeviceModel/batchSendParam', {
  code: 'ParamerterSettingPermission',
  once: true,
})
export const getSendMsgListApi = endpoint<ParamSendRecordQuery, PagedResult<ParamSendRecord>>(
  '/device/devParamSendRecordModel/getSendMsgList',
)

export const paramCuringSupportApi = endpoint<Devices, boolean>(
  '/device/devDeviceDelivery/paramCuringSupport',
)
export const paramCuringCancelApi = endpoint<Devices, string>('/device/devDeviceDelivery/paramCuringCancel', {
  code: 'ParamCuringSettingButton',
  once: true,
})
export const paramCuringApi = endpoint<Devices, string>('/device/devDeviceDelivery/paramCuring', {
  code: 'ParamCuringSettingButton',
  once: true,
})

/** The power commands of a device model. */
export const getControllerParamListApi = endpoint<DeviceModelCodes, ControllerParam[]>(
  '/device/devParamSendRecordModel/getControllerParamList',
  { demo: () => [] },
)
