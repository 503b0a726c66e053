import type { DemoAnswer } from '@/core/http/endpoint'
import { nothing } from './answers'

export { getParamGroupList } from './param-groups'

/** The demo user keeps no parameters of his own. */
export const queryUserParamSetting: DemoAnswer<unknown, boolean> = () => false
export const getUserCustomParamData = nothing
export const getParamListWithSelected = nothing
export const updateUserParamList = nothing
