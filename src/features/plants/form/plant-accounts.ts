/*
 * Works out which partner and which owner a plant is saved with, from the text typed into the
 * form. Each text feeds an account lookup with three outcomes: an account, null for nobody, or
 * undefined while there is no answer. The fault functions judge what is known at the moment,
 * problem() first waits for the lookups to settle, and body() builds the fields to send without
 * waiting. So problem() should have come back empty before body() is used. Where the user left a
 * stored account alone, its fields are taken from the plant's record unchanged.
 */
import { pick } from 'es-toolkit'
import { computed, reactive } from 'vue'
import { getDistributorIdByNameApi, getOwnerIdByNameApi } from '@/api/plant'
import { UserRole } from '@/core/enums'
import { isSuccess } from '@/core/http/envelope'
import { isInternationalSite } from '@/core/locale/locale-store'
import type { DistributorMatch, DistributorNode, PlantForm, PlantRecord } from '@/core/records/plant'
import { useUsersStore } from '@/core/session/users-store'
import { accountText, isDigitsOnly, isEmail, isPhoneNumber } from '@/core/validate'
import { useAccountLookup } from '@/features/account/account-lookup'

const UNANSWERED = 'solvane.app.common.layout.networkError'

const ownerFields = ['ownerName', 'ownerUserPhone', 'ownerUserEmail', 'ownerId'] as const

/** Nobody is null; without an answer there is no telling. */
const first = <T>(reply: { code: number; result?: T[] | null }): T | null | undefined =>
  isSuccess(reply) ? (reply.result?.[0] ?? null) : undefined

const findOwner = async (nameOrEmailOrPhone: string) =>
  first(await getOwnerIdByNameApi({ nameOrEmailOrPhone }))

interface Partner {
  id: string
  name: string
  /** The account, if one was looked up. */
  found?: DistributorMatch
}

/** The partner who serves the plant. A distributor serves it himself or picks one of his own partners. */
function usePartner(plant?: PlantRecord) {
  const { roleKey, userName, organizationId } = useUsersStore().userInformation
  const isDistributor = roleKey === UserRole.DISTRIBUTOR
  // The user name is preferred for display and the organization's name fills in when it is
  // missing. A new plant starts with the distributor himself, or with nobody for other roles.
  const stored = plant
    ? { id: plant.organizationId, name: plant.organizationUserName ?? plant.organizationName }
    : { id: isDistributor ? String(organizationId ?? '') : '', name: isDistributor ? (userName ?? '') : '' }

  const field = reactive({ text: stored.name ?? '' })
  const { account, settled, know } = useAccountLookup<Partner>(
    () => field.text,
    async (nameOrEmailOrPhone) => {
      const { id, name } = stored
      // Taken back: the cloud needn't find him by the name that his record shows.
      if (id && name && nameOrEmailOrPhone === accountText(name)) return { id, name }
      const found = first(await getDistributorIdByNameApi({ nameOrEmailOrPhone }))
      // Passes null and undefined on as they are, so that nobody and no answer stay apart.
      return found && { id: found.id, name: found.orgName, found }
    },
  )
  // Sets the text and tells the lookup whose it is, so that a picked partner needn't be findable
  // by his name.
  const choose = (id: string, name: string) => {
    field.text = name
    know(name, { id, name })
  }
  if (stored.id) choose(stored.id, stored.name ?? '')

  const fault = () => {
    // Only a distributor must name a partner. Text whose answer is still out is no fault here;
    // problem() deals with it after waiting.
    if (account.value || (!field.text.trim() && !isDistributor)) return ''
    return account.value === null || !field.text.trim() ? 'solvane.app.index.createstation.notFind' : ''
  }
  return {
    field,
    isDistributor,
    /** A distributor can't give away a plant that stands. */
    isFixed: isDistributor && plant !== undefined,
    found: computed(() => account.value?.found),
    fault: computed(fault),
    choose: (node: DistributorNode) => choose(node.distributorId, node.distributorName),
    async problem(): Promise<string> {
      await settled()
      // Text that still has no account after the wait, and isn't known to mean nobody, could not
      // be checked.
      return fault() || (field.text.trim() && !account.value ? UNANSWERED : '')
    },
    body(): Partial<PlantForm> {
      const { id = '', name = '' } = account.value ?? {}
      // A missing partner is null in the record but '' here. Treating both as equal sends the null
      // back unchanged, while '' against a stored '5' counts as a change.
      if (plant && id === (plant.organizationId ?? ''))
        return pick(plant, ['organizationId', 'organizationUserName'])
      return { organizationId: id, organizationUserName: name }
    },
  }
}

export type OwnerMode = 'new' | 'existing'

/** The plant's owner: an account that is there, or one that is made with the plant. */
function useOwner(plant?: PlantRecord) {
  const { userInformation } = useUsersStore()
  const isOwner = userInformation.roleKey === UserRole.OWNER
  const byEmail = isInternationalSite()

  const form = reactive({
    mode: (plant ? 'existing' : 'new') as OwnerMode,
    name: '',
    contact: '',
    search: '',
  })
  const before = plant?.ownerName ?? ''
  // Also true when a plant without an owner has an empty search, so that such a plant can be saved
  // as it is.
  const isKept = () => plant !== undefined && accountText(form.search) === accountText(before)
  // An untouched name is handed over as empty text, so the stored owner needn't be found again for
  // the form to pass.
  const searched = () => (isKept() ? '' : form.search)
  // For a new owner a match on name or contact is a fault, as it is taken; for an existing owner a
  // match is what is wanted.
  const named = useAccountLookup(() => form.name, findOwner)
  const reached = useAccountLookup(() => form.contact, findOwner)
  const existing = useAccountLookup(searched, findOwner)

  // Goes back to the stored name, which makes isKept true again for a plant that is being edited.
  const begin = () => void Object.assign(form, { name: '', contact: '', search: before })
  begin()

  const nameFault = () => {
    if (isDigitsOnly(form.name.trim())) return 'solvane.app.index.createstation.numberTips_app'
    return named.account.value ? 'solvane.app.index.createstation.userNameExistTip' : ''
  }
  const contactFault = () => {
    const contact = accountText(form.contact)
    // An empty contact passes; the form is checked only once something is typed, as an email
    // address or a phone number depending on the site.
    if (contact && !(byEmail ? isEmail(contact) : isPhoneNumber(contact))) {
      return byEmail
        ? 'solvane.app.index.createstation.loginTipEmail'
        : 'solvane.app.index.createstation.loginTipPhone'
    }
    if (!reached.account.value) return ''
    return byEmail
      ? 'solvane.app.index.createstation.eamilExistTips_app'
      : 'solvane.app.index.createstation.phoneExistTips_app'
  }
  const searchFault = () =>
    existing.account.value === null ? 'solvane.app.index.createstation.notExistUser_app' : ''
  const newFault = () => nameFault() || contactFault()

  async function problem(): Promise<string> {
    if (isOwner) return ''
    // Read once before the wait, so that the faults belong to the mode whose lookups were waited
    // for, even if the user switches meanwhile.
    const isNew = form.mode === 'new'
    await (isNew ? Promise.all([named.settled(), reached.settled()]) : existing.settled())
    const fault = isNew ? newFault() : searchFault()
    // Pairs each text with its answer after the wait. An undefined answer matters only beside a
    // text that isn't blank: ['first', undefined] holds the form, ['', undefined] doesn't.
    const open = isNew
      ? [[form.name, named.account.value] as const, [form.contact, reached.account.value] as const]
      : [[searched(), existing.account.value] as const]
    return fault || (open.some(([text, answer]) => text.trim() && answer === undefined) ? UNANSWERED : '')
  }

  function body(): Partial<PlantForm> {
    const stored = plant && pick(plant, ownerFields)
    if (isOwner) {
      const { userName = '', phone = '', email = '' } = userInformation
      // An owner who edits keeps the stored owner fields; one who creates a plant enters his own
      // account data, with an empty id.
      return stored ?? { ownerName: userName, ownerUserPhone: phone, ownerUserEmail: email, ownerId: '' }
    }
    const { mode, name, contact } = form
    if (mode === 'new') {
      // A plant doesn't lose its owner because nobody has typed a new one.
      if (stored && !name.trim() && !contact.trim()) return stored
      const reach = {
        ownerUserPhone: byEmail ? '' : accountText(contact),
        ownerUserEmail: byEmail ? contact.trim() : '',
      }
      return { ownerName: name.trim(), ...reach, ownerId: '' }
    }
    if (stored && isKept()) return stored
    // The defaults replace only undefined. An account may hold null for phone or email, which the
    // next line turns into ''.
    const { userName = '', phone = '', email = '', id = '' } = existing.account.value ?? {}
    return { ownerName: userName, ownerUserPhone: phone ?? '', ownerUserEmail: email ?? '', ownerId: id }
  }

  return {
    form,
    isOwner,
    userInformation,
    found: existing.account,
    nameFault: computed(nameFault),
    contactFault: computed(contactFault),
    searchFault: computed(searchFault),
    setMode(mode: OwnerMode): void {
      // Choosing the current mode again must not wipe what was typed.
      if (mode === form.mode) return
      form.mode = mode
      begin()
    },
    problem,
    body,
  }
}

export function usePlantAccounts(plant?: PlantRecord) {
  const partner = usePartner(plant)
  const owner = useOwner(plant)
  return {
    partner,
    owner,
    /** The first reason why the accounts can't be saved, as a translation key. Waits for lookups under way. */
    problem: async (): Promise<string> => (await partner.problem()) || owner.problem(),
    // The two parts share no field, so neither overwrites the other.
    body: (): PlantForm => ({ ...owner.body(), ...partner.body() }) as PlantForm,
  }
}
