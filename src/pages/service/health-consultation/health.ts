/*
 * Turns the values of a health record into translated text for display.
 */
import { HealthAnomalyType, HealthRecordStatus } from '@/core/enums'
import { t } from '@/core/locale/i18n'

export const healthText = (key: string): string => t(`solvane.app.serve.healthConsultation.${key}`)

/**
 * Every type other than ABNORMAL_TEMPERATURE reads as a hall anomaly.
 */
export const kindName = (type: HealthAnomalyType): string =>
  t(
    type === HealthAnomalyType.ABNORMAL_TEMPERATURE
      ? 'solvane.app.serve.healthConsultation.heatDissipationAnomaly'
      : 'solvane.app.serve.healthConsultation.hallAnomaly',
  )

/**
 * Number() lets a status that comes as text, such as "1", match the numeric enum.
 */
export const isClosed = (status: HealthRecordStatus): boolean => Number(status) === HealthRecordStatus.CLOSED

export const stateName = (status: HealthRecordStatus): string =>
  t(`solvane.app.common.layout.${isClosed(status) ? 'closed' : 'unclosed'}`)

/**
 * 0 is shown as a number of days; null and undefined give the dashes.
 */
export const daysText = (days: number | null | undefined): string =>
  days == null ? '--' : `${days}${t('solvane.app.serve.healthConsultation.day')}`
