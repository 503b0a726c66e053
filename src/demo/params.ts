import { unfilled } from './answers'

export const getParamGroupList = unfilled
export const getUserCustomParamData = unfilled
export const getParamListWithSelected = unfilled
export const updateUserParamList = unfilled
export const queryUserParamSetting = unfilled
