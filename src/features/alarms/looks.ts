import { IgnoreStatus } from '@/core/enums'
import type { AlarmRecord } from '@/core/records/alarm'
import { stateLook, type StateLook } from '@/components/state/state-look'

interface GradeLook extends StateLook {
  picture: string
}
const grade = (name: 'prompt' | 'general' | 'serious', color: StateLook['color']): GradeLook => ({
  ...stateLook(name, color),
  picture: `/static/intl-svg/alarm/${name}.svg`,
})

/** From the least to the worst; the place is the grade. */
export const alarmGrades = [
  grade('prompt', 'text-tertiary'),
  grade('general', 'warning'),
  grade('serious', 'danger'),
] as const

/** Grades that nobody knows are no reason to worry. */
export const gradeLook = (alarmGrade: AlarmRecord['alarmGrade']): GradeLook =>
  alarmGrades[Number(alarmGrade)] ?? alarmGrades[0]

export const isUntreated = ({ ignoreStatus }: AlarmRecord): boolean =>
  Number(ignoreStatus ?? IgnoreStatus.UNPROCESSED) === IgnoreStatus.UNPROCESSED

/** An alarm's status in words, where the cloud sends none. */
export const statusLook = (alarm: AlarmRecord): StateLook =>
  isUntreated(alarm)
    ? { text: 'solvane.app.common.layout.untreated', color: 'danger' }
    : { text: 'solvane.app.common.layout.processed', color: 'text-tertiary' }
