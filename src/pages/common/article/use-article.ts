/*
 * Fetches one article and tracks how the request stands. An id among the page's parameters is used
 * directly; otherwise the column's list is asked first and its first entry taken. Loading starts
 * with the page, and `load` lets the page repeat it.
 */
import { ref } from 'vue'
import { getArticleByIdApi, getColumnArticlesApi } from '@/api/help'
import { isSuccess } from '@/core/http/envelope'
import { usePage } from '@/core/navigation/page'
import type { SysContentRecord } from '@/core/records/help'
import { useSubmit } from '@/core/requests/submit'
import { onLoad } from '@/runtime'

/** The article that the page was opened with, or the first one of a column. */
export function useArticle() {
  const { params } = usePage<'Article'>()
  const article = ref<Partial<SysContentRecord>>({})
  const state = ref<'waiting' | 'loaded' | 'failed'>('waiting')

  /** Nothing when the cloud didn't say. */
  async function find(): Promise<Partial<SysContentRecord> | undefined> {
    let id = params.id ? String(params.id) : undefined
    if (!id) {
      const column = await getColumnArticlesApi({ sysColumn: String(params.sysColumn) })
      if (!isSuccess(column)) return undefined
      id = column.result?.[0]?.id
    }
    // An empty column is still an answer: `{}` is truthy and ends as loaded, undefined as failed.
    if (!id) return {}
    const reply = await getArticleByIdApi({ id })
    return isSuccess(reply) ? (reply.result ?? {}) : undefined
  }
  const { submit: load } = useSubmit(async () => {
    state.value = 'waiting'
    let found: Partial<SysContentRecord> | undefined
    try {
      found = await find()
      article.value = found ?? {}
    } finally {
      // Also reached when a request throws; `found` is then still undefined, so the state never
      // sticks at waiting.
      state.value = found ? 'loaded' : 'failed'
    }
  })
  onLoad(() => {
    if (params.id || params.sysColumn) void load()
    else state.value = 'loaded'
  })

  return { article, state, load }
}
