import { loginApi } from '@/api/auth'
import { getUserInfoApi } from '@/api/user'
import { accepted, isSuccess, type ApiEnvelope } from '@/core/http/envelope'
import { takeOver } from '@/core/http/telling'
import type { UserInfoRecord } from '@/core/records/user'
import { onceSender, type Look } from '@/core/requests/send-once'
import { useUsersStore } from '@/core/session/users-store'
import { readAccount } from './sign-in/account'
import { isAboutTheForm } from './sign-in/refusal'

export interface FormOutcome<T = unknown> {
  done: boolean
  /** The cloud's words about what was typed. */
  message: string
  /** The result isn't there after a lost answer. */
  result?: T
}

/** `onceSender` for a form that shows beside a field what the cloud refuses. */
export function formSender() {
  let message = ''
  const send = onceSender((refusal) => {
    if (isAboutTheForm(refusal)) message = refusal.message
    return isAboutTheForm(refusal)
  })
  return async <T>(request: () => Promise<ApiEnvelope<T>>, look: Look): Promise<FormOutcome<T>> => {
    message = ''
    const sent = await send(request, look)
    return { done: Boolean(sent), message, result: sent?.result }
  }
}

/** Whether the cloud has the own account as `is` wants it. */
export async function ownRecord(is: (user: UserInfoRecord) => boolean): Promise<boolean | undefined> {
  const user = accepted(await getUserInfoApi({ id: useUsersStore().userInformation.id ?? '' }))
  return user ? is(user) : undefined
}

/** Nothing else tells whether a password was changed. */
export async function opensWith(account: string, password: string): Promise<boolean> {
  const reply = await loginApi({ ...readAccount(account), password, loginType: 'app' })
  // A refusal is an answer here.
  takeOver(reply)
  return isSuccess(reply)
}
