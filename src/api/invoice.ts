/*
 * Covers an invoice from choosing the orders to looking at the result. A caller lists the orders
 * that qualify, may fetch a stored title, applies, and later finds the invoices by status and the
 * orders behind each one.
 */
import { endpoint } from '@/core/http/endpoint'
import type { InvoiceRecordStatus, InvoiceTitleType, InvoiceType } from '@/core/enums'
import type {
  InvoiceApplication,
  InvoiceOrderFilter,
  InvoiceRecord,
  StoredInvoiceTitle,
} from '@/core/records/invoice'
import type { OrderRecord } from '@/core/records/order'

/** The orders that an invoice can be asked for. */
export const appListCanInvoiceApi = endpoint<InvoiceOrderFilter, OrderRecord[]>(
  '/operation/flowRechargeOrderInvoice/appListCanInvoice',
  {
    code: 'IssueInvoicePage',
  },
)
/**
 * Marked `once`, since a repeated application could ask for the same invoice twice.
 */
export const appInvoiceApplyApi = endpoint<InvoiceApplication, unknown>(
  '/operation/flowRechargeOrderInvoice/appInvoiceApply',
  {
    code: 'AppInvoiceApply',
    once: true,
  },
)
export const appStockInvoiceTitleApi = endpoint<
  { invoiceType: InvoiceType; titleType: InvoiceTitleType },
  StoredInvoiceTitle[]
>('/operation/flowRechargeOrderInvoice/appStockInvoiceTitle')

/**
 * The status belongs to the path, so the endpoint is built anew for each call and sent an empty
 * object. A status with the value 1 gives a path that ends in `/1`.
 */
export const appCheckInvoiceInformationApi = ({ invoiceStatus }: { invoiceStatus: InvoiceRecordStatus }) =>
  endpoint<object, InvoiceRecord[]>(
    `/operation/flowRechargeOrderInvoice/appCheckInvoiceInformation/${invoiceStatus}`,
  )({})
export const appListInvoiceFlowOrderApi = endpoint<{ invoiceId: string }, OrderRecord[]>(
  '/operation/flowRechargeOrderInvoice/appListInvoiceFlowOrder',
)
