import { unfilled } from './answers'

export const selectAllProduct = unfilled
export const devicePage = unfilled
export const devicePageByPlantId = unfilled
export const loadedDevicePage = unfilled
export const deviceCountByPlantId = unfilled
export const commStatusList = unfilled
export const deviceStatusList = unfilled
export const getDeviceDetails = unfilled
export const deviceVersionList = unfilled
export const getDeviceTimeList = unfilled
export const getLatestReportTime = unfilled
export const getEnergyFlowDirection = unfilled
export const dcParam = unfilled
export const acParam = unfilled
export const acParamPcs = unfilled
export const getBatteryData = unfilled
export const getPcsBatteryData = unfilled
export const getGprsInfo = unfilled
export const getWifiData = unfilled
export const getMeterKwhDetailBySn = unfilled
export const realTimeData = unfilled
export const meteorographData = unfilled
export const packageSubstationData = unfilled
export const packageSubstationRealTimeData = unfilled
