import { ref, watch } from 'vue'
import { t } from '@/core/locale/i18n'
import { numberToVersion } from '@/on-site/codec'
import type { CurrentDevice } from '@/on-site/devices'
import { DeviceRefusal, LinkCancelled, LinkTimeout } from '@/on-site/errors'
import { canTell } from '@/on-site/tables/catalogue'
import type { Tcp, TcpConnection } from '@/phone'
import { showToast } from '@/runtime'
import { convertModbusAddress } from './address'
import { FrameHeader, SciCommand } from './commands'
import {
  buildHandshakeFrame,
  createFrameCutter,
  getbackendProtocolFrame,
  replyKey,
  SciParamReplyFrame,
} from './frames'
import { parseHeader } from './layout'

/** Waits in `callbackMap` under the key of its reply. */
export interface ReplyWaiter {
  callback(frame: Uint8Array): void
  /** Stays for further frames until its owner takes it out. */
  receiveMultiFrame?: boolean
  /** The link is gone. */
  fail(error: Error): void
}

export type TcpSocket = ReturnType<typeof useTcpSocket>

const accessPoint = { address: '192.168.4.1', port: 3000 }
const handshakePeriod = 100
const heartbeatPeriod = 3000
const handshakeLimit = 10_000
/** So long unanswered, the phone has lost the device, though no close was reported. */
const silenceLimit = 10_000
const callPeriod = 500

/** The device that answers whoever is connected: power stage 15, device 15. */
const anyDevice = 0xff

/**
 * The link to the device whose access point the phone has joined. `onProtocol` hears the protocol version that
 * the device reports of itself, as a number. Several devices may stand behind one access point: when it can't be that of the
 * picked one, the link closes.
 */
export function useTcpSocket(
  tcp: Pick<Tcp, 'connect'>,
  onProtocol?: (protocol: number) => void,
  picked?: Omit<CurrentDevice, 'sn'>,
) {
  const isConnected = ref(false)
  const isHandshakeSuccess = ref(false)
  const callbackMap = new Map<string, ReplyWaiter>()
  /** The last value read at each packed address. */
  const realTimeParamesValues: Record<string, number> = {}

  /** The page has left. */
  const closed = ref(false)

  let socket: TcpConnection | undefined
  let closedBy: Error = new LinkTimeout('The link was never open')
  /** Frames heard so far. */
  const heard = ref(0)
  let heartbeat: ReturnType<typeof setInterval> | undefined
  let protocolRequest: ReturnType<typeof setTimeout> | undefined

  /** Opens the connection, or tells the user that it can't; `waitForHandshake` tells whether the device then answers. */
  async function connectWithRetry(retries = 2, wait = 2000): Promise<void> {
    closed.value = false
    for (let attempt = 0; attempt <= retries; attempt++) {
      tcp.connect(accessPoint).then(adopt, () => undefined)
      await until(() => isConnected.value || closed.value, wait)
      if (closed.value) throw new LinkCancelled()
      if (isConnected.value) return
    }
    showToast(t('solvane.app.localDebug.dataAcquisition.connectFail'))
    throw new LinkTimeout(`连接失败，已重试${retries}次`)
  }

  function adopt(connection: TcpConnection): void {
    // An earlier attempt may connect late, beside the one in use or after the user has left.
    if (closed.value || isConnected.value) return connection.close()
    socket = connection
    const cutFrames = createFrameCutter()
    connection.onMessage((chunk) => {
      // What a frame sets off may close the link.
      for (const frame of cutFrames(chunk)) if (socket === connection) handleReplyFrameData(frame)
    })
    connection.onClose(() => {
      if (socket === connection) drop(new LinkTimeout('The device closed the link'))
    })
    isConnected.value = true
    sendHeartbeatFrame()
    void waitForHandshake().then((answered) => {
      if (!answered && socket === connection) drop(new LinkTimeout('The device does not answer'))
    })
  }

  /** True as soon as the device has answered; false when it does not, and the link then closes. */
  async function waitForHandshake(): Promise<boolean> {
    await until(() => isHandshakeSuccess.value || !isConnected.value, handshakeLimit)
    return isHandshakeSuccess.value
  }

  function sendHeartbeatFrame(): void {
    clearInterval(heartbeat)
    heartbeat = setInterval(
      () => {
        sendBufferMessage(buildHandshakeFrame())
        protocolRequest = setTimeout(() => sendBufferMessage(getbackendProtocolFrame()), 50)
      },
      isHandshakeSuccess.value ? heartbeatPeriod : handshakePeriod,
    )
  }

  function sendBufferMessage(frame: Uint8Array): void {
    // A failed write shows as a missing reply.
    socket?.write(frame).catch(() => undefined)
  }

  function handleReplyFrameData(frame: Uint8Array): void {
    heard.value++
    if (!isHandshakeSuccess.value) {
      isHandshakeSuccess.value = true
      sendHeartbeatFrame()
    }
    const key = replyKey(frame)
    const waiter = key && callbackMap.get(key)
    if (waiter) {
      if (!waiter.receiveMultiFrame) callbackMap.delete(key)
      waiter.callback(frame)
    }
    rememberValue(frame)
  }

  function rememberValue(frame: Uint8Array): void {
    const reply = parseHeader(frame, SciParamReplyFrame)
    // Replies about event records carry a record's number where others name a parameter.
    if (reply.headers !== FrameHeader.HEADER_AAEE || reply.cmdType !== SciCommand.SCI_CMD_READ_PARAM) return
    const { deviceIdx, groupIdx, paramIdx, waveTotalNumber: value } = reply
    realTimeParamesValues[convertModbusAddress(0, deviceIdx, groupIdx, paramIdx)] = value
    if (deviceIdx !== anyDevice || groupIdx !== 0 || paramIdx !== 4 || !value) return
    if (picked && !canTell(picked, numberToVersion(value))) return refuseDevice()
    onProtocol?.(value)
  }

  /** Another device than the picked one answers: its records would be saved under a wrong number. */
  function refuseDevice(): void {
    showToast(t('solvane.app.localDebug.dataAcquisition.otherDevice'))
    drop(new DeviceRefusal('Another device answers'))
  }

  /** Ends as soon as the device says anything at all; fails when it is silent. */
  async function signOfLife(signal?: AbortSignal): Promise<void> {
    const before = heard.value
    for (let waited = 0; waited < silenceLimit; waited += callPeriod) {
      if (signal?.aborted) throw new LinkCancelled()
      if (!isConnected.value) throw closedBy
      sendBufferMessage(buildHandshakeFrame())
      await until(() => heard.value > before || !isConnected.value, callPeriod)
      if (heard.value > before) return
    }
    throw new LinkTimeout('The device has gone silent')
  }

  function drop(reason: Error): void {
    closedBy = reason
    clearInterval(heartbeat)
    clearTimeout(protocolRequest)
    const connection = socket
    socket = undefined
    isConnected.value = false
    isHandshakeSuccess.value = false
    connection?.close()
    const waiters = [...callbackMap.values()]
    callbackMap.clear()
    for (const waiter of waiters) waiter.fail(reason)
  }

  /** Called by the page that leaves. */
  function closeTcpSocket(): void {
    closed.value = true
    drop(new LinkCancelled())
  }

  return {
    isConnected,
    isHandshakeSuccess,
    callbackMap,
    realTimeParamesValues,
    connectWithRetry,
    waitForHandshake,
    sendHeartbeatFrame,
    sendBufferMessage,
    closeTcpSocket,
    refuseDevice,
    /** Why nothing can be sent; nothing while the connection is open. */
    whyClosed: () => (isConnected.value ? undefined : closedBy),
    signOfLife,
  }
}

/** Ends as soon as the condition holds, or when the time is up. */
function until(condition: () => boolean, time: number): Promise<void> {
  return new Promise((resolve) => {
    if (condition()) return resolve()
    const end = () => {
      clearTimeout(timer)
      stop()
      resolve()
    }
    const timer = setTimeout(end, time)
    const stop = watch(condition, end, { flush: 'sync' })
  })
}
