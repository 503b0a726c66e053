/*
 * Types for choosing orders, asking for an invoice on them and listing the results. An application
 * names its orders by number. Applications, stored titles and records all build on one unexported
 * title type, so a field changed there changes all three.
 */
import type { InvoiceRecordStatus, InvoiceTitleType, InvoiceType, OrderType } from '@/core/enums'

/** Empty texts leave a bound open. */
export interface InvoiceOrderFilter {
  orderNumber: string
  payStartTime: string
  payEndTime: string
  realMoneyMinimum: string
  realMoneyMost: string
  orderType: OrderType
}

interface InvoiceTitle {
  invoiceType: InvoiceType
  titleType: InvoiceTitleType
  invoiceTitle: string
  companyTaxNumber: string
  bankOfDeposit: string
  bankAccount: string
  companyAddress: string
  companyNumber: string
  email: string
}

export interface InvoiceApplication extends InvoiceTitle {
  invoiceAmount: string
  orderNumberList: string[]
  phone: string
  orderType: OrderType
}

/**
 * Every title field becomes optional, then the intersection requires `invoiceTitle` again.
 */
export type StoredInvoiceTitle = Partial<InvoiceTitle> & { id: string; invoiceTitle: string }

export interface InvoiceRecord extends InvoiceTitle {
  id: string
  invoiceId: string
  createdTime: string
  /**
   * Number or text here, while an application sends text only.
   */
  invoiceAmount: number | string
  status: InvoiceRecordStatus
  /** The invoice itself: a PDF or a picture. */
  ossUrl: string
  orderNumberSize: number
}
