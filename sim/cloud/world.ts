import { randomUUID } from 'node:crypto'
import type { IncomingMessage } from 'node:http'
import { PermissionLevel, UserRole } from '@/core/enums'
import type { AlarmNotifyConfig } from '@/core/records/alarm'
import type { DeviceRecord } from '@/core/records/device'
import type { PlantRecord } from '@/core/records/plant'
import type { GeneralSettings, UserInfoRecord } from '@/core/records/user'
import { isPasswordValid } from '@/core/validate/text'
import { demoUserId, recordId, stationIDs } from '@/demo/world'
import type { Fault } from './faults'
import { Changes } from './changes'
import { firstAlarms, type StandingAlarm } from './standing-alarms'
import { createWork, type Work } from './work'

export interface User extends UserInfoRecord {
  password: string
  /** The manager of this account may sign in as it. */
  managerId: string | null
  pushOff: boolean
  /** Registered in this world: has no plant but those created in it. */
  isNewcomer?: boolean
  settings: GeneralSettings
}

export const defaultSettings: GeneralSettings = {
  coalSave: 0.4,
  reduction: 0.997,
  treePlanting: 0.054,
  newMonetaryUnit: '7',
  newMonetaryUnitName: 'CNY',
  monetaryUnitUpdatedStatus: false,
  calculationCompleted: true,
}

/** Everything that a request can change. */
export interface World {
  users: User[]
  /** Token to user id. */
  tokens: Map<string, string>
  wrongPasswords: Map<string, number>
  /** Accounts that were sent a code, and those that gave it back. */
  codes: Map<string, 'sent' | 'checked'>
  /** Where the piece of a slider picture belongs; a passed one holds its point. */
  captchas: Map<string, { x: number; passed?: string }>
  plants: Changes<PlantRecord>
  devices: Changes<DeviceRecord>
  /** The users who may look at a plant without managing it. */
  guests: { id: string; plantId: string; userId: string }[]
  /** A work order made from one writes its `orderId` (China) or `initiateWorkOrder` (International). */
  alarms: StandingAlarm[]
  /** The people who are told of alarms, by the id of the user who wants it. */
  alarmNotices: Map<string, AlarmNotifyConfig>
  files: Map<string, { type: string; bytes: Uint8Array }>
  faults: Fault[]
  work: Work
  /** Where a test has stopped the clock. */
  time?: string
  nextPicture: number
  nextId: number
}

export const newId = (world: World): string => recordId(99, world.nextId++)

type NewUser = Partial<User> & Pick<User, 'id' | 'userName' | 'password' | 'roleKey'>

export function createUser(fields: NewUser): User {
  return {
    nickname: fields.userName,
    employeeNo: null,
    phone: null,
    email: null,
    imgUrl: '/sim/storage/service/user/userImg/userImg.png',
    country: null,
    province: null,
    city: null,
    district: null,
    address: null,
    qqNo: null,
    wxNo: null,
    openId: null,
    miniOpenId: null,
    appleOpenId: null,
    userStatus: 1,
    alarmNotifyFlag: 0,
    organizationId: fields.id,
    orgName: fields.nickname ?? fields.userName,
    tenantId: '000001',
    remark: null,
    roleId: recordId(3, Object.values(UserRole).indexOf(fields.roleKey as UserRole) + 1),
    roleName: '',
    i18nKey: null,
    createdTime: '2025-03-14 09:26:53',
    parentOrganizationId: null,
    parentOrganizationName: null,
    guestUserId: null,
    managerId: null,
    pushOff: false,
    settings: { ...defaultSettings },
    ...fields,
  }
}

const installers = ['Sun & Sons', 'Alpen Solar', 'Nordlicht', 'Costa del Sol', 'Tetto Verde'].flatMap(
  (firm) => ['Roofs', 'Farms', 'Storage', 'Service', 'Export', 'Hire'].map((branch) => `${firm} ${branch}`),
)

function firstUsers(): User[] {
  const password = 'Solar2026'
  const [manager, distributor] = [recordId(5, 1), recordId(5, 2)]
  const superior = { parentOrganizationId: distributor, parentOrganizationName: 'Helios Installations' }
  return [
    createUser({
      id: manager,
      userName: 'manager',
      password,
      roleKey: UserRole.TENANT,
      nickname: 'Mira Stone',
      phone: '13900000001',
      email: 'manager@solvane.test',
    }),
    createUser({
      id: distributor,
      userName: 'distributor',
      password,
      roleKey: UserRole.DISTRIBUTOR,
      nickname: 'Helios Installations',
      phone: '13900000002',
      email: 'distributor@solvane.test',
      managerId: manager,
    }),
    createUser({
      id: demoUserId,
      userName: 'owner',
      password,
      roleKey: UserRole.OWNER,
      nickname: 'Olivia Sommer',
      phone: '13900000003',
      email: 'owner@solvane.test',
      managerId: distributor,
      ...superior,
    }),
    createUser({
      id: recordId(5, 4),
      userName: 'beginner',
      password: '123456',
      roleKey: UserRole.OWNER,
      nickname: 'Ben Ginner',
      phone: '13900000004',
      email: 'beginner@solvane.test',
      managerId: distributor,
      ...superior,
    }),
    createUser({
      id: guest,
      userName: 'guest',
      password,
      roleKey: UserRole.OWNER,
      nickname: 'Gus Test',
      phone: '13900000005',
      email: 'guest@solvane.test',
      isNewcomer: true,
    }),
    ...installers.map((orgName, index) => {
      const number = String(index + 1).padStart(2, '0')
      return createUser({
        id: recordId(62, index + 1),
        // Accounts from before names had to hold a letter.
        userName: index === 3 ? '4711' : `installer${number}`,
        password,
        roleKey: UserRole.DISTRIBUTOR,
        nickname: orgName,
        phone: index === 5 ? null : `138000000${number}`,
        email: `installer${number}@solvane.test`,
        userStatus: index === 7 ? 0 : 1,
        managerId: manager,
        isNewcomer: true,
      })
    }),
  ]
}

const guest = recordId(5, 5)

export const createWorld = (): World => ({
  users: firstUsers(),
  tokens: new Map(),
  wrongPasswords: new Map(),
  codes: new Map(),
  captchas: new Map(),
  plants: new Changes(),
  devices: new Changes(),
  guests: [{ id: recordId(7, 1), plantId: stationIDs.STATIONID_ONE, userId: guest }],
  alarms: firstAlarms(),
  alarmNotices: new Map(),
  files: new Map(),
  faults: [],
  work: createWork(),
  nextPicture: 0,
  nextId: 1,
})

// Outlives a reload of this module, so that editing code signs nobody out.
const worlds = ((globalThis as { simWorlds?: Map<string, World> }).simWorlds ??= new Map<string, World>())
// A world from before an edit lacks what the edit added.
for (const world of worlds.values()) Object.assign(world, { ...createWorld(), ...world })

/** Tests that run side by side each bring a cookie "world" and meet only themselves. */
const nameOf = (request: IncomingMessage) =>
  /(?:^|;\s*)world=([^;]*)/.exec(request.headers.cookie ?? '')?.[1] ?? ''

export function worldOf(request: IncomingMessage): World {
  const name = nameOf(request)
  let world = worlds.get(name)
  if (!world) worlds.set(name, (world = createWorld()))
  return world
}

export const resetWorld = (request: IncomingMessage): void => void worlds.set(nameOf(request), createWorld())

export function signIn(world: World, user: User) {
  const token = randomUUID()
  world.tokens.set(token, user.id)
  world.wrongPasswords.delete(user.userName)
  return {
    token,
    id: user.id,
    userName: user.userName,
    nickname: user.nickname,
    tenantId: user.tenantId,
    roleId: user.roleId,
    roleKey: user.roleKey,
    phone: user.phone,
    email: user.email,
    lackInfoType: 0,
    organizationId: user.organizationId,
    devicePermissionLevel: PermissionLevel.DEFAULT,
    simplePasswordFlag: isPasswordValid(user.password) ? 0 : 1,
  }
}
