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
  const loaded = ref(false)

  async function firstOf(sysColumn: string): Promise<string | undefined> {
    const reply = await getColumnArticlesApi({ sysColumn })
    return isSuccess(reply) ? reply.result?.[0]?.id : undefined
  }
  const { submit: load } = useSubmit(async () => {
    try {
      const id = params.id ? String(params.id) : await firstOf(String(params.sysColumn))
      const reply = id ? await getArticleByIdApi({ id }) : undefined
      if (isSuccess(reply)) article.value = reply?.result ?? {}
    } finally {
      loaded.value = true
    }
  })
  onLoad(() => {
    if (params.id || params.sysColumn) void load()
  })

  return { article, loaded }
}
