/*
 * Lists the guests of one plant page by page, reloads them whenever the user returns, and removes
 * single guests. A removal goes through the sender together with a check against the whole list,
 * and the toast and the row follow only when the sender reports success.
 */
import { guestPermissionDeleteApi, guestPermissionQueryApi } from '@/api/plant'
import { t } from '@/core/locale/i18n'
import { onReturn } from '@/core/navigation/on-return'
import { useOutcomeToast } from '@/core/navigation/tell-outcome'
import type { PlantGuest } from '@/core/records/plant'
import { usePagedList } from '@/core/requests/paged-list'
import { onceSender } from '@/core/requests/send-once'
import { useChange } from '@/core/requests/change'
import { wholeList } from '@/core/requests/whole-list'

/** Whether one such user may look at a plant. */
export async function hasVisitor(powerPlantId: string, is: (guest: PlantGuest) => boolean): Promise<boolean> {
  return (await wholeList((page) => guestPermissionQueryApi({ powerPlantId, ...page }))).some(is)
}

/** The accounts that may look at a plant without managing it. */
export function useVisitors(plantId: string) {
  const list = usePagedList({
    fetch: (page) => guestPermissionQueryApi({ powerPlantId: plantId, ...page }),
    followPage: false,
  })
  void list.reload()
  onReturn(list.reload)

  const send = onceSender()
  const tell = useOutcomeToast()
  const { submit: remove } = useChange(async ({ id, userName }: PlantGuest) => {
    // Looks through the whole list, because a guest missing from the rows loaded here may still
    // stand on another page.
    const isOut = async () => !(await hasVisitor(plantId, (guest) => guest.id === id))
    if (!(await send(() => guestPermissionDeleteApi({ id }), isOut))) return
    tell(t('solvane.app.station.authorize.removed'), undefined, userName)
    // The index is looked up by id after the waiting, as the rows may have moved meanwhile.
    await list.removeRow(list.rows.value.findIndex((guest) => guest.id === id))
  })
  return { list, remove }
}
