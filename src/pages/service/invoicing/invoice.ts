import { pick } from 'es-toolkit'
import { InvoiceTitleType, InvoiceType } from '@/core/enums'
import type { InvoiceApplication, StoredInvoiceTitle } from '@/core/records/invoice'

/** What the user fills in, in the order in which missing fields are told. */
export const titleFields = [
  'invoiceTitle',
  'companyTaxNumber',
  'bankOfDeposit',
  'bankAccount',
  'companyAddress',
  'companyNumber',
] as const
export type TitleField = (typeof titleFields)[number]
export type InvoiceForm = Record<TitleField | 'email', string> &
  Pick<InvoiceApplication, 'invoiceType' | 'titleType'>

export const emptyTitle = (): Record<TitleField | 'email', string> => ({
  invoiceTitle: '',
  companyTaxNumber: '',
  bankOfDeposit: '',
  bankAccount: '',
  companyAddress: '',
  companyNumber: '',
  email: '',
})

type Kind = Pick<InvoiceForm, 'invoiceType' | 'titleType'>
export const needsTaxNumber = ({ invoiceType, titleType }: Kind): boolean =>
  invoiceType === InvoiceType.SPECIAL_INVOICE || titleType === InvoiceTitleType.ENTERPRISE

export const isRequired = (form: Kind, field: TitleField): boolean =>
  field === 'invoiceTitle' ||
  (field === 'companyTaxNumber' ? needsTaxNumber(form) : form.invoiceType === InvoiceType.SPECIAL_INVOICE)

export const isTaxNumber = (text: string): boolean =>
  /^(?:[A-Z\d]{15}|[A-Z\d]{17,18}|[A-Z\d]{20})$/.test(text)
export const isInvoiceEmail = (text: string): boolean =>
  !text || /^[a-z\d._-]+@[a-z\d.-]+\.[a-z]{2,6}$/i.test(text)

export const missingField = (form: InvoiceForm): TitleField | undefined =>
  titleFields.find((field) => isRequired(form, field) && !form[field].trim())

/**
 * A stored title can bring amounts and orders of an old application along: only what belongs to a title is taken. The e-mail
 * address is the user's own where the title has none.
 */
export function withTitle(form: InvoiceForm, stored: StoredInvoiceTitle): InvoiceForm {
  const taken = pick(stored, [...titleFields, 'email'])
  const filled = Object.fromEntries(Object.entries(taken).filter(([, value]) => value))
  const { email } = form
  return { ...form, ...emptyTitle(), email, titleType: stored.titleType ?? form.titleType, ...filled }
}

const extension = (address: string) => {
  const path = address.split(/[?#]/)[0]!
  return path.slice(path.lastIndexOf('.') + 1).trim()
}
export const isPdf = (address: string): boolean => extension(address).toLowerCase() === 'pdf'
