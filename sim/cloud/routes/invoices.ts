/*
 * Lets a user ask for invoices on received orders and look at those that exist. Invoices keep the
 * numbers of their orders, and that list decides which orders can still be invoiced. An
 * application adds an invoice and marks its orders through ownOrders, so orders and invoices have
 * to change together. Internal invoices become answers in record, which also makes the file
 * address.
 */
import { InvoiceRecordStatus, InvoiceTitleType, InvoiceType, OrderStatus } from '@/core/enums'
import type { InvoiceApplication, InvoiceOrderFilter, InvoiceRecord } from '@/core/records/invoice'
import { formatCurrentTime } from '@/demo/clock'
import { recordId } from '@/demo/world'
import { Refusal, type Call, type Routes } from '../call'
import { memory } from '../memory'
import { smallPdf } from '../small-pdf'
import { newId, type World } from '../world'
import { HAS_INVOICE, ownOrders } from './orders'

const { ENTERPRISE, INDIVIDUAL_OR_NON_BUSINESS_UNIT } = InvoiceTitleType
const company = {
  ...{
    invoiceTitle: '苏州晴天新能源有限公司',
    companyTaxNumber: '91320506MA1XB2C34D',
    titleType: ENTERPRISE,
  },
  ...{ bankOfDeposit: '中国银行苏州分行', bankAccount: '4563510001234567', companyNumber: '0512-66000000' },
  ...{ companyAddress: '苏州市吴中区太湖东路 9 号', email: 'office@solvane.test' },
}
/**
 * Starts from the company, so the overrides must follow the spread. Bank and address fields stay
 * filled.
 */
const person = {
  ...company,
  invoiceTitle: '王小明',
  titleType: INDIVIDUAL_OR_NON_BUSINESS_UNIT,
  companyTaxNumber: '',
}

/**
 * ossUrl is left out because it depends on the origin of the request and is made for each answer.
 */
interface Invoice extends Omit<InvoiceRecord, 'ossUrl'> {
  /** Nobody's for those of the first day. */
  userId?: string
  /**
   * Order numbers, not ids. An order named here is no longer offered for an invoice.
   */
  orders: string[]
  /**
   * Path below the storage address, or empty while there is no file yet.
   */
  file: string
}

const invoicesOf = memory((): Invoice[] => {
  // The given fields come last and win over the defaults. The default order is the seeded data
  // plan order that already counts as invoiced, and 19.8 is its price: two modules at 9.9.
  const invoice = (index: number, fields: Partial<Invoice>): Invoice => ({
    ...{ id: recordId(78, index), invoiceId: recordId(79, index), invoiceType: InvoiceType.PLAIN_INVOICE },
    ...company,
    ...{
      createdTime: `2026-01-1${index} 11:00:00`,
      invoiceAmount: 19.8,
      status: InvoiceRecordStatus.INVOICED,
    },
    ...{ orderNumberSize: 1, orders: ['F202601000013'], file: '' },
    ...fields,
  })
  return [
    invoice(1, { status: InvoiceRecordStatus.INVOICING }),
    invoice(2, { file: 'invoices/2.PDF' }),
    invoice(3, { ...person, file: 'web/icon/12343.svg' }),
  ]
})

function fileOf(world: World, origin: string, { file, invoiceAmount }: Invoice): string {
  // The PDF is made when an invoice is listed, so its address works as soon as a client knows it.
  // Listing again just replaces the entry under the same key.
  if (file.startsWith('invoices/')) {
    world.files.set(file, { type: 'application/pdf', bytes: smallPdf(`Invoice ${invoiceAmount} CNY`) })
  }
  // An empty file gives an empty address and not a link to nothing.
  return file && `${origin}/sim/storage/${file}?Expires=1&Signature=a%2Bb%3D`
}

const record = (world: World, origin: string, invoice: Invoice): InvoiceRecord => {
  // Takes out what only this simulation needs, so owner, order numbers and path don't reach the
  // client.
  const { userId: _userId, orders: _orders, file: _file, ...fields } = invoice
  return { ...fields, ossUrl: fileOf(world, origin, invoice) }
}

export const routes: Routes = {
  appListCanInvoiceApi({ world, user, body }: Call<InvoiceOrderFilter>) {
    const done = new Set(invoicesOf(world).flatMap(({ orders }) => orders))
    const {
      orderNumber,
      orderType,
      payStartTime,
      payEndTime,
      realMoneyMinimum: least,
      realMoneyMost: most,
    } = body
    // An order has to be received, of the wanted type and on no invoice. Bounds count on both
    // ends, and payment times are cut to their date, so an order paid at 18:00 on the last day
    // still passes. Amounts come as text and are compared as numbers.
    return ownOrders({ world, user }).filter(
      ({ orderNo, orderType: type, state, payTime = '', realMoney = 0 }) =>
        type === orderType &&
        state === OrderStatus.RECEIVED &&
        !done.has(orderNo) &&
        orderNo.includes(orderNumber) &&
        (!payStartTime || payTime.slice(0, 10) >= payStartTime) &&
        (!payEndTime || payTime.slice(0, 10) <= payEndTime) &&
        (!least || realMoney >= Number(least)) &&
        (!most || realMoney <= Number(most)),
    )
  },
  appStockInvoiceTitleApi: ({ body }: Call<{ invoiceType: InvoiceType }>) =>
    // Stored titles bring other fields along, and none of them belongs into a new application.
    [company, person].map((title, index) => ({
      ...{ ...title, id: recordId(80, index + 1), invoiceType: body.invoiceType },
      ...{ invoiceAmount: '99999', orderNumberList: ['not this one'], orderType: 0, phone: '1' },
    })),
  appInvoiceApplyApi({ world, user, body, now }: Call<InvoiceApplication>) {
    // Phone and type are dropped here, and the order numbers go on under another name, so that
    // fields holds only what an invoice keeps.
    const { orderNumberList, phone: _phone, orderType: _type, ...fields } = body
    const done = invoicesOf(world).flatMap(({ orders }) => orders)
    // One order with an invoice refuses the whole application, before anything is stored.
    if (orderNumberList.some((orderNo) => done.includes(orderNo)))
      throw new Refusal('订单已开票', 'There is an invoice for this order already')
    // Goes to the front as the newest. The body is spread first, so id, owner and status set below
    // win over whatever it brings.
    invoicesOf(world).unshift({
      ...fields,
      ...{ id: newId(world), invoiceId: newId(world), userId: user.id, createdTime: formatCurrentTime(now) },
      ...{ status: InvoiceRecordStatus.INVOICING, file: '' },
      ...{ orders: orderNumberList, orderNumberSize: orderNumberList.length },
    })
    // ownOrders filters the list but hands out the stored orders themselves, so this mark shows in
    // the order routes too.
    for (const order of ownOrders({ world, user })) {
      if (orderNumberList.includes(order.orderNo)) order.invoiceStatus = HAS_INVOICE
    }
    return null
  },
  /** The path ends with the status. */
  '/operation/flowRechargeOrderInvoice/appCheckInvoiceInformation/': ({ world, user, path, origin }: Call) =>
    invoicesOf(world)
      .filter(({ status, userId }) => path.endsWith(`/${status}`) && (!userId || userId === user.id))
      .map((invoice) => record(world, origin, invoice)),
  appListInvoiceFlowOrderApi({ world, user, body }: Call<{ invoiceId: string }>) {
    const invoice = invoicesOf(world).find(({ invoiceId }) => invoiceId === body.invoiceId)
    // An unknown invoice gives an empty list, and orders of other users never show.
    return ownOrders({ world, user }).filter(({ orderNo }) => invoice?.orders.includes(orderNo))
  },
}
