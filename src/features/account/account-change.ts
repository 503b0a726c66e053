import { t } from '@/core/locale/i18n'
import { usePage } from '@/core/navigation/page'
import { showToast } from '@/runtime'

const TOAST_READ = 1500

/** Says that it worked, and goes back. */
export function useGoodbye() {
  const page = usePage()
  return (text: string): void => {
    showToast(t(text))
    setTimeout(() => page.whenOnTop(() => void page.back()), TOAST_READ)
  }
}
