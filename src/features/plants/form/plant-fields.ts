import dayjs from 'dayjs'
import { pick } from 'es-toolkit'
import type { PlantForm, PlantRecord } from '@/core/records/plant'
import { decimalText, endedDecimal } from '@/core/validate'

export type Site = 'china' | 'intl'

const common = {
  name: '',
  userKwp: '',
  address: '',
  country: '',
  province: '',
  city: '',
  district: '',
  latitude: '' as number | string,
  longitude: '' as number | string,
  /** These three by the numbers of their dictionaries; 0 is none. */
  powerPlantType: 0,
  networkType: 0,
  paymentType: 1,
  backflowPreventionFlag: 0,
  subassemblyNumber: '',
  orientationAngle: '',
  dipAngle: '',
  /** "YYYY-MM-DD HH:mm:ss", as all times here. */
  networkTime: '',
  remark: '',
  plantImg: '',
}
const own = {
  china: { installTime: '', electricityNumber: '' },
  intl: { contactName: '', contactPhone: '', contactEmail: '' },
}
export type PlantValues = typeof common & typeof own.china & typeof own.intl
type PlantField = keyof PlantValues

const decimals: readonly string[] = ['userKwp', 'subassemblyNumber', 'orientationAngle', 'dipAngle']
const numbers: readonly string[] = ['powerPlantType', 'networkType', 'paymentType', 'backflowPreventionFlag']

/** What the form shows of a plant; of a new one without a record. */
export function valuesOf(plant?: Partial<PlantRecord>): PlantValues {
  const empty = { ...common, ...own.china, ...own.intl }
  if (!plant) return { ...empty, networkTime: dayjs().format('YYYY-MM-DD HH:mm:ss') }
  return Object.fromEntries(
    Object.entries(empty).map(([name, nothing]) => {
      const value = plant[name as keyof PlantRecord] as string | number | null | undefined
      if (numbers.includes(name)) return [name, Number(value ?? nothing)]
      return [name, typeof value === 'number' ? decimalText(value) : (value ?? '')]
    }),
  ) as PlantValues
}

/** The site's fields as they are sent. What nobody touched goes back as it came. */
export function formOf(values: PlantValues, site: Site, plant?: PlantRecord): PlantForm {
  const sent = { ...common, ...own[site] }
  const before = valuesOf(plant)
  const typed = (field: PlantField) =>
    decimals.includes(field) ? endedDecimal(String(values[field])) : values[field]
  const fields = Object.keys(sent).map((name) => {
    const field = name as keyof typeof sent
    const isSame = plant && values[field] === before[field]
    return [name, isSame ? plant[field as keyof PlantRecord] : typed(field)]
  })
  return { ...Object.fromEntries(fields), ...(plant && pick(plant, ['id'])) } as PlantForm
}

const create = (name: string) => `solvane.app.index.createstation.${name}`
const business = (name: string) => `solvane.app.common.business.${name}`
const layout = (name: string) => `solvane.app.common.layout.${name}`
const component = (name: string) => `solvane.app.deviceDetail.componentConfigure.${name}`

export const placeFields = ['country', 'province', 'city', 'district'] as const
export const hasPlace = (values: PlantValues): boolean => placeFields.some((field) => values[field])

const LEAST_NAME = 2
/** Nothing typed is none; a lone minus is no angle. */
const isAngle = (typed: string, most: number) => Number(typed) >= 0 && Number(typed) <= most

/** Why a value can't stand, as a translation key. */
const checks = {
  name({ name }) {
    if (!name.trim()) return create('createstationTips3')
    return name.trim().length < LEAST_NAME ? create('createstationLengthTips') : undefined
  },
  place: (values) => (hasPlace(values) ? undefined : create('createstationTips5')),
  userKwp: ({ userKwp }) => (userKwp ? undefined : create('createstationTips4')),
  address: ({ address }) => (address.trim() ? undefined : create('createstationTips6')),
  powerPlantType: ({ powerPlantType }) => (powerPlantType ? undefined : create('powerPlantTypeSelectTip')),
  networkType: ({ networkType }) => (networkType ? undefined : create('networkTypeSelectTip')),
  orientationAngle: (values) =>
    isAngle(values.orientationAngle, 360) ? undefined : component('moduleOrientationAngleNot360'),
  dipAngle: (values) => (isAngle(values.dipAngle, 90) ? undefined : component('moduleDipAngleNot90')),
} satisfies Record<string, (values: PlantValues) => string | undefined>

const order: Record<Site, (keyof typeof checks)[]> = {
  china: [
    ...(['name', 'place', 'userKwp', 'address', 'powerPlantType', 'networkType'] as const),
    ...(['orientationAngle', 'dipAngle'] as const),
  ],
  intl: ['place', 'name', 'userKwp', 'powerPlantType', 'networkType'],
}

export const faultOf = (field: string, values: PlantValues): string | undefined =>
  (checks as Record<string, (values: PlantValues) => string | undefined>)[field]?.(values)

const angles: readonly string[] = ['orientationAngle', 'dipAngle']
/** Other programs may count an angle otherwise: nobody is held up by one that he hasn't typed. */
export const isStoredAngle = (field: string, values: PlantValues, stored?: PlantValues): boolean =>
  angles.includes(field) && values[field as 'dipAngle'] === stored?.[field as 'dipAngle']

/** The first field that keeps the plant from being saved. */
export const faultyField = (values: PlantValues, site: Site, stored?: PlantValues): string | undefined =>
  order[site].find((field) => !isStoredAngle(field, values, stored) && checks[field](values))

/** The first reason why the plant can't be saved. */
export const plantFault = (values: PlantValues, site: Site, stored?: PlantValues): string | undefined =>
  faultOf(faultyField(values, site, stored) ?? '', values)

export interface FormRow {
  field: PlantField | 'place'
  label: string
  hint?: string
  required?: boolean
  unit?: string
  /** A text, unless it says otherwise. */
  control?: 'decimal' | 'angle' | 'code' | 'date' | 'place'
  /** Its entries are the choice. */
  dictionary?: string
  /** Tells what kind of name is safe to give. */
  explained?: boolean
}
interface FormSection {
  title: string
  rows: FormRow[]
  /** Where the plant's picture stands. */
  picture?: 'alone' | 'first'
}

const name: FormRow = {
  field: 'name',
  label: create('powerStationName'),
  hint: create('createstationLengthTips'),
  required: true,
  explained: true,
}
const capacity = (label: string): FormRow => ({
  field: 'userKwp',
  label: business(label),
  hint: create('createstationTips4'),
  required: true,
  control: 'decimal',
  unit: 'kWp',
})
const place: FormRow = { field: 'place', label: create('location'), required: true, control: 'place' }
const address: FormRow = {
  field: 'address',
  label: create('DetailedAddress'),
  hint: create('createstationTips6'),
}
const plantType: FormRow = {
  field: 'powerPlantType',
  label: business('powerStationType'),
  required: true,
  dictionary: 'powerPlantType',
}
const gridType: FormRow = {
  field: 'networkType',
  label: business('gridConnectionType'),
  required: true,
  dictionary: 'networkType',
}
const gridTime: FormRow = {
  field: 'networkTime',
  label: business('gridConnectionTime'),
  required: true,
  control: 'date',
}
const remark: FormRow = { field: 'remark', label: layout('remarks'), hint: create('remarkTips') }
const angle = (field: 'orientationAngle' | 'dipAngle', label: string, hint: string): FormRow => ({
  field,
  label: business(label),
  hint: create(hint),
  control: 'angle',
  unit: '°',
})
const contact = (field: 'contactName' | 'contactEmail' | 'contactPhone', hint: string): FormRow => ({
  field,
  label: create(field),
  hint: create(hint),
})

/** The form from top to bottom. */
export function sectionsOf(site: Site, isNew: boolean): FormSection[] {
  if (site === 'china') {
    return [
      {
        title: create('powerInformation'),
        rows: [name, capacity('installedCapacity'), place, { ...address, required: true }],
      },
      {
        title: create('MoreInformation'),
        rows: [
          plantType,
          gridType,
          {
            field: 'paymentType',
            label: business('contributionMode'),
            required: true,
            dictionary: 'paymentType',
          },
          gridTime,
          { field: 'installTime', label: business('installTime'), control: 'date' },
          {
            field: 'electricityNumber',
            label: layout('powerGenerationAccountNumber'),
            hint: create('powerAccountPlaceholder'),
            control: 'code',
          },
          {
            field: 'subassemblyNumber',
            label: create('numberComponents'),
            hint: create('enterComponentsNumber'),
            control: 'decimal',
          },
          angle('orientationAngle', 'azimuth', 'azimuthRange'),
          angle('dipAngle', 'dipAngle', 'dipAngleRange'),
          remark,
        ],
      },
      { title: create('PowerStationImg'), rows: [], picture: 'alone' },
    ]
  }
  const size = capacity('pvCapacity')
  return [
    {
      title: create('basicInfo'),
      picture: 'first',
      rows: isNew
        ? [name, size, place, address]
        : [
            ...[name, place, address],
            contact('contactName', 'enterContactNamePlaceholder'),
            contact('contactEmail', 'enterContactEmailPlaceholder'),
            contact('contactPhone', 'enterContactPhonePlaceholder'),
          ],
    },
    {
      title: create('installInfo'),
      rows: isNew ? [plantType, gridType, gridTime, remark] : [plantType, gridType, size, gridTime, remark],
    },
  ]
}
