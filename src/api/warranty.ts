import { endpoint } from '@/core/http/endpoint'
import type { PagedResult } from '@/core/http/envelope'
import type { ExtendWarrantyOrder, ExtendWarrantyQuery, WarrantyRecord } from '@/core/records/warranty'

export const webGetDevWarrantyApi = endpoint<
  { snOrDeviceName: string; pageNo: number; pageSize: number },
  PagedResult<WarrantyRecord>
>('/operation/warrantyDevicePeriod/webGetDevWarranty', { code: 'WarrantyInquiry' })

export const warrantyOrderPageApi = endpoint<ExtendWarrantyQuery, PagedResult<ExtendWarrantyOrder>>(
  '/operation/warrantyOrder/page',
  { code: 'ExtendWarrantyPage' },
)
export const getDetailByOrderIdApi = endpoint<{ id: string }, ExtendWarrantyOrder>(
  '/operation/warrantyOrder/app/getDetailByOrderId',
  { code: 'ExtendWarrantyDetails' },
)
