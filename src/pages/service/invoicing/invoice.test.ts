/*
 * Checks the rules of the invoice form: which missing field is told first, what a stored title may
 * change, and which texts pass as tax number, e-mail address or PDF.
 */
import { expect, it } from 'vitest'
import { InvoiceTitleType, InvoiceType } from '@/core/enums'
import {
  emptyTitle,
  isInvoiceEmail,
  isPdf,
  isTaxNumber,
  missingField,
  withTitle,
  type InvoiceForm,
} from './invoice'

const { ENTERPRISE, INDIVIDUAL_OR_NON_BUSINESS_UNIT: PERSON } = InvoiceTitleType
/**
 * An enterprise with a plain invoice is the base, so title and tax number are required unless a
 * row says otherwise.
 */
const form = (fields: Partial<InvoiceForm>): InvoiceForm => ({
  ...emptyTitle(),
  invoiceType: InvoiceType.PLAIN_INVOICE,
  titleType: ENTERPRISE,
  ...fields,
})

// The last row has a tax number, so the special invoice asks for the bank next, even from a
// person.
it.each([
  [{}, 'invoiceTitle'],
  [{ invoiceTitle: ' ' }, 'invoiceTitle'],
  [{ invoiceTitle: 'Sun' }, 'companyTaxNumber'],
  [{ invoiceTitle: 'Sun', companyTaxNumber: '1' }, undefined],
  [{ invoiceTitle: 'Ann', titleType: PERSON }, undefined],
  [
    {
      invoiceTitle: 'Sun',
      companyTaxNumber: '1',
      invoiceType: InvoiceType.SPECIAL_INVOICE,
      titleType: PERSON,
    },
    'bankOfDeposit',
  ],
])('%j lacks %s', (fields, missing) => expect(missingField(form(fields))).toBe(missing))

it('takes a title out of a stored record, and nothing else', () => {
  const stored = { id: '1', invoiceTitle: 'Ann', titleType: PERSON, bankAccount: null, email: 'a@b.cc' }
  const old = { invoiceAmount: '999', orderNumberList: ['old'], invoiceType: 2, phone: '1', orderType: 2 }
  // The old tax number is cleared although the stored title has none, and the amount, orders and
  // invoice type stay out.
  expect(withTitle(form({ companyTaxNumber: 'OLD' }), { ...stored, ...old } as never)).toEqual(
    form({ invoiceTitle: 'Ann', titleType: PERSON, email: 'a@b.cc' }),
  )
  expect(withTitle(form({ email: 'own@b.cc' }), { ...stored, email: null } as never).email).toBe('own@b.cc')
})

it('knows tax numbers, addresses and files', () => {
  const lengths = [14, 15, 16, 17, 18, 19, 20, 21]
  // 16 and 19 characters fail between lengths that pass.
  expect(lengths.filter((length) => isTaxNumber('A'.repeat(length)))).toEqual([15, 17, 18, 20])
  expect(['a'.repeat(18), `${'A'.repeat(17)} `].filter(isTaxNumber)).toEqual([])
  expect(['', 'a.b-c@d.ef', 'a@b', 'a b@c.de', 'a@b.c'].filter(isInvoiceEmail)).toEqual(['', 'a.b-c@d.ef'])
  // The extension is read before "?" or "#", in either case.
  expect(['/a.PDF?x=1.png', '/a.pdf#2', '/a.png?f=b.pdf', 'pdf-file'].filter(isPdf)).toEqual([
    '/a.PDF?x=1.png',
    '/a.pdf#2',
  ])
})
