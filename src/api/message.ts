import { endpoint } from '@/core/http/endpoint'
import type { PagedResult } from '@/core/http/envelope'
import type { InteriorMessage, MessageCategorySummary } from '@/core/records/message'
import { emptyBody, reshapedEndpoint } from './reshaped-endpoint'

/** Messages carry 0 for the app as their receiver. */
interface ToApp {
  receptionTerminal: 0
}

export const getInteriorParentApi = endpoint<ToApp, MessageCategorySummary>(
  '/manage/pushMessage/getInteriorParent',
  { demo: async (body, moment) => (await import('@/demo/account')).getInteriorParent(body, moment) },
)
export const getInteriorPageApi = endpoint<
  ToApp & { pageNo: number; pageSize: number; dictKey: string; hasMore?: boolean },
  PagedResult<InteriorMessage>
>('/manage/pushMessage/getInteriorPage')

export const interiorSetReadApi = endpoint<{ id: string }, unknown>('/manage/pushMessage/interiorSetRead', {
  code: 'ReadInterior',
})
/** For a message opened from outside the message centre. The queue of those after the start sends it again by itself. */
export const interiorSetReadExternalApi = endpoint<{ id: string | number; messageType: number }, unknown>(
  '/manage/pushMessage/interiorSetReadExternal',
  { code: 'ReadExternalInterior', once: true },
)
export const interiorSetAllReadApi = endpoint<ToApp & { dictKey: string }, unknown>(
  '/manage/pushMessage/interiorSetAllRead',
  { code: 'ReadAllInterior' },
)
export const delInteriorApi = endpoint<{ idList: string[] }, unknown>('/manage/pushMessage/delInterior', {
  code: 'DeleteInterior',
  once: true,
})

/** True while pushes are switched off. */
export const getPushButtonSignApi = endpoint<void, boolean>('/sys/sysAuthUserModel/getPushButtonSign', {
  demo: async (body, moment) => (await import('@/demo/account')).getPushButtonSign(body, moment),
})
/** Each call flips the switch: sent again after a time-out it would flip back. */
export const pushButtonSwitchoverApi = reshapedEndpoint<void, unknown>(
  '/sys/sysAuthUserModel/pushButtonSwitchover',
  emptyBody,
  {
    code: 'PushSwitchover',
    once: true,
    demo: async (body, moment) => (await import('@/demo/account')).pushButtonSwitchover(body, moment),
  },
)
