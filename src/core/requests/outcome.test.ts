/*
 * Feeds `outcomeOf` with replies and failures and checks which of the three states it makes of
 * them. Message, code and result aren't compared.
 */
import { expect, it } from 'vitest'
import { HttpFailure } from '@/phone'
import { outcomeOf } from './outcome'

const config = { method: 'post', path: '/order' } as const
const envelope = (code: number, message = '') => ({ success: code === 10000, code, message, result: 7 })

const reply = (body: unknown) => () => Promise.resolve(body)
/**
 * Returns a function, so that the promise rejects within its own case; made in the table, it would
 * reject before anyone handles it.
 */
const failure = (error: unknown) => () => Promise.reject(error)

it.each([
  ['done', reply(envelope(10000))],
  ['refused', reply(envelope(10001, 'Sold out'))],
  ['unknown', reply(envelope(502))],
  ['unknown', reply({ status: 504, error: 'Gateway Timeout' })],
  ['unknown', reply({})],
  ['unknown', failure({ message: HttpFailure.TIMEOUT, config })],
  ['unknown', failure(new Error('cancelled'))],
  ['refused', failure({ message: 'on a device access point', config, notSent: true })],
  ['refused', failure({ message: HttpFailure.UNREACHABLE, config: { ...config, initNetwortStatus: false } })],
])('%s, case %#', async (state, request) => {
  expect(await outcomeOf(request() as never)).toMatchObject({ state })
})
