import { t } from '@/core/locale/i18n'
import { followBatch, type BatchOutcome, type SentDevice } from '../parameters/follow-batch'

const picture = (name: string) => `/static/svg/station/equpiment/power-setting/${name}.svg`
const text = (key: string) => `solvane.app.deviceDetail.powerSetting.${key}`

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
    question: text('confirmStartingUp'),
    running: text('startingUp'),
    done: text('startedUp'),
    colors: ['#33dee9', '#148cf6'],
  },
  2: {
    picture: picture('shut-down'),
    question: text('confirmShutDown'),
    running: text('shutingDown'),
    done: text('shutedDown'),
    colors: ['#ff7b7b', '#ff0000'],
  },
  3: {
    picture: picture('reset'),
    question: text('confirmReset'),
    running: text('reseting'),
    done: text('reseted'),
    colors: ['#4b8bd4', '#1f4168'],
  },
}

/** ms that a device has to carry out a command. */
export const POWER_LIMIT = 15_000

export const followCommand = (batchId: string, device: SentDevice): Promise<BatchOutcome> =>
  followBatch(batchId, device, { limit: POWER_LIMIT, interval: 1000, waitsForRetry: true })

/** What the user is told who has left the page. */
export function commandText(sign: string, end: BatchOutcome): string {
  if (end.state === 'unconfirmed') return t('solvane.app.deviceDetail.gridcodeSetting.sendTimeOut')
  if (end.state === 'refused') return end.reason || t(text('executionFailed'))
  return t(commandLooks[sign]?.done ?? text('executeSuccess'))
}
