/*
 * Carries a plant between its stored record, the values that a form edits and the body that is
 * sent, and tells what must be right before it can be saved. Values begin in valuesOf, are judged
 * by faultyField and plantFault, and leave through formOf, while sectionsOf describes the rows to
 * show them in. The same default objects name the fields for reading and for sending, so both stay
 * in step. Nothing is kept between calls: the site is asked for anew, and what was stored before
 * comes in as an argument.
 */
import dayjs from 'dayjs'
import { pick } from 'es-toolkit'
import { isInternationalSite } from '@/core/locale/locale-store'
import type { PlantForm, PlantRecord } from '@/core/records/plant'
import { decimalText, endedDecimal } from '@/core/validate'

/**
 * The keys count as much as the defaults: valuesOf reads the names it finds here and formOf sends
 * them, so a field added here is both read and sent.
 */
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
/**
 * Sent where the site isn't international; the next object takes its place where it is.
 */
const chinese = { installTime: '', electricityNumber: '' }
const international = { contactName: '', contactPhone: '', contactEmail: '' }
/**
 * Values hold the fields of both sites, wherever they are used; formOf drops those of the other
 * one.
 */
export type PlantValues = typeof common & typeof chinese & typeof international
type PlantField = keyof PlantValues

/**
 * Typed as plain strings so that includes takes any field name. The text of these passes through
 * endedDecimal before it is sent.
 */
const decimals: readonly string[] = ['userKwp', 'subassemblyNumber', 'orientationAngle', 'dipAngle']
/**
 * Kept as numbers in the form, so that the checks can take 0 for nothing chosen.
 */
const numbers: readonly string[] = ['powerPlantType', 'networkType', 'paymentType', 'backflowPreventionFlag']

/** What the form shows of a plant; of a new one without a record. */
export function valuesOf(plant?: Partial<PlantRecord>): PlantValues {
  const empty = { ...common, ...chinese, ...international }
  // A new plant starts with the present moment as its networkTime; a stored one without a time
  // shows an empty text instead.
  if (!plant) return { ...empty, networkTime: dayjs().format('YYYY-MM-DD HH:mm:ss') }
  // Goes by the names of the defaults, so whatever else the record holds stays out of the form.
  return Object.fromEntries(
    Object.entries(empty).map(([name, nothing]) => {
      const value = plant[name as keyof PlantRecord] as string | number | null | undefined
      // A number that comes as text is converted, '2' to 2, and null or undefined falls back to
      // the default, which is 1 for paymentType.
      if (numbers.includes(name)) return [name, Number(value ?? nothing)]
      // Numbers become text as decimalText writes them, and null becomes an empty text, so inputs
      // get no null.
      return [name, typeof value === 'number' ? decimalText(value) : (value ?? '')]
    }),
  ) as PlantValues
}

/** The site's fields as they are sent. What nobody touched goes back as it came. */
export function formOf(values: PlantValues, plant?: PlantRecord): PlantForm {
  const sent = { ...common, ...(isInternationalSite() ? international : chinese) }
  // Reading the same record again gives the same texts, so a difference from these values means
  // that somebody changed the field.
  const before = valuesOf(plant)
  const typed = (field: PlantField) =>
    decimals.includes(field) ? endedDecimal(String(values[field])) : values[field]
  const fields = Object.keys(sent).map((name) => {
    const field = name as keyof typeof sent
    // Compares what was shown, not what was stored: a stored number 5 is shown as text and would
    // never equal it. A field typed over and then put back counts as untouched too.
    const isSame = plant && values[field] === before[field]
    // An untouched field takes the record's own value, so a number stays a number and null stays
    // null.
    return [name, isSame ? plant[field as keyof PlantRecord] : typed(field)]
  })
  // Properties that the form doesn't show but that go along with a stored plant; a new one has
  // none of them to pick.
  const unseen = isInternationalSite()
    ? (['id', 'deviceDataSourceCode', 'snList'] as const)
    : (['id'] as const)
  return { ...Object.fromEntries(fields), ...(plant && pick(plant, unseen)) } as PlantForm
}

const create = (name: string) => `solvane.app.index.createstation.${name}`
const business = (name: string) => `solvane.app.common.business.${name}`

export const placeFields = ['country', 'province', 'city', 'district'] as const
/**
 * One of the four is enough, since not every place has all levels filled.
 */
export const hasPlace = (values: PlantValues): boolean => placeFields.some((field) => values[field])

/**
 * Counted after trimming: ' A ' has a length of 1 and is refused.
 */
const LEAST_NAME = 2
/** Nothing typed is none; a lone minus is no angle. */
const isAngle = (typed: string, most: number) => Number(typed) >= 0 && Number(typed) <= most

/** Why a value can't stand, as a translation key. */
const checks = {
  // Two reasons, in this order: a name of blanks alone is told as missing, not as too short.
  name({ name }) {
    if (!name.trim()) return 'solvane.app.index.createstation.createstationTips3'
    return name.trim().length < LEAST_NAME
      ? 'solvane.app.index.createstation.createstationLengthTips'
      : undefined
  },
  // No value is called place; this key stands for the four fields of placeFields.
  place: (values) => (hasPlace(values) ? undefined : 'solvane.app.index.createstation.createstationTips5'),
  // Asks for some text and no more: '0' is a non-empty string and passes.
  userKwp: ({ userKwp }) => (userKwp ? undefined : 'solvane.app.index.createstation.createstationTips4'),
  address: ({ address }) =>
    address.trim() ? undefined : 'solvane.app.index.createstation.createstationTips6',
  powerPlantType: ({ powerPlantType }) =>
    powerPlantType ? undefined : 'solvane.app.index.createstation.powerPlantTypeSelectTip',
  networkType: ({ networkType }) =>
    networkType ? undefined : 'solvane.app.index.createstation.networkTypeSelectTip',
  // Both ends count, 0 and 360. Number('') is 0, so an angle left empty passes, while Number('-')
  // is NaN and fails both comparisons.
  orientationAngle: (values) =>
    isAngle(values.orientationAngle, 360)
      ? undefined
      : 'solvane.app.deviceDetail.componentConfigure.moduleOrientationAngleNot360',
  dipAngle: (values) =>
    isAngle(values.dipAngle, 90)
      ? undefined
      : 'solvane.app.deviceDetail.componentConfigure.moduleDipAngleNot90',
} satisfies Record<string, (values: PlantValues) => string | undefined>

/** What the site checks, in its order. */
const checkedFields = (): (keyof typeof checks)[] =>
  isInternationalSite()
    ? ['place', 'name', 'userKwp', 'powerPlantType', 'networkType']
    : [
        ...(['name', 'place', 'userKwp', 'address', 'powerPlantType', 'networkType'] as const),
        ...(['orientationAngle', 'dipAngle'] as const),
      ]

/**
 * A field without a check gives undefined, and so does plantFault when no field is faulty. Stored
 * angles aren't excused here: that is up to faultyField.
 */
export const faultOf = (field: string, values: PlantValues): string | undefined =>
  (checks as Record<string, (values: PlantValues) => string | undefined>)[field]?.(values)

/**
 * An angle stored as '400' doesn't stop a save as long as it stays '400'; changed to '401' it is
 * checked and refused. Without stored values nothing is equal, so the angles of a new plant are
 * checked too.
 */
const angles: readonly string[] = ['orientationAngle', 'dipAngle']
/** Other programs may count an angle otherwise: nobody is held up by one that he hasn't typed. */
export const isStoredAngle = (field: string, values: PlantValues, stored?: PlantValues): boolean =>
  angles.includes(field) && values[field as 'dipAngle'] === stored?.[field as 'dipAngle']

/** The first field that keeps the plant from being saved. */
export const faultyField = (values: PlantValues, stored?: PlantValues): string | undefined =>
  checkedFields().find((field) => !isStoredAngle(field, values, stored) && checks[field](values))

/** The first reason why the plant can't be saved. */
export const plantFault = (values: PlantValues, stored?: PlantValues): string | undefined =>
  faultOf(faultyField(values, stored) ?? '', values)

/**
 * Describes a row without checking it: required isn't read by the checks, and what stops a save is
 * decided by checkedFields.
 */
export interface FormRow {
  /**
   * 'place' is one row for four values, under the same key as its check.
   */
  field: PlantField | 'place'
  label: string
  hint?: string
  required?: boolean
  unit?: string
  /** A text, unless it says otherwise. */
  control?: 'decimal' | 'angle' | 'code' | 'date' | 'place'
  /** The dictionary whose entries are the choice. */
  dictionary?: string
  /** Tells what kind of name is safe to give. */
  explained?: boolean
}
/**
 * The rows may be empty, as in the section that shows the picture alone.
 */
interface FormSection {
  title: string
  rows: FormRow[]
  /** Where the plant's picture stands. */
  picture?: 'alone' | 'first'
}

const name: FormRow = {
  field: 'name',
  label: 'solvane.app.index.createstation.powerStationName',
  hint: 'solvane.app.index.createstation.createstationLengthTips',
  required: true,
  explained: true,
}
/**
 * The same field has another label on each site, so the label's key comes from the caller.
 */
const capacity = (label: string): FormRow => ({
  field: 'userKwp',
  label: business(label),
  hint: 'solvane.app.index.createstation.createstationTips4',
  required: true,
  control: 'decimal',
  unit: 'kWp',
})
const place: FormRow = {
  field: 'place',
  label: 'solvane.app.index.createstation.location',
  required: true,
  control: 'place',
}
/**
 * Not required as it stands, because the international site doesn't check the address; the other
 * site's section spreads it into a copy that is.
 */
const address: FormRow = {
  field: 'address',
  label: 'solvane.app.index.createstation.DetailedAddress',
  hint: 'solvane.app.index.createstation.createstationTips6',
}
const plantType: FormRow = {
  field: 'powerPlantType',
  label: 'solvane.app.common.business.powerStationType',
  required: true,
  dictionary: 'powerPlantType',
}
const gridType: FormRow = {
  field: 'networkType',
  label: 'solvane.app.common.business.gridConnectionType',
  required: true,
  dictionary: 'networkType',
}
const gridTime: FormRow = {
  field: 'networkTime',
  label: 'solvane.app.common.business.gridConnectionTime',
  required: true,
  control: 'date',
}
const remark: FormRow = {
  field: 'remark',
  label: 'solvane.app.common.layout.remarks',
  hint: 'solvane.app.index.createstation.remarkTips',
}
/**
 * Label and hint are the last parts of keys, which business and create complete.
 */
const angle = (field: 'orientationAngle' | 'dipAngle', label: string, hint: string): FormRow => ({
  field,
  label: business(label),
  hint: create(hint),
  control: 'angle',
  unit: '°',
})
/**
 * The field's name is also the last part of its label's key, so renaming a field here changes the
 * label that is looked up.
 */
const contact = (field: 'contactName' | 'contactEmail' | 'contactPhone', hint: string): FormRow => ({
  field,
  label: create(field),
  hint: create(hint),
})

/** The form from top to bottom. */
export function sectionsOf(isNew: boolean): FormSection[] {
  // On this site isNew makes no difference: new and stored plants get the same rows.
  if (!isInternationalSite()) {
    return [
      {
        title: 'solvane.app.index.createstation.powerInformation',
        rows: [name, capacity('installedCapacity'), place, { ...address, required: true }],
      },
      {
        title: 'solvane.app.index.createstation.MoreInformation',
        rows: [
          plantType,
          gridType,
          {
            field: 'paymentType',
            label: 'solvane.app.common.business.contributionMode',
            required: true,
            dictionary: 'paymentType',
          },
          gridTime,
          { field: 'installTime', label: 'solvane.app.common.business.installTime', control: 'date' },
          {
            field: 'electricityNumber',
            label: 'solvane.app.common.layout.powerGenerationAccountNumber',
            hint: 'solvane.app.index.createstation.powerAccountPlaceholder',
            control: 'code',
          },
          {
            field: 'subassemblyNumber',
            label: 'solvane.app.index.createstation.numberComponents',
            hint: 'solvane.app.index.createstation.enterComponentsNumber',
            control: 'decimal',
          },
          angle('orientationAngle', 'azimuth', 'azimuthRange'),
          angle('dipAngle', 'dipAngle', 'dipAngleRange'),
          remark,
        ],
      },
      { title: 'solvane.app.index.createstation.PowerStationImg', rows: [], picture: 'alone' },
    ]
  }
  // Stands in one section at a time: with the basics for a new plant, with the installation for a
  // stored one.
  const size = capacity('pvCapacity')
  // The contacts are shown for stored plants alone, yet formOf sends them for a new one as well,
  // as empty texts.
  return [
    {
      title: 'solvane.app.index.createstation.basicInfo',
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
      title: 'solvane.app.index.createstation.installInfo',
      rows: isNew ? [plantType, gridType, gridTime, remark] : [plantType, gridType, size, gridTime, remark],
    },
  ]
}
