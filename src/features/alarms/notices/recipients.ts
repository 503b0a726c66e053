import type { AlarmNotifyConfig, AlarmNotifyReceiver } from '@/core/records/alarm'

/** Where a recipient comes from: the `type` of his record. */
export const CONTACT = 1
export const USER = 2

export type ContactKind = 'phone' | 'email'
export const kinds = ['phone', 'email'] as const satisfies ContactKind[]

export type Contact = Omit<AlarmNotifyReceiver, 'type' | 'userName'>
export const noContact = (): Contact => ({
  phone: '',
  phoneVerified: false,
  email: '',
  emailVerified: false,
})

export type Channels = Pick<AlarmNotifyConfig, 'smsPushFlag' | 'emailPushFlag'>

/** What a recipient is reached by. A new one isn't asked for what nothing is sent to; International sends no SMS. */
export function shownKinds(
  isNew: boolean,
  { smsPushFlag, emailPushFlag }: Channels,
  international: boolean,
): ContactKind[] {
  if (international) return ['email']
  if (!isNew || smsPushFlag === emailPushFlag) return [...kinds]
  return smsPushFlag ? ['phone'] : ['email']
}

/** The contact as the cloud takes it, without the kinds that he isn't reached by. */
export function receiverOf(contact: Contact, kept: readonly ContactKind[]): AlarmNotifyReceiver {
  const keeps = (kind: ContactKind) => kept.includes(kind)
  return {
    phone: keeps('phone') ? contact.phone : '',
    phoneVerified: keeps('phone') && contact.phoneVerified,
    email: keeps('email') ? contact.email : '',
    emailVerified: keeps('email') && contact.emailVerified,
    ...(contact.userId && { userId: contact.userId }),
  }
}

/** What stands below a phone number or address that nobody has proven. */
export const unprovenNote: Record<ContactKind, string> = {
  phone: 'solvane.app.alarm.alarmnotice.enterPhoneValidate',
  email: 'solvane.app.alarm.alarmnotice.enterEmailValidate',
}

/** Translation key of why a typed contact can't be told of anything. */
export function contactProblem(
  receiver: AlarmNotifyReceiver,
  shown: readonly ContactKind[],
): string | undefined {
  const unproven = shown.find((kind) => receiver[kind] && !receiver[`${kind}Verified`])
  if (unproven) return unprovenNote[unproven]
  if (shown.some((kind) => receiver[kind])) return undefined
  return shown.includes('phone')
    ? 'solvane.app.alarm.alarmnotice.enterPhoneOrEmail'
    : 'solvane.app.alarm.alarmnotice.enterEmailTips'
}

/** Records that came back without a type: only an account has an id. */
export const sourceOf = ({ type, userId }: AlarmNotifyReceiver): number => type ?? (userId ? USER : CONTACT)
