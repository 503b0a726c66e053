/*
 * Runs the owner and partner part of the plant form against mocked lookups: two owners can be
 * found by name or phone, and no distributor can be found at all. Most cases set the form's text,
 * wait for problem() and then compare body(), since body() itself doesn't wait for a lookup. They
 * cover late answers, failed requests, stored accounts that must survive editing, and the
 * different rules for a distributor.
 */
import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, expect, it, vi } from 'vitest'
import { effectScope } from 'vue'
import { UserRole } from '@/core/enums'
import type { PlantRecord } from '@/core/records/plant'
import { useUsersStore } from '@/core/session/users-store'
import { usePlantAccounts } from './plant-accounts'

const tip = (name: string) => `solvane.app.index.createstation.${name}`

const owners = [
  { id: '1', userName: 'first', phone: '13900000001', email: null },
  { id: '2', userName: 'second', phone: '13900000002', email: null },
]
/**
 * A promise stored under a search text delays or fails the owner lookup of just that text; other
 * texts are answered without such a wait.
 */
const wait = vi.hoisted(() => ({ for: {} as Record<string, Promise<void>> }))
vi.mock('@/api/plant', () => ({
  getOwnerIdByNameApi: async ({ nameOrEmailOrPhone: text }: { nameOrEmailOrPhone: string }) => {
    await wait.for[text]
    const found = owners.filter(({ userName, phone }) => [userName, phone].includes(text))
    return { code: 10000, result: found }
  },
  getDistributorIdByNameApi: async () => ({ code: 10000, result: [] }),
}))

const plant = {
  id: '7',
  ownerId: '9',
  ownerName: 'stored',
  ownerUserPhone: '13900000009',
  ownerUserEmail: null,
  organizationId: '5',
  organizationName: 'Helios',
} as PlantRecord
const stored = { ownerId: '9', ownerName: 'stored', ownerUserPhone: '13900000009', ownerUserEmail: null }

/**
 * The user has to be set first, because the role and organization are read when the composable is
 * set up. The effect scope stands in for a component.
 */
function open(record?: PlantRecord, roleKey: string = UserRole.TENANT) {
  useUsersStore().setUserInfo({ userName: 'me', roleKey, organizationId: '3' })
  return effectScope().run(() => usePlantAccounts(record))!
}
beforeEach(() => {
  setActivePinia(createPinia())
  wait.for = {}
})

it('gives the plant to whom the newest text means, however late the answer to an older one comes', async () => {
  const { owner, problem, body } = open(plant)
  let answer = () => {}
  // A lookup of 'first' hangs until answer() is called, which happens after 'second' has been
  // accepted.
  wait.for.first = new Promise((resolve) => (answer = resolve))
  owner.form.search = 'first'
  const early = problem()
  owner.form.search = 'second'
  // The owner found before has nothing to do with this text.
  expect(owner.found.value).toBeUndefined()
  expect(await problem()).toBe('')
  answer()
  await early
  // The late answer for 'first' must not replace owner '2', who belongs to the text now in the
  // field.
  expect(body()).toMatchObject({ ownerId: '2', ownerName: 'second' })

  owner.form.search = 'nobody'
  expect(await problem()).toBe(tip('notExistUser_app'))
})

it('holds the form while nobody could be asked', async () => {
  const { owner, problem } = open()
  owner.setMode('existing')
  // A failed request is not the same as finding nobody, so the form is held with the network
  // message instead of notExistUser_app.
  wait.for.first = Promise.reject(new Error('offline'))
  owner.form.search = 'first'
  expect(await problem()).toBe('solvane.app.common.layout.networkError')
})

it('keeps the stored owner until another one is named', async () => {
  const { owner, body } = open(plant)
  expect(body()).toMatchObject({ ...stored, organizationId: '5' })
  owner.setMode('existing')
  // The form of a stored plant opens in this mode already, so this call changes nothing.
  expect(body()).toMatchObject(stored)
  owner.setMode('new')
  expect(body()).toMatchObject(stored)
  // One typed name is enough to give up the stored owner; the empty ownerId goes with an account
  // still to be made.
  owner.form.name = 'Newcomer'
  expect(body()).toMatchObject({ ownerId: '', ownerName: 'Newcomer' })
  // Switching the mode drops 'Newcomer' and puts the stored name back into the search.
  owner.setMode('existing')
  expect(body()).toMatchObject(stored)
})

it('takes back another partner, whom the cloud finds by other words than his name', async () => {
  const { partner, problem, body } = open(plant)
  partner.field.text = 'nobody'
  expect(await problem()).toBe(tip('notFind'))
  // The mocked cloud finds no distributor, so 'Helios' passes only because it equals the name in
  // the plant's record.
  partner.field.text = 'Helios'
  expect(await problem()).toBe('')
  expect(body()).toMatchObject({ organizationId: '5' })
})

it('sends a plant without owner or partner back as it came, whatever was typed and taken back', async () => {
  const nobody = { ownerId: null, ownerName: null, ownerUserPhone: null, ownerUserEmail: null }
  const { partner, owner, problem, body } = open({
    ...{ id: '7', ...nobody, organizationId: null, organizationName: null },
  } as unknown as PlantRecord)
  // The nulls must come back as null and not as empty text.
  expect(body()).toEqual({ ...nobody, organizationId: null })
  partner.field.text = owner.form.search = 'nobody'
  expect(await problem()).not.toBe('')
  partner.field.text = owner.form.search = ''
  expect(await problem()).toBe('')
  expect(body()).toEqual({ ...nobody, organizationId: null })
})

// Each row is name, contact and expected fault: a name of digits, a name taken by owner '1', too
// short a phone number, the phone of owner '2', and a pair that passes.
it.each([
  ['12345', '', 'numberTips_app'],
  ['first', '', 'userNameExistTip'],
  ['Newcomer', '139', 'loginTipPhone'],
  ['Newcomer', '13900000002', 'phoneExistTips_app'],
  ['Newcomer', '13900000003', ''],
])('a new owner "%s" with "%s": %s', async (name, contact, fault) => {
  const { owner, problem } = open()
  Object.assign(owner.form, { name, contact })
  expect(await problem()).toBe(fault && tip(fault))
})

it('asks a distributor for the partner, who is himself at first', async () => {
  const { partner, problem, body } = open(undefined, UserRole.DISTRIBUTOR)
  expect(await problem()).toBe('')
  expect(body()).toMatchObject({ organizationId: '3', organizationUserName: 'me' })
  // An empty partner is a fault for a distributor, while the tenant in the cases above may leave
  // it empty.
  partner.field.text = ''
  expect(await problem()).toBe(tip('notFind'))
  // A partner picked from the tree brings his id along, so he is accepted although the lookup
  // would find nobody.
  partner.choose({ distributorId: '8', distributorName: 'Below' })
  expect(await problem()).toBe('')
  expect(body()).toMatchObject({ organizationId: '8', organizationUserName: 'Below' })
})
