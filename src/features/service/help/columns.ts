/*
 * Reads the help contents, each kind under its own column code, and gives an empty list where a
 * reply has nothing to show.
 */
import { getSysContentManagementApi, sysContentListApi } from '@/api/help'
import { useLocaleStore } from '@/core/locale/locale-store'
import type { SysContentRecord } from '@/core/records/help'
import { resultOr } from '@/core/requests/reading'

const [QUESTIONS, MANUALS, VIDEOS] = ['4', '5', '6'] as const

/**
 * The store is read at each call, so a new language counts from the next request on.
 */
const of = (sysColumn: string) => ({ sysColumn, sysLang: useLocaleStore().lang })

/** Only the first page: nobody reads further. */
export const readQuestions = async (): Promise<SysContentRecord[]> =>
  resultOr(await sysContentListApi({ ...of(QUESTIONS), terminal: 1 }), null)?.records ?? []
export const readManuals = async () =>
  resultOr(await getSysContentManagementApi(of(MANUALS), 'OperationManual'), [])
export const readVideos = async () =>
  resultOr(await getSysContentManagementApi(of(VIDEOS), 'OperationVideo'), [])
