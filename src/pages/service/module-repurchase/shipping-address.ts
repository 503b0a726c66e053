import { shallowRef } from 'vue'
import type { ShippingAddress } from '@/core/records/module-order'
import { inTurn } from '@/core/requests/in-turn'
import { thisUser } from '@/core/session/users-store'

type Saving = Promise<ShippingAddress | undefined>

const line = inTurn('shipping address')
let newest: Saving | undefined

/** The user's address, which one page saves and another orders to, also while it is still being saved for a page that was left. */
export const shippingAddress = {
  read: line.read,
  /** As it was saved last. */
  saved: shallowRef<ShippingAddress>(),
  /** The save on its way. */
  saving: () => newest,
  /** `work` gives the address as it is saved now; nothing when it isn't, and then the user knows why. */
  async save(work: () => Saving): Saving {
    const isSameUser = thisUser()
    // Who has signed in meanwhile must not order to it.
    const own = (newest = line.change(work).then((saved) => (isSameUser() ? saved : undefined)))
    try {
      const saved = await own
      if (saved) shippingAddress.saved.value = saved
      return saved
    } finally {
      if (newest === own) newest = undefined
    }
  },
}
