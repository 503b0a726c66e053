/*
 * Simulates the cloud's plants: listing, filtering, creating, editing and deleting them, binding
 * devices, sharing with guests and answering for their figures. Recorded demo plants, plants added
 * in this world and, for distributors, generated customers are merged into one list, and allPlants
 * cuts it down to what the user may see. Most checks and lookups rest on that visible list, so a
 * change there reaches searches, access checks and binding alike. Generated plants borrow the
 * records and figures of the recorded plant they were made from, found through recordedId; new
 * plants get emptied figures.
 */
import { orderBy, pick, range, sumBy } from 'es-toolkit'
import { DeviceName, SHARE_TYPE_ACCESSIBLE, UserRole } from '@/core/enums'
import { ResponseCode, type PagedResult } from '@/core/http/envelope'
import type { DeviceRecord } from '@/core/records/device'
import type {
  CorrectionRecord,
  PlantForm,
  PlantListItem,
  PlantListQuery,
  PlantRecord,
} from '@/core/records/plant'
import { paged } from '@/demo/answers'
import { formatCurrentTime } from '@/demo/clock'
import { deviceOf } from '@/demo/device-records'
import { chineseOrEnglish } from '@/demo/labels'
import { recordId, stationIDs } from '@/demo/world'
import { wired } from '@sim/devices/wired'
import { placeNear } from '@sim/maps/cities'
import { addDevice, hasReported } from '../bound-devices'
import { open, Refusal, type Call, type Routes } from '../call'
import { memory } from '../memory'
import { createUser, newId, type User } from '../world'
import { labelOf } from '../label-of'
import { twinOf } from '../standing-devices'
import { mayManage, roleName } from './users'
import { regionCodes } from './regions'

const PLANTS = '/device/plantPowerPlantModel'
const ONLINE = 100
const ALARM = 400
const OFFLINE = 600
/**
 * Being 0, this state is falsy, so filters on it have to test with given and not by truth.
 */
const UNBOUND = 0

/**
 * With a body of type never, helpers that take this cannot rely on a body field; routes cast their
 * typed calls to it.
 */
type AnyCall = Call<never>
interface OfPlant {
  plantId: string
}

/** A new plant is online as soon as a device reports. */
function withStatus({ world, now }: AnyCall, plant: PlantRecord): PlantRecord {
  const devices = world.devices
    .apply(world.devices.added)
    .filter(({ powerPlantId }) => powerPlantId === plant.id)
  const reports = devices.some((device) => hasReported(device, now))
  // One reporting device is enough for ONLINE. Devices that are all silent give OFFLINE, and a
  // plant without devices is UNBOUND.
  return { ...plant, status: reports ? ONLINE : devices.length ? OFFLINE : UNBOUND }
}

/**
 * Brings a full record into the shape of the recorded list, so that both can be filtered and
 * sorted together. The type becomes a number because matches compares numbers, and the energy
 * figures start at zero.
 */
const listItem = (plant: PlantRecord): PlantListItem => ({
  id: plant.id,
  plantId: null,
  name: plant.name,
  plantImg: plant.plantImg,
  powerPlantType: Number(plant.powerPlantType),
  powerPlantTypeName: plant.powerPlantTypeName,
  organizationName: plant.organizationName,
  ownerName: plant.ownerName,
  userKwp: plant.userKwp,
  status: plant.status,
  statusName: '',
  alarmCount: null,
  nowKw: 0,
  todayKwh: 0,
  monthKwh: 0,
  yearKwh: 0,
  sumKwh: 0,
  deviceStatusOnline: 0,
  deviceStatusMalfunction: 0,
  deviceStatusAlarm: 0,
  deviceStatusOffline: 0,
  visitor: null,
  fillTime: 0,
  timezone: plant.timezone,
  address: plant.address,
})

/**
 * Size of a distributor's list with the recorded plants included, since numbering starts after
 * them: with 5 recorded plants, 995 are generated.
 */
const CUSTOMERS = 1000
const CUSTOMERS_FAMILY = 7
const families = [
  'Adler',
  'Baumann',
  'Costa',
  'Dietrich',
  'Evans',
  'Fischer',
  'García',
  'Huber',
  'Ito',
  'Janssen',
]
const roofs = ['House', 'Farm', 'Bakery', 'School', 'Garage', 'Winery', 'Workshop']

/** A distributor's customers have the recorded plants' kinds and places, in other sizes and states. */
function customerPlants(recorded: readonly PlantListItem[]): PlantListItem[] {
  return range(recorded.length, CUSTOMERS).map((index) => {
    // The sources are taken in turn. recordedId works back to them by the remainder over
    // stationIDs, so the recorded list must agree with stationIDs in length and order, or a
    // customer's details would come from another plant than its list entry.
    const plant = recorded[index % recorded.length]!
    // Spreads the sizes from 0.2 to 2.18 without chance, so a plant keeps its size between calls.
    // Index 10 gives 370 % 100 = 70, then 70 / 50 + 0.2 = 1.6 times the source.
    const size = 0.2 + ((index * 37) % 100) / 50
    const scaled = (value: number) => Math.round(value * size * 100) / 100
    // The first test that fits wins: 187 is divisible by both 17 and 11 and is in alarm, 319 by
    // both 11 and 29 and is offline.
    const status = index % 17 === 0 ? ALARM : index % 11 === 0 ? OFFLINE : index % 29 === 0 ? UNBOUND : ONLINE
    // Plants that are offline or unbound produce nothing, whatever their source does.
    const isWorking = status === ONLINE || status === ALARM
    return {
      ...plant,
      id: recordId(CUSTOMERS_FAMILY, index),
      name: `${families[index % families.length]} ${roofs[index % roofs.length]} ${index}`,
      status,
      userKwp: scaled(plant.userKwp),
      nowKw: isWorking ? scaled(plant.nowKw) : 0,
      todayKwh: isWorking ? scaled(plant.todayKwh) : 0,
    }
  })
}

/** The recorded plant that a customer's was made from; any other is its own. */
export const recordedId = (plantId: string): string =>
  plantId?.startsWith(recordId(CUSTOMERS_FAMILY, 0).slice(0, 12))
    ? Object.values(stationIDs)[Number(plantId.slice(12)) % Object.keys(stationIDs).length]!
    : plantId

/**
 * An invitation ties one user to one plant; this marks visitors in the list and blocks guests from
 * editing or deleting.
 */
const isGuest = ({ world, user }: AnyCall, id: string) =>
  world.guests.some(({ plantId, userId }) => plantId === id && userId === user.id)

/** All that the user may see: his own plants, and those that he is a guest of. */
export async function allPlants(call: AnyCall): Promise<PlantListItem[]> {
  // Whether the user is a visitor has to be known before the list is narrowed, because a visitor
  // sees a plant that is not his own.
  const found = (await plantsOfAll(call)).map((plant) => ({ ...plant, visitor: isGuest(call, plant.id) }))
  const { world, user } = call
  // An owner id without a matching user hands undefined to mayManage.
  const isManaged = (ownerId: string) =>
    mayManage(
      world,
      user,
      world.users.find(({ id }) => id === ownerId),
    )
  const added = world.plants.apply(world.plants.added)
  /** The recorded plants are those of all recorded users. */
  const isOwn = (id: string) => {
    const plant = added.find((one) => one.id === id)
    // An added plant is judged by its owner. Recorded and generated plants have no entry in added,
    // so they show for everyone but newcomers.
    return plant ? isManaged(plant.ownerId) : !user.isNewcomer
  }
  const seen = found.filter(({ id, visitor }) => visitor || isOwn(id))
  // The same flag goes on every plant, and it is true only if the user sees nothing but plants
  // shared with him.
  const isOnlyVisitor = seen.every(({ visitor }) => visitor)
  return seen.map((plant) => ({ ...plant, isOnlyVisitor }))
}

/** Recorded plants with an alarm of today that nobody has handled. */
function plantsInAlarm(call: AnyCall): Set<string> {
  const pending = call.world.alarms.filter(({ daysAgo, ignoreStatus }) => !daysAgo && !ignoreStatus)
  // Alarms that carry a plantId are passed over here. A serial number without a device record ends
  // as an empty array, which flatMap drops.
  const devices = pending.flatMap(({ sn, plantId }) => (!plantId && deviceOf(twinOf(call, sn))) || [])
  return new Set(call.world.devices.apply(devices).map(({ powerPlantId }) => powerPlantId))
}

async function plantsOfAll(call: AnyCall): Promise<PlantListItem[]> {
  const { plants } = call.world
  const added = plants.added.map((plant) => listItem(withStatus(call, plant)))
  // One page of 1000 is asked for to get the recorded plants at once; no answer counts as no
  // plants.
  const recorded =
    (
      await call.demo<PagedResult<PlantListItem>>(`${PLANTS}/getAppPlantMatrix`, {
        pageNo: 1,
        pageSize: 1000,
      })
    )?.records ?? []
  const inAlarm = plantsInAlarm(call)
  // The alarm replaces the recorded state in a copy. Customers are made from the unchanged list,
  // so today's alarm does not spread to the plants generated from this one.
  const own = recorded.map((plant) => (inAlarm.has(plant.id) ? { ...plant, status: ALARM } : plant))
  const customers = call.user.roleKey === UserRole.DISTRIBUTOR ? customerPlants(recorded) : []
  // Without sorting, the user meets his added plants first, then the recorded ones, then the
  // customers.
  return plants.apply([...added, ...own, ...customers])
}

/**
 * Zero and false count as given, which lets a filter ask for state 0 or for a lower bound of 0.
 */
const given = (value: unknown) => value !== undefined && value !== null && value !== ''

/**
 * The four region levels must stay in front, because found takes them with slice(0, 4).
 */
const placed = [
  'countryCode',
  'provinceCode',
  'cityCode',
  'districtCode',
  'networkType',
  'paymentType',
] as const
type Placed = Pick<PlantRecord, (typeof placed)[number]>

/** What only a plant's own record tells, by the ids of the recorded and the new plants. */
async function recordsOf(call: AnyCall): Promise<Map<string, Placed>> {
  // The list entries lack region, network and payment, so each recorded plant's full record is
  // fetched. Those without an answer are dropped further down, and found then leaves their plants
  // out.
  const records = await Promise.all(
    Object.values(stationIDs).map((plantId) => call.demo<PlantRecord>(`${PLANTS}/getPlantById`, { plantId })),
  )
  const { plants } = call.world
  const known = plants.apply([...plants.added, ...records.filter((record) => record !== undefined)])
  return new Map(known.map((record) => [record.id, record]))
}

/**
 * Filters in two stages: first by what the list entries tell, then, if the query needs it, by the
 * full records.
 */
async function found(call: AnyCall, query: Partial<PlantListQuery>): Promise<PlantListItem[]> {
  const plants = (await allPlants(call)).filter((plant) => matches(plant, query))
  const { share, networkTypeList, paymentTypeList } = query
  const regions = placed.slice(0, 4).filter((level) => given(query[level as keyof PlantListQuery]))
  // The accessible share type keeps the plants the user visits; any other given value keeps those
  // he does not.
  const own = given(share)
    ? plants.filter(({ visitor }) => visitor === (Number(share) === SHARE_TYPE_ACCESSIBLE))
    : plants
  // Leaves before the full records are fetched when no filter needs them.
  if (!regions.length && !networkTypeList?.length && !paymentTypeList?.length) return sorted(own, query)
  const records = await recordsOf(call)
  // An empty or missing list accepts every value. Both sides are made numbers, since either may
  // come as text.
  const isOneOf = (list: PlantListQuery['networkTypeList'], value: number) =>
    !list?.length || list.map(Number).includes(Number(value))
  return sorted(
    own.filter(({ id }) => {
      // A generated customer has no record of its own and is judged by its source's region,
      // network and payment.
      const record = records.get(recordedId(id))
      return (
        record !== undefined &&
        regions.every((level) => record[level] === query[level as keyof PlantListQuery]) &&
        isOneOf(networkTypeList, record.networkType) &&
        isOneOf(paymentTypeList, record.paymentType)
      )
    }),
    query,
  )
}

/** `sort` counts these from 1; `order` 1 is upwards. */
const sortFields = ['nowKw', 'todayKwh', 'userKwp'] as const

function sorted(plants: PlantListItem[], { sort, order }: Partial<PlantListQuery>): PlantListItem[] {
  // A missing or unknown sort number finds no field and leaves the order as it is. Sort 2 with
  // order 1 puts the smallest todayKwh first.
  const field = sortFields[Number(sort) - 1]
  return field ? orderBy(plants, [field], [Number(order) === 1 ? 'asc' : 'desc']) : plants
}

/**
 * Tests what a list entry tells by itself. A filter that is not given lets everything pass, names
 * match on any part regardless of case, and both size limits are inclusive.
 */
function matches(plant: PlantListItem, query: Partial<PlantListQuery>): boolean {
  const { plantName, plantStatus, kwpMin, kwpMax, plantTypeList } = query
  return (
    (!given(plantName) || plant.name.toLowerCase().includes(String(plantName).toLowerCase())) &&
    (!given(plantStatus) || plant.status === Number(plantStatus)) &&
    (!given(kwpMin) || plant.userKwp >= Number(kwpMin)) &&
    (!given(kwpMax) || plant.userKwp <= Number(kwpMax)) &&
    (!plantTypeList?.length || plantTypeList.map(Number).includes(plant.powerPlantType))
  )
}

async function statusCounts(call: AnyCall, query: Partial<PlantListQuery> = {}) {
  // The chosen state is taken out of the query so that the other states keep their numbers: with
  // the offline filter on, the online count still shows how many there are.
  const plants = await found(call, { ...query, plantStatus: undefined })
  const count = (status: number) => plants.filter((plant) => plant.status === status).length
  return {
    all: plants.length,
    online: count(ONLINE),
    offline: count(OFFLINE),
    alarm: count(ALARM),
    unbound: count(UNBOUND),
  }
}

/**
 * Names are looked up anew for each call, so they follow the current codes and replace whatever
 * names the record carries.
 */
const withNames = async (call: AnyCall, plant: PlantRecord): Promise<PlantRecord> => ({
  ...plant,
  powerPlantTypeName: await labelOf(call, 'powerPlantType', plant.powerPlantType),
  networkTypeName: await labelOf(call, 'networkType', plant.networkType),
  paymentTypeName: await labelOf(call, 'paymentType', plant.paymentType),
  monetaryUnitName: await labelOf(call, 'monetaryUnit', plant.monetaryUnit),
})

/**
 * Joins the full record of the source with the list entry of the plant asked for. Id, name, state
 * and size come from the list, because a customer differs from its source in these and today's
 * alarm is set there. Without either part there is no plant.
 */
async function recordedPlant(call: Call<OfPlant>): Promise<PlantRecord | undefined> {
  const { plantId } = call.body
  const plant = await call.demo<PlantRecord>(undefined, { plantId: recordedId(plantId) })
  const listed = (await allPlants(call as AnyCall)).find(({ id }) => id === plantId)
  return plant && listed && { ...plant, ...pick(listed, ['id', 'name', 'status', 'userKwp']) }
}

async function plantById(call: Call<OfPlant>): Promise<PlantRecord | undefined> {
  // Comes before any lookup, so a plant the user may not see is refused and not answered as
  // missing.
  await refuseStranger(call as AnyCall, call.body.plantId)
  const { plants } = call.world
  const own = plants.added.find(({ id }) => id === call.body.plantId)
  const plant = own ? withStatus(call as AnyCall, own) : await recordedPlant(call)
  // A plant that does not come back from apply is answered as undefined.
  const [current] = plants.apply(plant ? [plant] : [])
  if (!current) return undefined
  const prices = current.priceSetBO?.priceTimeDivisionBOList ?? []
  // One weather device is enough to name its serial number; a customer asks for that of its
  // source. If none is found, weatherDeviceFlagBO is left out altogether.
  const weather = await call.demo<PagedResult<DeviceRecord>>('/device/devDeviceModel/devicePageByPlantId', {
    plantId: recordedId(current.id),
    parentCode: DeviceName.METEOROGRAPH,
    pageNo: 1,
    pageSize: 1,
  })
  const sn = weather?.records[0]?.sn
  return {
    ...(await withNames(call as AnyCall, current)),
    priceSetFlag: !prices.some(({ priceTimeDivisionList }) =>
      priceTimeDivisionList.some(({ price }) => Number(price) > 0),
    ),
    ...(sn && { weatherDeviceFlagBO: { sn } }),
  }
}

/** A former guest of a plant sees no more of it. */
async function refuseStranger(call: AnyCall, id: string): Promise<void> {
  // Visibility in the user's list is the whole test, so owners, managers and guests need no rules
  // of their own here.
  if ((await allPlants(call)).some((plant) => plant.id === id)) return
  throw new Refusal('无权限', 'You may not look at this plant', ResponseCode.PERMISSION_DENIED)
}

/** Guests look at plants, no more. */
function refuseGuest(call: Call<never>, id: string): void {
  if (isGuest(call, id)) throw new Refusal('无权限', 'You may only look at this plant')
}

/**
 * The newest comes first, which getCorrectionRecordPageApi relies on when it names the states.
 */
const corrections = memory((): (CorrectionRecord & { plantId: string })[] => [])

/**
 * Notes a revenue correction when the form asks for one. The statusName stays empty because it
 * depends on which corrections follow and is filled in on reading.
 */
function correct({ world, user, now }: AnyCall, plant: PlantForm): void {
  const { isRevenueCorrection, correctionStartTime = '', correctionEndTime = '' } = plant.priceSetBO ?? {}
  if (!isRevenueCorrection) return
  corrections(world).unshift({
    id: newId(world),
    plantId: plant.id ?? '',
    plantName: plant.name ?? '',
    correctionStartTime,
    correctionEndTime,
    operatorName: user.userName,
    createdTime: formatCurrentTime(now),
    statusName: '',
  })
}

/** An owner who is named by more than an id is a new one, unless his number or address is known. */
function ownerOf({ world, user, body, now }: Call<PlantForm>): User | undefined {
  const { ownerId, ownerName, ownerUserPhone: phone, ownerUserEmail: email } = body
  const contact = phone || email
  // With an id, or without a name or contact, nobody is created: the user with that id is
  // returned, or undefined if there is none.
  if (ownerId || !ownerName || !contact) return world.users.find(({ id }) => id === ownerId)
  // The phone number goes before the email address when both are given, and only that one is
  // compared.
  const known = world.users.find((one) => [one.phone, one.email].includes(contact))
  if (known) return known
  // The creator becomes the manager, and as a newcomer the owner sees none of the recorded plants,
  // only those that are his own or shared with him.
  const owner = createUser({
    ...{ id: newId(world), userName: ownerName, password: 'Solar2026', roleKey: UserRole.OWNER },
    ...{ phone: phone || null, email: email || null, imgUrl: null, createdTime: formatCurrentTime(now) },
    ...{
      managerId: user.id,
      parentOrganizationId: user.organizationId,
      parentOrganizationName: user.orgName,
    },
    ...{ isNewcomer: true, settings: {} },
  })
  world.users.push(owner)
  return owner
}

const ownerFields = ({ id, userName, phone, email }: User) => ({
  ...{ ownerId: id, ownerName: userName, ownerUserPhone: phone, ownerUserEmail: email },
})

/**
 * Turns a form into record fields for both creating and editing. The prices are split off because
 * they are stored in another shape, and the given id goes over the one in the form.
 */
function formFields({ priceSetBO, ...form }: PlantForm, id: string): Partial<PlantRecord> {
  const fields: Partial<PlantRecord> = { ...form, id }
  // Converted only if filled in; a missing size would otherwise become NaN and overwrite the
  // default of a new plant.
  if (given(form.userKwp)) fields.userKwp = Number(form.userKwp)
  if (priceSetBO) {
    // The defaults stand in for missing fields only. A null or empty unit passes through
    // unconverted, as Number would turn it into 0.
    const { networkType = 1, monetaryUnit: unit = 7, priceTimeDivisionBOList = [] } = priceSetBO
    const monetaryUnit = unit && Number(unit)
    // The unit is kept twice, on the plant and in its prices, and both have to agree.
    fields.monetaryUnit = monetaryUnit
    fields.priceSetBO = { plantId: id, networkType, monetaryUnit, priceTimeDivisionBOList }
  }
  return fields
}

function newPlant(call: Call<PlantForm>): PlantRecord {
  const { world, user, body } = call
  const id = newId(world)
  // An owner names no account: the plant is his own.
  const owner = ownerOf(call) ?? user
  // The order of the spreads matters: defaults come first, the form and its region codes overwrite
  // them, and id, owner and state come last so that the form cannot set them.
  return {
    name: '',
    userKwp: 0,
    realKwp: 0,
    statusName: '',
    organizationId: user.organizationId,
    organizationName: user.orgName ?? '',
    areaCode: '',
    country: '',
    province: '',
    city: '',
    district: '',
    countryCode: '',
    provinceCode: '',
    cityCode: '',
    districtCode: '',
    address: '',
    phone: owner.phone ?? '',
    email: owner.email,
    serviceProviderName: null,
    serviceProviderEmail: null,
    serviceProviderPhone: null,
    plantImg: '',
    subassemblyNumber: null,
    powerPlantType: '1',
    powerPlantTypeName: '--',
    networkType: 1,
    networkTypeName: '--',
    networkTime: '',
    paymentType: 1,
    paymentTypeName: '--',
    monetaryUnit: 7,
    monetaryUnitName: '--',
    orientationAngle: null,
    dipAngle: null,
    installTime: null,
    timezone: '+08:00',
    longitude: '',
    latitude: '',
    contactName: null,
    contactPhone: null,
    backflowPreventionFlag: 0,
    tenantId: user.tenantId,
    remark: '',
    priceSetBO: null,
    ...formFields(body, id),
    ...regionCodes(body),
    id,
    ...ownerFields(owner),
    status: UNBOUND,
  }
}

/**
 * Tells a device's type from the start of its serial number. The first fitting entry counts, and
 * bind uses 202 when none fits: WIFI0001 gives 707, ABC00001 gives 202.
 */
const types: [start: string, type: string][] = [
  ['3052', '220'],
  ['308', '705'],
  ['309', '707'],
  ['730', '730'],
  // The devices of the simulated site.
  ['WIFI', '707'],
  ['HYB', '220'],
  ['PCS', '209'],
  ['LOG', '706'],
]

async function isTaken(call: AnyCall, sn: string): Promise<boolean> {
  const { devices } = call.world
  if (devices.apply(devices.added).some((device) => device.sn === sn)) return true
  const device = await call.demo<{ id: string }>('/device/devDeviceModel/getDeviceDetails', { sn })
  // A recorded device counts as taken only if it survives apply, so one that apply drops can be
  // bound again.
  return device !== undefined && devices.apply([device]).length > 0
}

export async function refuseDevice(call: AnyCall, sn: string): Promise<void> {
  // At least six letters, digits, underscores, colons or hyphens. A missing number is tested as an
  // empty text and refused, before any device is looked up.
  if (!/^[\w:-]{6,}$/.test(sn ?? '')) throw new Refusal('序列号无效', 'This is no serial number')
  if (await isTaken(call, sn)) throw new Refusal('设备已绑定', 'This device is bound already')
}

type Typed = Partial<Record<'deviceName' | 'dataSourceCode', string>>

async function bind(call: AnyCall, sn: string, plantId: string, { deviceName, dataSourceCode }: Typed = {}) {
  await refuseDevice(call, sn)
  // The plant must be in the user's visible list, so an unknown id and a hidden plant get the same
  // refusal.
  const plant = (await allPlants(call)).find(({ id }) => id === plantId)
  if (!plant) throw new Refusal('电站不存在', 'There is no such plant')
  const productTypeCode = types.find(([start]) => sn.startsWith(start))?.[1] ?? '202'
  // The module and the devices wired to it share these fields, so they all land in the same plant.
  const place = {
    ...{ powerPlantId: plant.id, powerPlantName: plant.name },
    ...{ ownerName: plant.ownerName, organizationName: plant.organizationName },
  }
  addDevice(call, {
    ...{ sn, productTypeCode, ...place, name: deviceName || sn },
    ...(dataSourceCode && { dataSourceCode }),
  })
  // A module tells of what is wired to it.
  for (const device of wired[sn] ?? []) {
    // A wired device that is bound already is skipped, not refused, so the module itself still
    // gets bound. The loop waits for each one, which lets the next check see what was just added.
    if (await isTaken(call, device.sn)) continue
    addDevice(call, {
      sn: device.sn,
      productTypeCode: device.type,
      productModelCode: device.version,
      ...place,
    })
  }
  return { productTypeCode, pictureUrl: '' }
}

/** Nothing has been measured yet: the same record, without its figures. */
function emptied(value: unknown, nothing: null | 0, key = ''): unknown {
  // Keys ending in Unit or Type keep their value, since a number there is not a measurement. With
  // 0 as nothing, { sumKwh: 12, kwhUnit: 1, alarmCount: '3' } becomes { sumKwh: 0, kwhUnit: 1,
  // alarmCount: '0' }.
  if (/(Unit|Type)$/.test(key)) return value
  if (typeof value === 'number') return nothing
  if (typeof value === 'string' && key.endsWith('Count')) return '0'
  // Elements are emptied without a key, so numbers in a list turn to nothing while texts such as
  // time labels stay, and the list keeps its length.
  if (Array.isArray(value)) return value.map((one) => emptied(one, nothing))
  if (typeof value !== 'object' || value === null) return value
  return Object.fromEntries(Object.entries(value).map(([name, one]) => [name, emptied(one, nothing, name)]))
}

/**
 * Makes a handler that passes recorded and generated plants on to their recorded figures and
 * answers for added ones with emptied figures. Charts are given null, so their points hold no
 * value; sums are given 0.
 */
const emptyWhenNew =
  (nothing: null | 0) =>
  async ({ world, body, demo }: Call<OfPlant>) => {
    if (!world.plants.added.some(({ id }) => id === body.plantId)) {
      return demo(undefined, { ...body, plantId: recordedId(body.plantId) })
    }
    // A new plant has no recorded answer, so that of a recorded station lends its shape.
    return emptied(await demo(undefined, { ...body, plantId: stationIDs.STATIONID_TWO }), nothing)
  }

const USER_FIGURES = [
  'getStatisticsDataByUserId',
  'getPowerCapacityByUserId',
  'getChartDataByUserId',
  'getUserTrendCurve',
]
/** The sums of a newcomer's plants, which have seen no sun yet. */
async function ofUser(call: AnyCall) {
  const { user, path, demo } = call
  if (!user.isNewcomer) return demo()
  // Plants that are only shared with the newcomer do not count towards his sums.
  const own = (await allPlants(call)).filter(({ visitor }) => !visitor)
  if (!own.length) return null
  const sums = emptied(await demo(), /Chart|Curve/.test(path) ? null : 0) as object
  // The installed size is known before anything is measured, so it is added up from the plants
  // instead of staying 0.
  return 'kwpSum' in sums ? { ...sums, kwpSum: sumBy(own, ({ userKwp }) => userKwp) } : sums
}

const match = ({ id, userName, phone, email }: User) => ({ id, userName, phone, email })
/**
 * Names have to match in full, and an empty text matches nobody, even a user with an empty field.
 */
const isNamed = (user: User, text: string) =>
  Boolean(text) && [user.userName, user.phone, user.email, user.orgName].includes(text)

interface TypedContact {
  nameOrEmailOrPhone: string
}

export const routes: Routes = {
  ...Object.fromEntries(USER_FIGURES.map((name) => [`/monitor/user/${name}`, ofUser])),
  [`${PLANTS}/getAppPlantMatrix`]: async (call: Call<PlantListQuery>) => {
    return paged(await found(call as AnyCall, call.body), call.body)
  },
  [`${PLANTS}/getPlantStatus`]: async (call: Call<PlantListQuery>) => {
    const { all, online, offline, alarm, unbound } = await statusCounts(call as AnyCall, call.body)
    return {
      sumNumber: all,
      onlineNumber: online,
      offlineNumber: offline,
      alarmNumber: alarm,
      unboundNumber: unbound,
    }
  },
  '/monitor/statistics/powerPlant': async (call: AnyCall) => {
    // Called without a query, so it counts all plants the user may see.
    const { all, online, offline, alarm, unbound } = await statusCounts(call)
    return { allSum: all, onlineSum: online, offlineSum: offline, alarmSum: alarm, unboundSum: unbound }
  },
  [`${PLANTS}/getPlantById`]: plantById,

  [`${PLANTS}/creationPowerPlant`]: async (call: Call<PlantForm>) => {
    if (!call.body.name) throw new Refusal('请输入电站名称', 'The plant needs a name')
    // A refused plant must not stand in the list.
    for (const sn of call.body.snList ?? []) await refuseDevice(call as AnyCall, sn)
    // The plant has to be added before its devices are bound, because bind looks it up in the
    // visible list.
    const plant = newPlant(call)
    call.world.plants.add(plant)
    for (const sn of call.body.snList ?? []) await bind(call as AnyCall, sn, plant.id)
    return { plantId: plant.id }
  },
  [`${PLANTS}/updatePowerPlant`]: (call: Call<PlantForm>) => {
    const { world, body } = call
    if (!body.id) throw new Refusal('电站不存在', 'There is no such plant')
    // Refused before ownerOf runs, since that may create a user.
    refuseGuest(call as AnyCall, body.id)
    const owner = ownerOf(call)
    // A form that leads to no user leaves the stored owner as he is.
    world.plants.edit(body.id, { ...formFields(body, body.id), ...(owner && ownerFields(owner)) })
    correct(call as AnyCall, body)
    return null
  },
  getCorrectionRecordPageApi: ({
    world,
    lang,
    body,
  }: Call<{ plantIdList: string[]; pageNo: number; pageSize: number }>) => {
    const own = corrections(world).filter(({ plantId }) => body.plantIdList.includes(plantId))
    // The newest one is still at work.
    const states = chineseOrEnglish(lang) === 'zh_CN' ? ['进行中', '已完成'] : ['Running', 'Done']
    // The state follows from the position among the plants asked for: of three corrections the
    // first is running and the other two are done.
    return paged(
      own.map((record, index) => ({ ...record, statusName: states[index ? 1 : 0]! })),
      body,
    )
  },
  [`${PLANTS}/deletePowerPlant`]: (call: Call<{ idList: string[] }>) => {
    for (const id of call.body.idList) {
      refuseGuest(call as AnyCall, id)
      call.world.plants.remove(id)
    }
    return null
  },

  '/monitor/plant/getPlantDataById': async (call: Call<OfPlant>) => {
    const own = call.world.plants.apply(call.world.plants.added).find(({ id }) => id === call.body.plantId)
    // A new plant's figures are all emptied, so its size is put back from its own record
    // afterwards. Other plants keep the nowKwp they were answered with.
    return { ...(await emptyWhenNew(0)(call))!, ...(own && { nowKwp: own.userKwp }) }
  },
  '/monitor/plant/getEnergyFlowChart': emptyWhenNew(0),
  '/monitor/plant/getChartDataByPowerPlantId': emptyWhenNew(null),
  '/monitor/plant/getPlantTrendCurve': emptyWhenNew(null),
  '/monitor/plant/getPlantPowerPercentage': emptyWhenNew(0),

  [`${PLANTS}/plantBindingDev`]: (call: Call<Typed & { deviceSn: string; plantId: string }>) =>
    bind(call as AnyCall, call.body.deviceSn, call.body.plantId, call.body),
  // Every number gets its own row, with 200 if it is free and 500 with the reason if not. Refusals
  // are turned into rows one by one, as a single rejection would otherwise fail the whole answer.
  [`${PLANTS}/devBingSnCheck`]: (call: Call<{ snList: string[] }>) =>
    Promise.all(
      call.body.snList.map((sn) =>
        refuseDevice(call as AnyCall, sn).then(
          () => ({ sn, resCode: 200, errorMsg: '' }),
          ({ chinese, english }: Refusal) => ({
            ...{ sn, resCode: 500 },
            errorMsg: chineseOrEnglish(call.lang) === 'zh_CN' ? chinese : english,
          }),
        ),
      ),
    ),

  [`${PLANTS}/getOwnerIdByName`]: ({ world, body }: Call<TypedContact>) =>
    world.users
      .filter((user) => user.roleKey === UserRole.OWNER && isNamed(user, body.nameOrEmailOrPhone))
      .map(match),
  // The id answered here is that of the organization, whereas the search for owners answers the
  // user's own.
  [`${PLANTS}/getDistributorIdByName`]: ({ world, body }: Call<TypedContact>) =>
    world.users
      .filter((user) => user.roleKey === UserRole.DISTRIBUTOR && isNamed(user, body.nameOrEmailOrPhone))
      .map(({ organizationId, orgName, phone, email }) => ({ id: organizationId, orgName, phone, email })),
  '/sys/sysOrganizationModel/getDistributorTreeList': ({
    world,
    user,
    body,
  }: Call<{ distributorId?: string }>) => {
    // Walks down from a distributor to those he manages, until one manages no other. The managerId
    // links must not form a ring, or the walk would not end.
    const node = (one: User): object => ({
      distributorId: one.organizationId,
      distributorName: one.orgName,
      childOrganizationList: world.users
        .filter((child) => child.managerId === one.id && child.roleKey === UserRole.DISTRIBUTOR)
        .map(node),
    })
    // An unknown or missing distributorId starts the tree at the asking user.
    const root = world.users.find(({ organizationId }) => organizationId === body.distributorId) ?? user
    return [node(root)]
  },

  '/sys/sysAuthUserModel/queryUserByNameAndPhoneAndEmail': ({
    world,
    body,
  }: Call<{ email: string; phone: string; userName: string }>) => {
    // Only the first filled field is compared, in the order name, phone, email.
    const user = world.users.find((one) => isNamed(one, body.userName || body.phone || body.email))
    return user ? match(user) : null
  },
  '/sys/sysAuthGuestPermissionModel/authorize': async (
    call: Call<{ powerPlantId: string; guestId: string }>,
  ) => {
    const { world, body } = call
    const { powerPlantId: plantId, guestId: userId } = body
    const user = world.users.find(({ id }) => id === userId)
    // As a guest, whoever manages the plant could do so no more.
    if (user && (await allPlants({ ...call, user } as AnyCall)).some(({ id }) => id === plantId)) {
      throw new Refusal('该用户已可查看此电站', 'This user may look at the plant already')
    }
    world.guests.push({ id: newId(world), plantId, userId })
    return null
  },
  '/sys/sysAuthGuestPermissionModel/delete': ({ world, body }: Call<{ id: string }>) => {
    // The id is that of the invitation, so the user's other invitations remain.
    world.guests = world.guests.filter(({ id }) => id !== body.id)
    return null
  },
  '/sys/sysAuthGuestPermissionModel/query': ({
    world,
    lang,
    body,
  }: Call<{ powerPlantId: string; pageNo: number; pageSize: number }>) =>
    paged(
      world.guests
        .filter(({ plantId }) => plantId === body.powerPlantId)
        .flatMap(({ id, userId }) =>
          world.users
            .filter((user) => user.id === userId)
            .map(({ imgUrl, userName, roleKey }) => ({
              id,
              imgUrl,
              userName,
              roleKey,
              roleName: roleName(roleKey, lang),
            })),
        ),
      body,
    ),
  [`${PLANTS}/checkSharePower`]: async (call: Call<OfPlant>) => {
    // Someone who cannot see the plant is refused here, so an answer of visitor false means a user
    // who sees it without an invitation.
    await refuseStranger(call as AnyCall, call.body.plantId)
    return { visitor: isGuest(call as AnyCall, call.body.plantId) }
  },

  '/device/geoLib/getByLatLng': open(({ body, lang }: Call<{ lat: number; lng: number; lang?: string }>) =>
    placeNear(Number(body.lat), Number(body.lng), body.lang ?? lang),
  ),
}
