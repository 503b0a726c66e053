/*
 * Holds the editable list of people who are told of alarms and turns it into the records that are
 * saved. Each row lives in an effect scope of its own below the caller's, so its lookup ends with
 * the row or with the page. A row's contact comes from an account found by name or from what was
 * typed in, depending on its source. Saving drops rows without a source, waits for the lookups and
 * then checks the rest.
 */
import { computed, effectScope, getCurrentScope, reactive, ref, shallowReactive, type EffectScope } from 'vue'
import { getUserInfoByEqualKeyApi } from '@/api/user'
import { resultOr } from '@/core/requests/reading'
import { isInternationalSite } from '@/core/locale/locale-store'
import type { AlarmNotifyReceiver } from '@/core/records/alarm'
import { useUsersStore } from '@/core/session/users-store'
import { useAccountLookup } from '@/features/account/account-lookup'
import {
  contactProblem,
  kinds,
  noContact,
  receiverOf,
  shownKinds,
  sourceOf,
  USER,
  type Channels,
  type Contact,
  type ContactKind,
} from './recipients'

export const MOST_RECIPIENTS = 5

/** The user's own phone number and address need no proof. */
const trusted = (contact: Contact): Contact =>
  contact.userId && contact.userId === String(useUsersStore().userInformation.id)
    ? { ...contact, phoneVerified: true, emailVerified: true }
    : contact

/**
 * A null result stays null, which isUnknown reads as a name that nobody has. Other people's
 * accounts come back unproven, which is no hindrance: receivers() asks only typed contacts for
 * proof.
 */
async function findUser(equalKey: string): Promise<Contact | null | undefined> {
  const user = resultOr(await getUserInfoByEqualKeyApi({ equalKey }), null)
  return (
    user && trusted({ ...noContact(), userId: user.id, phone: user.phone ?? '', email: user.email ?? '' })
  )
}

/**
 * Shared by all lists, so a key stays unique and keeps to its row when others are removed.
 */
let lastKey = 0

/** Someone who is told of alarms: an account of the platform, or a contact that was typed in. */
function createRecipient(receiver?: AlarmNotifyReceiver) {
  const fields = reactive({
    sourceValue: receiver && sourceOf(receiver),
    /** What the user typed to find the account. */
    userName: receiver?.userName ?? '',
  })
  const typed = ref<Contact>(noContact())
  const lookup = useAccountLookup(() => (fields.sourceValue === USER ? fields.userName : ''), findUser)
  const isUser = computed(() => fields.sourceValue === USER)
  const contact = computed(() => (isUser.value ? lookup.account.value : typed.value) ?? noContact())
  const setContact = (next: Contact) => {
    if (isUser.value) lookup.know(fields.userName, next)
    else typed.value = next
  }
  // A stored account is made known to the lookup under its stored name, even if that is ''. So a
  // record without a name keeps its userId.
  if (receiver) {
    const { userId, phone, email, phoneVerified, emailVerified } = receiver
    setContact(
      trusted({
        ...(userId && { userId }),
        phone: phone ?? '',
        email: email ?? '',
        phoneVerified: Boolean(phoneVerified),
        emailVerified: Boolean(emailVerified),
      }),
    )
  }

  return {
    key: ++lastKey,
    isNew: !receiver,
    fields,
    isUser,
    contact,
    /** Nobody has the name that was typed. */
    isUnknown: computed(() => isUser.value && fields.userName.trim() !== '' && lookup.account.value === null),
    // The empty name must be made known as nobody again: a stored record without a name may have
    // put its account there, and it would come back once userName is cleared.
    choose(source: number): void {
      typed.value = noContact()
      lookup.know('', noContact())
      Object.assign(fields, { sourceValue: source, userName: '' })
    },
    prove: (kind: ContactKind, value: string) =>
      setContact({ ...contact.value, [kind]: value, [`${kind}Verified`]: true }),
    /** Translation key of why he can't be told as an account; waits for an answer under way. */
    async accountProblem(): Promise<string | undefined> {
      if (!isUser.value) return undefined
      // Undefined means that the lookup failed, null that nobody has the name. A blank name asks
      // for an account in either case.
      const account = await lookup.settled()
      if (account?.userId) return undefined
      return account === undefined && fields.userName.trim()
        ? 'solvane.app.common.layout.networkError'
        : 'solvane.app.alarm.alarmnotice.enterAssociatedUser'
    },
  }
}
export type Recipient = ReturnType<typeof createRecipient>

export function useRecipients(channels: () => Channels) {
  const owner = getCurrentScope()!
  const scopes = new Map<Recipient, EffectScope>()
  // Shallow, because a deep reactive array would unwrap the refs inside each recipient and hand
  // out proxies that the scopes map doesn't know as keys.
  const recipientList = shallowReactive<Recipient[]>([])
  const international = isInternationalSite()

  function append(receiver?: AlarmNotifyReceiver): void {
    // append may run long after setup, when no scope is active; going through the owner ties the
    // new scope to it.
    const scope = owner.run(() => effectScope())!
    const recipient = scope.run(() => createRecipient(receiver))!
    scopes.set(recipient, scope)
    recipientList.push(recipient)
  }
  function remove(recipient: Recipient): void {
    recipientList.splice(recipientList.indexOf(recipient), 1)
    scopes.get(recipient)?.stop()
  }
  const kindsOf = ({ isNew }: Recipient) => shownKinds(isNew, channels(), international)

  /** The list as it is saved, or the translation key of what is wrong with it. */
  async function receivers(): Promise<AlarmNotifyReceiver[] | string> {
    // filter gives a copy, so remove can shorten the list during the loop.
    for (const recipient of recipientList.filter(({ fields }) => !fields.sourceValue)) remove(recipient)
    const accountProblems = await Promise.all(recipientList.map((one) => one.accountProblem()))
    const rows = recipientList.map((recipient) => {
      const shown = kindsOf(recipient)
      // Stored rows keep both kinds, so saving doesn't erase a phone number that the site doesn't
      // show.
      const receiver = receiverOf(recipient.contact.value, recipient.isNew ? shown : kinds)
      return { receiver, problem: recipient.isUser.value ? undefined : contactProblem(receiver, shown) }
    })
    // Typed contacts go first: with an unknown account in row 1 and an unproven number in row 2,
    // the number is reported.
    const problem = rows.find((row) => row.problem)?.problem ?? accountProblems.find(Boolean)
    if (problem) return problem
    return rows.map(({ receiver }) => receiver)
  }

  return { recipientList, append, remove, kindsOf, receivers }
}
