import { presentNetwork } from '@/core/phone-bridge/wifi'
import {
  localDisconnectTimeApi,
  localStaConfigAgainApi,
  localStaConfigApi,
  localStaStatusApi,
  stationForm,
  type StationStatus,
} from '@/on-site/access-point/api'
import { LinkCancelled, LinkError, LinkTimeout } from '@/on-site/errors'
import { pause, withinLimit } from '@/on-site/waiting'
import type { SetUp } from './frames'
import { lineOfReason, ProvisionFailLine, type ProvisionOutcome } from './outcome'
import { stopUntilSent } from './stop-until-sent'

const CONTACT_LIMIT = 50_000
const JOIN_LIMIT = 80_000
const PAUSE = 2000
const REFUSALS = 3
/** A single answer gets lost on a good link, too. */
const MISSES = 2
const JOINED = 1

interface Handover extends SetUp {
  /** Name of the module's access point; "" where the phone doesn't tell it. */
  accessPoint?: string
  /** Phones leave for a network with internet by themselves, also when the module is away for a moment. */
  onReach?: (isReached: boolean) => void
}

type AskStatus = (signal: AbortSignal) => Promise<StationStatus | undefined>

/** The phone is on one access point at a time: what is sent next ends the look at what was sent before. */
let stopEarlier: (() => void) | undefined

/**
 * Puts the module whose access point the phone is on onto a home network. Throws only when the user has left before the module
 * had the password, or has begun anew. The phone may leave the access point for a while.
 */
export async function provisionOverAccessPoint(
  home: Handover,
  leaving?: AbortSignal,
): Promise<ProvisionOutcome> {
  stopEarlier?.()
  const { signal, stop, sent } = stopUntilSent(leaving)
  stopEarlier = stop
  let misses = 0
  const ask: AskStatus = async (own) => {
    const status = await statusOfModule(home.accessPoint, own)
    // A module that keeps silent is another matter than a phone that isn't there to hear it.
    const isThere = status || (home.accessPoint && (await presentNetwork()) === home.accessPoint)
    misses = isThere ? 0 : misses + 1
    home.onReach?.(misses < MISSES)
    return status
  }
  let isOnOld: boolean
  try {
    isOnOld = await withinLimit(CONTACT_LIMIT, signal, (own) => handOver(home, ask, sent, own))
  } catch (error) {
    if (error instanceof LinkTimeout) return ProvisionFailLine.COMMUNICATION_NOT_ESTABLISHED
    throw error
  }
  try {
    return await withinLimit(JOIN_LIMIT, signal, (own) => follow(ask, isOnOld, own))
  } catch (error) {
    if (!(error instanceof LinkTimeout)) throw error
    return misses < MISSES
      ? ProvisionFailLine.MODULE_NOT_RESPONDING
      : ProvisionFailLine.COMMUNICATION_NOT_ESTABLISHED
  }
}

/** Nothing when the phone can't reach the module now. */
async function attempt<T>(work: Promise<T>): Promise<T | undefined> {
  try {
    return await work
  } catch (error) {
    if (error instanceof LinkError && !(error instanceof LinkCancelled)) return undefined
    throw error
  }
}

/**
 * Nothing while the phone can't reach the module. Other networks, too, have somebody at its address: only a module tells of its
 * connection, and the next module only of its own.
 */
async function statusOfModule(
  accessPoint?: string,
  signal?: AbortSignal,
): Promise<StationStatus | undefined> {
  const status = await attempt(localStaStatusApi({ signal }))
  if ((status?.ConnectStatus ?? '') === '') return undefined
  const network = accessPoint && (await presentNetwork())
  return network && network !== accessPoint ? undefined : status
}

/** Whether the phone is on a module's access point, also where it can't name its network. */
export const reachesModule = async (): Promise<boolean> => Boolean(await statusOfModule())

/** True when the module took nothing and is still on the network that it had before. */
async function handOver(
  { ssid, password, accessPoint, onSent }: Handover,
  ask: AskStatus,
  sent: () => void,
  signal: AbortSignal,
): Promise<boolean> {
  const form = stationForm(ssid, password)
  for (let refusals = 0; ; await pause(PAUSE, signal)) {
    // Before each try: the phone may have changed its network since, and nobody else must learn the password.
    const status = await ask(signal)
    if (!status) continue
    // Without its name the next module would be taken for this one, once the user has gone on.
    if (accessPoint) sent()
    onSent?.()
    const reply = await attempt(localStaConfigApi(form, { signal }))
    if (reply?.statusCode === 200) return false
    if (reply && ++refusals > REFUSALS) {
      void localStaConfigAgainApi(form).catch(() => undefined)
      return Number(status.ConnectStatus) === JOINED
    }
  }
}

async function follow(ask: AskStatus, isOnOld: boolean, signal: AbortSignal): Promise<ProvisionOutcome> {
  for (;;) {
    const status = await ask(signal)
    // The module leaves the old network for the new one.
    if (status && Number(status.ConnectStatus) !== JOINED) isOnOld = false
    if (status && Number(status.ConnectStatus) !== 0 && !isOnOld) {
      if (Number(status.ConnectStatus) !== JOINED) return lineOfReason(status.ErrReason)
      // How long the module still keeps its access point.
      void localDisconnectTimeApi('disconnect_time=300&').catch(() => undefined)
      return 'joined'
    }
    await pause(PAUSE, signal)
  }
}
