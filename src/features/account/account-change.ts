import { toValue, type MaybeRefOrGetter } from 'vue'
import { t } from '@/core/locale/i18n'
import { usePage } from '@/core/navigation/page'
import { useOutcomeToast } from '@/core/navigation/tell-outcome'
import { showToast } from '@/runtime'

const TOAST_READ = 1500

/** Says that it worked, and goes back. Who has left already hears what it is `about`. */
export function useGoodbye(about: MaybeRefOrGetter<string>) {
  const page = usePage()
  const tell = useOutcomeToast()
  return (text: string): void =>
    tell(t(text), toValue(about), () => {
      showToast(t(text))
      setTimeout(() => page.whenOnTop(() => void page.back()), TOAST_READ)
    })
}
