import { computed } from 'vue'
import { recordLogApi } from '@/api/settings'
import { changeLanguage, queryLanguageTypeList } from '@/app/language/language'
import { LanguageChoice } from '@/core/enums'
import { t } from '@/core/locale/i18n'
import { useLocaleStore } from '@/core/locale/locale-store'
import { useSubmit } from '@/core/requests/submit'
import { letClientTell } from '@/core/requests/who-tells'
import { showToast } from '@/runtime'

/** The tenant's languages. */
export function useLanguageList() {
  const locale = useLocaleStore()
  // The app may have started without a network.
  if (!locale.languageTypeList.length) void queryLanguageTypeList().catch(letClientTell)
  return computed(() => locale.languageTypeList)
}

/**
 * The languages that the user can choose from, the phone's own first. A choice holds at once on every page, and is logged under
 * the given operation.
 */
export function useLanguageChoice(operation: unknown) {
  const list = useLanguageList()
  const languages = computed(() => [
    { lang: LanguageChoice.FOLLOW_SYSTEM as string, langName: t('solvane.app.common.layout.followSystem') },
    ...list.value,
  ])

  /** False when the language's texts could not be loaded: the old one stays then. */
  const { submit: choose } = useSubmit(async (lang: string) => {
    recordLogApi(String(operation ?? ''))
    try {
      await changeLanguage(lang)
      return true
    } catch {
      showToast(t('solvane.app.common.layout.networkError'))
      return false
    }
  })

  return { languages, choose }
}
