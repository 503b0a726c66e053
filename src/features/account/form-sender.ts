import { loginApi } from '@/api/auth'
import { getUserInfoApi } from '@/api/user'
import { isSuccess, type ApiEnvelope } from '@/core/http/envelope'
import type { UserInfoRecord } from '@/core/records/user'
import { onceSender, type Look } from '@/core/requests/send-once'
import { useUsersStore } from '@/core/session/users-store'
import { hideToast } from '@/runtime'
import { readAccount } from './sign-in/account'
import { refusalOf } from './sign-in/refusal'

export interface FormOutcome<T = unknown> {
  done: boolean
  /** The cloud's words about what was typed. */
  message: string
  /** The result isn't there after a lost answer. */
  result?: T
}

/** `onceSender` for a form that shows beside a field what the cloud refuses. */
export function formSender() {
  const send = onceSender()
  return async <T>(request: () => Promise<ApiEnvelope<T>>, look: Look): Promise<FormOutcome<T>> => {
    let reply: ApiEnvelope<T> | undefined
    const sent = await send(async () => (reply = await request()), look)
    return { done: Boolean(sent), message: !sent && reply ? refusalOf(reply) : '', result: sent?.result }
  }
}

/** Whether the cloud has the own account as `is` wants it. */
export async function ownRecord(is: (user: UserInfoRecord) => boolean): Promise<boolean | undefined> {
  const reply = await getUserInfoApi({ id: useUsersStore().userInformation.id ?? '' })
  return isSuccess(reply) && reply.result ? is(reply.result) : undefined
}

/** Nothing else tells whether a password was changed. */
export async function opensWith(account: string, password: string): Promise<boolean> {
  const reply = await loginApi({ ...readAccount(account), password, loginType: 'app' })
  // A refusal here is nothing that the user did.
  hideToast()
  return isSuccess(reply)
}
