import { batchSendParamApi } from '@/api/parameter'
import type { ControllerParam } from '@/core/records/parameter'
import { outcomeOf, type Outcome } from '@/core/requests/outcome'
import { outcomeText, type DeviceOutcome } from '@/features/device-kit/outcome'
import { followBatch, type SentDevice } from '../parameters/follow-batch'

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

/** By batch: whoever follows the same command shares its questions. */
const followed = new Map<string, Promise<DeviceOutcome>>()
export function followCommand(batchId: string, device: SentDevice): Promise<DeviceOutcome> {
  const patience = { limit: POWER_LIMIT, interval: 1000, waitsForRetry: true }
  const end =
    followed.get(batchId) ?? followBatch(batchId, device, patience).finally(() => followed.delete(batchId))
  followed.set(batchId, end)
  return end
}

interface SentCommand {
  paramSign: number
  answer: Promise<Outcome<string>>
}
/** By serial number: who left the page and is back must not send a second one before the first has had its end. */
const underway = new Map<string, SentCommand>()
export const commandUnderway = (sn: string): SentCommand | undefined => underway.get(sn)

export function sendCommand({ paramKey, paramSign }: ControllerParam, device: SentDevice): SentCommand {
  const request = { snList: [device.sn], paramList: { [paramKey]: 1 } }
  const command = { paramSign, answer: outcomeOf(batchSendParamApi(request, 'PowerSettingButton')) }
  underway.set(device.sn, command)
  void command.answer
    .then((sent) => (sent.state === 'done' ? followCommand(sent.result, device) : undefined))
    .finally(() => underway.delete(device.sn))
  return command
}

/** What the user is told who has left the page. */
export const commandText = (sign: string, end: DeviceOutcome): string =>
  outcomeText(end, {
    written: commandLooks[sign]?.done ?? 'solvane.app.deviceDetail.powerSetting.executeSuccess',
    refused: 'solvane.app.deviceDetail.powerSetting.executionFailed',
  })
