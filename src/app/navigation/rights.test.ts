/*
 * Asks `mayOpenByAddress` about pages while a fake cloud answers from one shared object, which
 * each row changes before the call. The user is signed in, but the store is new, so rights have to
 * come from that cloud.
 */
import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, expect, it } from 'vitest'
import { installEndpoints } from '@/core/http/endpoint'
import { routes, type RouteName } from '@/core/routes'
import { useUsersStore } from '@/core/session/users-store'
import { mayOpenByAddress } from './rights'

const cloud = { visitor: false, buttons: [] as string[], isHeard: true }
beforeEach(() => {
  setActivePinia(createPinia())
  useUsersStore().updateToken('ann')
  // Whatever its `sn`, a device lies in P1, the one plant where the user can be a guest. So
  // `plantId: 'own'` beside it doesn't help: own gives true, P1 false, and one false refuses.
  const answers = (path: string, body: { plantId?: string }) =>
    path.endsWith('getButtonByUserId')
      ? cloud.buttons
      : path.endsWith('checkSharePower')
        ? { visitor: cloud.visitor && body.plantId === 'P1' }
        : { sn: 'X', powerPlantId: 'P1' }
  installEndpoints(
    async (path, body) => {
      if (!cloud.isHeard) throw new Error('No line')
      return { code: 10000, success: true, message: '', result: answers(path, body as object), timestamp: 0 }
    },
    () => undefined,
  )
})

// InverterDetail opens even for a guest without rights, since it is in neither table of pages.
it.each<[RouteName, object, Partial<typeof cloud>, boolean]>([
  ['PowerSetting', { sn: 'X' }, {}, true],
  ['PowerSetting', { sn: 'X' }, { visitor: true }, false],
  ['PowerSetting', { sn: 'X', plantId: 'own' }, { visitor: true }, false],
  ['PowerSetting', { sn: 'X' }, { buttons: [] }, false],
  ['PowerSetting', { sn: 'X' }, { isHeard: false }, false],
  ['Charging', { sn: 'X' }, { visitor: true }, false],
  ['EditStation', { stationId: 'P1' }, { visitor: true }, false],
  ['UserManage', {}, {}, false],
  ['InverterDetail', { sn: 'X' }, { visitor: true, buttons: [] }, true],
])('%s of %o opens by its address where the cloud says %o: %s', async (name, params, said, opens) => {
  // The defaults come first, or a row would inherit what the last one said.
  Object.assign(
    cloud,
    { visitor: false, buttons: ['PowerSettingButton', 'EditPowerStationInfo'], isHeard: true },
    said,
  )
  expect(await mayOpenByAddress({ name, route: routes[name], params: { ...params } })).toBe(opens)
})
