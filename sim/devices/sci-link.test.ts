/*
 * Drives the app's TCP link and its retrying requests against the simulated device, on a fake
 * clock. `createSciLink` stands in for the phone's socket and logs the requests that arrive whole,
 * so a test can check what the link sent as well as what it made of the replies. Time passes only
 * where a test advances it. An expected rejection is therefore caught in a promise first, and
 * awaited after the step that causes it.
 */
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { DeviceRefusal, LinkCancelled, LinkTimeout } from '@/on-site/errors'
import { verifyCRC } from '@/on-site/sci/crc16'
import { bytesToHexString, createGetOneEventRecordFrame } from '@/on-site/sci/frames'
import { sendWithRetries } from '@/on-site/sci/request'
import { useTcpSocket } from '@/on-site/sci/tcp-link'
import type { TcpConnection } from '@/phone'
import { createSimDevice } from './device'
import { createSciLink, type SimSciOptions } from './sci'

/**
 * Byte 3 is the device number, byte 4 the command, bytes 5 and 6 group and id. Both requests go to
 * FF with command 1 for group 0, one for id 0 and the other for id 4. The last two bytes are the
 * checksum, low byte first.
 */
const handshake = 'EE AA 00 FF 01 00 00 00 00 00 00 91 8D'
const protocolVersion = 'EE AA 00 FF 01 00 04 00 00 00 00 0D 3D'
const bytes = (hex: string) => Uint8Array.from(hex.split(' '), (byte) => parseInt(byte, 16))

const inverter = createSimDevice({ type: '202', version: '600.000.000', sn: 'SIM1' })

/**
 * Returns with the connection open. `sent` reads the log anew at each call, so it also shows
 * requests made after this returned.
 */
async function connected(options?: SimSciOptions) {
  const site = createSciLink(inverter, options)
  const onProtocol = vi.fn<(protocol: number) => void>()
  const link = useTcpSocket(site, onProtocol)
  await link.connectWithRetry()
  const sent = () => site.requests.map(bytesToHexString)
  return { site, link, onProtocol, sent }
}

// The simulator delays its answers with `setTimeout`, so the fake clock must be in place before a
// test connects.
beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

describe('the simulated device', () => {
  it('takes the reference frames, no damaged ones, and closes its replies alike', async () => {
    const site = createSciLink(inverter)
    const connection = await site.connect({ address: '', port: 0 })
    const replies: Uint8Array[] = []
    connection.onMessage((frame) => void replies.push(frame))
    // The first three get an answer. The fourth is sound but asks for wave 5, and the usual
    // records hold two, so it is logged and stays unanswered. The fifth is the fourth with its
    // last byte changed from 2E to 2F; its checksum fails and it is not even logged. That makes
    // four requests and three replies.
    for (const frame of [
      handshake,
      protocolVersion,
      'EE AA 00 01 01 00 13 00 00 00 00 A3 1F',
      'EE AA 00 01 02 00 12 03 05 00 00 ED 2E',
      'EE AA 00 01 02 00 12 03 05 00 00 ED 2F',
    ]) {
      await connection.write(bytes(frame))
    }
    expect(site.requests).toHaveLength(4)
    await vi.advanceTimersByTimeAsync(100)
    expect(replies).toHaveLength(3)
    expect(replies.every(verifyCRC)).toBe(true)
  })
})

describe('the link', () => {
  it('calls quickly until the device answers, then every three seconds', async () => {
    const { link, sent, onProtocol } = await connected()
    // The device answers after 5 ms, yet by 149 ms the second request has not gone out.
    await vi.advanceTimersByTimeAsync(149)
    expect(sent()).toEqual([handshake])
    expect(await link.waitForHandshake()).toBe(true)
    await vi.advanceTimersByTimeAsync(3100)
    expect(sent()).toEqual([handshake, protocolVersion, handshake, protocolVersion])
    expect(onProtocol).toHaveBeenCalledWith(600_000_000)
    link.closeTcpSocket()
    // A timer that outlived the closing would add requests here.
    await vi.advanceTimersByTimeAsync(10_000)
    expect(sent()).toHaveLength(4)
  })

  it('closes when no answer comes within ten seconds', async () => {
    // These faults never pass a frame on, so every reply is lost while requests are still logged.
    const { link, sent } = await connected({ faults: () => undefined })
    const answered = link.waitForHandshake()
    await vi.advanceTimersByTimeAsync(1000)
    expect(sent().slice(0, 3)).toEqual([handshake, protocolVersion, handshake])
    await vi.advanceTimersByTimeAsync(9000)
    expect(await answered).toBe(false)
    expect(link.isConnected.value).toBe(false)
  })

  it('tries three times to connect, and closes a connection that comes after the user has left', async () => {
    const late = { close: vi.fn<() => void>() } as unknown as TcpConnection
    // The first attempt is refused at once; the second and third each deliver `late` only after 9
    // seconds, when the link has given up on them.
    const connect = vi
      .fn<() => Promise<TcpConnection>>()
      .mockRejectedValueOnce(new Error('refused'))
      .mockImplementation(() => new Promise((resolve) => setTimeout(resolve, 9000, late)))
    const link = useTcpSocket({ connect })
    const connecting = expect(link.connectWithRetry()).rejects.toThrow(LinkTimeout)
    await vi.advanceTimersByTimeAsync(6000)
    await connecting
    expect(connect).toHaveBeenCalledTimes(3)
    link.closeTcpSocket()
    // Both late connections have arrived by now, the last at most 9 seconds after the 6 already
    // passed. Each must be closed, hence two calls.
    await vi.advanceTimersByTimeAsync(9000)
    expect(late.close).toHaveBeenCalledTimes(2)
    expect(link.isConnected.value).toBe(false)
  })

  it('takes the protocol version from the device only', async () => {
    const event = { time: 1_700_000_000, type: 0, code: 1 }
    const ring = { size: 2000, oldest: 1, newest: 2000, event: () => event }
    const { link, onProtocol } = await connected({ records: { 255: { waves: [], ring } } })
    // The bytes of record 1024 stand where a reply names group 0, id 4.
    const frame = createGetOneEventRecordFrame(255, 17, 1024)
    const reply = sendWithRetries(link, () => ({ frame }), 0, 50)
    // Short enough that the link has not yet asked for the version itself, so a call of
    // `onProtocol` could only come from this reply.
    await vi.advanceTimersByTimeAsync(50)
    await reply
    expect(onProtocol).not.toHaveBeenCalled()
    expect(link.realTimeParamesValues).toEqual({})
  })

  it.each([
    ['202', '600.000.000', '600.000.000', true],
    ['202', '', '600.000.000', true],
    ['202', '001.000.000', '600.000.000', false],
    // These list another version than they tell here.
    ['220', '001.000.000', '600.000.000', true],
    ['209', '001.000.000', '640.000.000', true],
    ['220', '001.000.000', '620.000.000', false],
    ['220', '001.000.000', '999.000.000', true],
  ])('a %s of version "%s" was picked, %s answers: taken for it %s', async (type, listed, told, isTaken) => {
    const answering = createSimDevice({ type, version: told, sn: 'SIM2' })
    const onProtocol = vi.fn<(protocol: number) => void>()
    const picked = { productTypeCode: type, productProtocol: listed }
    const link = useTcpSocket(createSciLink(answering), onProtocol, picked)
    await link.connectWithRetry()
    await vi.advanceTimersByTimeAsync(1000)
    // A refused device must lose the connection without its version ever reaching `onProtocol`.
    expect([link.isConnected.value, onProtocol.mock.calls.length > 0]).toEqual([isTaken, isTaken])
    expect(link.whyClosed() instanceof DeviceRefusal).toBe(!isTaken)
    link.closeTcpSocket()
  })

  it('ends waiting requests: a lost device is a failure, leaving is none', async () => {
    const frame = bytes(protocolVersion)
    const { site, link } = await connected({ faults: () => undefined })
    const lost = expect(sendWithRetries(link, () => ({ frame }), 4, 500)).rejects.toThrow(LinkTimeout)
    // The clock is not advanced in this test, so the rejections come from the closing and not from
    // a request running out of time.
    site.hangUp()
    await lost
    await link.connectWithRetry()
    const left = expect(sendWithRetries(link, () => ({ frame }), 4, 500)).rejects.toThrow(LinkCancelled)
    link.closeTcpSocket()
    await left
    expect(link.callbackMap.size).toBe(0)
  })
})
