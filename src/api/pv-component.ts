import { endpoint } from '@/core/http/endpoint'
import type { ModuleManufacturer, PvStringConfig } from '@/core/records/pv-component'
import { reshapedEndpoint } from './reshaped-endpoint'

export const getPvStringConfigApi = endpoint<{ snCode: string }, PvStringConfig[] | null>(
  '/diagnosis/ivPvStringConfig/getPvStringConfig',
  { code: 'ComponentConfigure' },
)
/** All strings of a device. */
export const saveOrUpdateApi = endpoint<PvStringConfig[], unknown>(
  '/diagnosis/ivPvStringConfig/saveOrUpdate',
  {
    code: 'ComponentEdit',
  },
)
/** Copies a device's strings to every inverter of its plant. */
export const handlePlantOtherDeviceApi = reshapedEndpoint<{ sn: string }, unknown>(
  '/diagnosis/ivPvStringConfig/handlePlantOtherDevice',
  ({ sn }) => ({ query: { sn } }),
)
export const getAllModuleNameApi = endpoint<void, ModuleManufacturer[] | null>(
  '/diagnosis/ivModuleDetail/getAllModuleName',
)
