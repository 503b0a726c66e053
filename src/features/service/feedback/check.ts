/*
 * Checks a feedback draft before it is sent, in a fixed order: device, description, contact. The
 * first fault ends the check, and undefined means the draft can go.
 */
import { FeedbackType } from '@/core/enums'
import { isInternationalSite } from '@/core/locale/locale-store'
import { isEmail, isPhoneNumber, regRules } from '@/core/validate'
import type { FeedbackDraft } from './sites'

export const MOST_LETTERS = 255
const FEWEST_LETTERS = 10

/** The first reason why feedback can't be sent: a translation key. */
export function faultOf({ topic, sn, text, email, phone }: FeedbackDraft): string | undefined {
  if (topic === FeedbackType.DEVICE_TYPE) {
    if (!sn) return 'solvane.app.serve.workOrderModule.deviceSnEmpty'
    if (!regRules.checkIsNumericAndAlphabeticText(sn))
      return 'solvane.app.common.layout.numberAndAlphabeticTextTip'
  }
  // Both limits are allowed: 10 and 255 letters pass, 9 and 256 don't.
  if (text.length < FEWEST_LETTERS || text.length > MOST_LETTERS)
    return 'solvane.app.serve.feedfack.descriptionEmpty'
  if (email && !isEmail(email)) return 'solvane.app.login.pleaseEnterEmailApp'
  // On the international site a phone number is taken as it was typed.
  if (phone && !isInternationalSite() && !isPhoneNumber(phone)) return 'solvane.app.login.pleaseMobile'
  return email || phone ? undefined : 'solvane.app.serve.feedfack.leastInPhoneOrEmail'
}
