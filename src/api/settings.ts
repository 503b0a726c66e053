import { endpoint } from '@/core/http/endpoint'
import type { LanguageEntry } from '@/core/locale/locale-store'
import type { TimezoneInfo } from '@/core/records/place'
import { letClientTell } from '@/core/requests/who-tells'

export const timezoneApi = endpoint<{ target: string; type: 'userId' | 'plantId' | 'sn' }, TimezoneInfo>(
  '/device/timezone/now/timezone',
  { demo: async () => (await import('@/demo/account')).timezone() },
)

const recordLog = endpoint<object, unknown>('/sys/operateLog/recordLog', { code: '' })
/** Notes that the user used a feature. Nothing waits for it. */
export const recordLogApi = (code?: string): void => void recordLog({}, code).catch(letClientTell)

export const getOssPathApi = endpoint<{ application: 'APP' }, { ossPath: string }>(
  '/manage/i18nLang/getOssPath',
)
export const getTenantLangListByIdApi = endpoint<{ tenantId: string }, LanguageEntry[]>(
  '/manage/tenantLinded/getTenantLangListById',
)
