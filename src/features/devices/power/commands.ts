import { delay } from 'es-toolkit'
import { batchSendParamApi } from '@/api/parameter'
import type { ControllerParam } from '@/core/records/parameter'
import { outcomeOf, type Outcome } from '@/core/requests/outcome'
import { askQuietly } from '@/core/requests/who-tells'
import { outcomeText, type DeviceOutcome } from '@/features/device-kit/outcome'
import { countSent, followBatch, followLostBatch, type SentDevice } from '../parameters/follow-batch'

const picture = (name: string) => `/static/svg/station/equpiment/power-setting/${name}.svg`

interface CommandLook {
  picture: string
  /** Translation keys. */
  question: string
  running: string
  done: string
  /** The ring's ends. */
  colors: [string, string]
}

/** By the sign of the command: start, shut down, reset. */
export const commandLooks: Record<string, CommandLook | undefined> = {
  1: {
    picture: picture('power-on'),
    question: 'solvane.app.deviceDetail.powerSetting.confirmStartingUp',
    running: 'solvane.app.deviceDetail.powerSetting.startingUp',
    done: 'solvane.app.deviceDetail.powerSetting.startedUp',
    colors: ['#33dee9', '#148cf6'],
  },
  2: {
    picture: picture('shut-down'),
    question: 'solvane.app.deviceDetail.powerSetting.confirmShutDown',
    running: 'solvane.app.deviceDetail.powerSetting.shutingDown',
    done: 'solvane.app.deviceDetail.powerSetting.shutedDown',
    colors: ['#ff7b7b', '#ff0000'],
  },
  3: {
    picture: picture('reset'),
    question: 'solvane.app.deviceDetail.powerSetting.confirmReset',
    running: 'solvane.app.deviceDetail.powerSetting.reseting',
    done: 'solvane.app.deviceDetail.powerSetting.reseted',
    colors: ['#4b8bd4', '#1f4168'],
  },
}

/** ms that a device has to carry out a command. */
export const POWER_LIMIT = 15_000

const patience = { limit: POWER_LIMIT, interval: 1000, waitsForRetry: true }
/** ms that a command waits at most until it is known what was sent before. */
const COUNT_LIMIT = 3000

interface SentCommand {
  paramSign: number
  answer: Promise<Outcome<string>>
  end: Promise<DeviceOutcome>
  isOver: boolean
}
/** By serial number. */
const lastCommands = new Map<string, SentCommand>()

/** Who left the page and is back must not send a second one before the first has had its end. */
export function commandUnderway(sn: string): SentCommand | undefined {
  const last = lastCommands.get(sn)
  return last?.isOver ? undefined : last
}

export function sendCommand({ paramKey, paramSign }: ControllerParam, device: SentDevice): SentCommand {
  const request = { snList: [device.sn], paramList: { [paramKey]: 1 } }
  // A device must not be reset once more because an answer got lost: the cloud's list tells whether it was sent.
  const count = Promise.race([askQuietly(() => countSent(paramKey, device)), delay(COUNT_LIMIT)])
  const answer = count.then(() => outcomeOf(batchSendParamApi(request, 'PowerSettingButton')))

  async function follow(): Promise<DeviceOutcome> {
    const [before, sent] = [await count, await answer]
    if (sent.state === 'refused') return { state: 'refused', reason: sent.message }
    if (sent.state === 'done') return followBatch(sent.result, device, patience)
    return before === undefined
      ? { state: 'unconfirmed' }
      : followLostBatch(paramKey, before, device, patience)
  }
  const command = { paramSign, answer, end: follow(), isOver: false }
  lastCommands.set(device.sn, command)
  void command.end.finally(() => (command.isOver = true))
  return command
}

/** After a reload only the batch's number is left of a command. */
export const commandEnd = (batchId: string, device: SentDevice): Promise<DeviceOutcome> =>
  lastCommands.get(device.sn)?.end ?? followBatch(batchId, device, patience)

/** What the user is told who has left the page. */
export const commandText = (sign: string, end: DeviceOutcome): string =>
  outcomeText(end, {
    written: commandLooks[sign]?.done ?? 'solvane.app.deviceDetail.powerSetting.executeSuccess',
    refused: 'solvane.app.deviceDetail.powerSetting.executionFailed',
  })
