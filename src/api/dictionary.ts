import { endpoint } from '@/core/http/endpoint'
import type { PagedResult } from '@/core/http/envelope'
import type { DictEntry, ElectricityPriceDict, ParamDictItem } from '@/core/records/dictionary'
import { emptyBody, reshapedEndpoint } from './reshaped-endpoint'

const path = '/sys/sysDictModel/getDictDetailByLabelName'

export const getDictDetailByLabelNameApi = endpoint<
  { dictKey: string; pageNo: number; pageSize: number },
  PagedResult<DictEntry>
>(path, {
  code: '',
  demo: async (body, moment) => (await import('@/demo/account')).getDictDetailByLabelName(body, moment),
})
/** The first hundred entries: more than any dictionary has. */
export const getDictDetailFirstPageApi = reshapedEndpoint<{ dictKey: string }, PagedResult<DictEntry>>(
  path,
  (query) => ({ body: { ...query, pageNo: 1, pageSize: 100 } }),
  { demo: async (body, moment) => (await import('@/demo/account')).getDictDetailFirstPage(body, moment) },
)

/** Currencies, each with the highest price per kWh that it accepts. */
export const selectElectricityPriceDictApi = reshapedEndpoint<void, ElectricityPriceDict>(
  '/sys/sysDictModel/selectElectricityPriceDict',
  emptyBody,
  {
    as: 'form',
    demo: async (body, moment) => (await import('@/demo/account')).selectElectricityPriceDict(body, moment),
  },
)

/** The values that a parameter can take, found by its `dictId`. */
export const selectDetailByIdApi = endpoint<{ id: string | number }, ParamDictItem[]>(
  '/sys/devParamDictModel/selectDetailById',
)
export { selectDetailByIdApi as deviceSelectDetailByIdApi }
