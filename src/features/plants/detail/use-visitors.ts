import { guestPermissionDeleteApi, guestPermissionQueryApi } from '@/api/plant'
import { isSuccess } from '@/core/http/envelope'
import { t } from '@/core/locale/i18n'
import { usePagedList } from '@/core/requests/paged-list'
import { useChange } from '@/core/requests/change'
import { onShow, showToast } from '@/runtime'

/** Who may look at a plant without managing it. Read anew on each show: the page that lets somebody in lies above. */
export function useVisitors(plantId: string) {
  const list = usePagedList({
    fetch: (page) => guestPermissionQueryApi({ powerPlantId: plantId, ...page }),
    followPage: false,
  })
  onShow(() => void list.reload())

  const { submit: remove } = useChange(async (id: string) => {
    if (!isSuccess(await guestPermissionDeleteApi({ id }))) return
    showToast(t('solvane.app.common.layout.inverterDetailsTips2'))
    // The next page begins one earlier now.
    await list.reload()
  })
  return { list, remove }
}
