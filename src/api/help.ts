/*
 * Fetches articles, manuals and legal texts, the hotlines and the address of the customer service.
 * Articles can be listed by column and then opened by `id`; a single article can come back as
 * null, so a page must be ready for one that is gone.
 */
import { endpoint } from '@/core/http/endpoint'
import type { PagedResult } from '@/core/http/envelope'
import type { CustomerHotline, SysContentRecord } from '@/core/records/help'
import { emptyBody, reshapedEndpoint } from './reshaped-endpoint'

/** "1" privacy, "4" questions, "5" manuals, "6" videos, "7" terms. */
interface Column {
  sysColumn: string
  sysLang: string
}

/**
 * The reply is a page, although the request has no page number. `terminal` is always 1, and the
 * caller has to pass it.
 */
export const sysContentListApi = endpoint<Column & { terminal: 1 }, PagedResult<SysContentRecord>>(
  '/sys/sysContentManagementModel/sysContentList',
  { code: 'CommonQuestion' },
)
export const getSysContentManagementApi = endpoint<Column, SysContentRecord[]>(
  '/sys/sysContentManagementModel/getSysContentManagement',
)
export const sysContentManagementByIdApi = endpoint<{ id: string }, SysContentRecord | null>(
  '/sys/sysContentManagementModel/sysContentManagementById',
)
/**
 * Asks by column alone: without `sysLang`, the caller cannot choose the language here.
 */
export const getColumnArticlesApi = endpoint<{ sysColumn: string }, SysContentRecord[]>(
  '/sys/sysContentManagementModel/getColumnArticles',
)
export const getArticleByIdApi = endpoint<{ id: string }, SysContentRecord | null>(
  '/sys/sysContentManagementModel/getArticleById',
)

export const getAppHotlineListApi = reshapedEndpoint<void, CustomerHotline[]>(
  '/sys/customerHotlineModel/getAppHotlineList',
  emptyBody,
  { code: 'ServiceHotline' },
)
/** The web address of the online customer service. */
export const getCustomerAddressApi = reshapedEndpoint<void, string>(
  '/sys/customer/getCustomerAddress',
  emptyBody,
)
