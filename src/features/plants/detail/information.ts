/*
 * Turns a plant's record into sections of labelled rows for the detail pages. `plantInformation`
 * gives everything at once for the China site, while `basicInformation`, `priceInformation` and
 * `accountInformation` are the three segments of the International one. Both draw on the same
 * small helpers for location, installation and partner, so a change there shows on both sites.
 * Nothing is fetched or kept here: what a tap does comes from the caller and is only attached to
 * the row.
 */
import type { DetailRow, DetailSection } from '@/components/detail/detail-rows'
import { t } from '@/core/locale/i18n'
import type { PlantRecord } from '@/core/records/plant'
import { priceKinds, priceNames, type PriceKind } from '../form/prices'

/**
 * `label` is the key without its `solvane.app.` prefix. `more` is spread last, so it adds the tap
 * and mark and could also replace the label or value.
 */
const row = (label: string, value?: string | number | null, more: Partial<DetailRow> = {}): DetailRow => ({
  label: t(`solvane.app.${label}`),
  value,
  ...more,
})
/**
 * Cuts the text instead of parsing it, so no time zone can shift the day: "2026-03-01 23:30:00"
 * gives "2026-03-01". Null gives undefined.
 */
const day = (time: string | null) => time?.slice(0, 10)
/** None of these figures is ever 0: that stands for unknown. */
const measured = (value: number | null, unit: string) => (value ? `${value}${unit}` : '')
/**
 * Missing parts are dropped before joining, so a plant without a province shows no double space.
 */
const place = ({ country, province, city, district }: PlantRecord) =>
  [country, province, city, district].filter(Boolean).join(' ')
/**
 * Either name alone stands without the slash; with neither the text is empty.
 */
const partner = ({ organizationUserName, organizationName }: PlantRecord) =>
  [organizationUserName, organizationName].filter(Boolean).join('/')

/**
 * The address opens the map only when both coordinates are there; otherwise it is a plain row.
 */
const where = (plant: PlantRecord, openMap: () => void): DetailRow[] => [
  row('userDetails.fourdetails.timeZone', plant.timezone),
  row('userDetails.fourdetails.location', place(plant)),
  row(
    'userDetails.fourdetails.DetailedAddress',
    plant.address,
    plant.longitude && plant.latitude ? { tap: openMap, mark: 'map' } : {},
  ),
]
/**
 * The unit is passed with its leading space, as `measured` joins it directly: 12.5 gives "12.5
 * kWp".
 */
const kinds = (plant: PlantRecord): DetailRow[] => [
  row('common.business.powerStationType', plant.powerPlantTypeName),
  row('common.business.gridConnectionType', plant.networkTypeName),
  row('common.business.gridConnectionTime', day(plant.networkTime)),
  row('common.business.installedCapacity', measured(plant.userKwp, ' kWp')),
]

/** 138 0013 8000 */
const inGroups = (phone: string | null) => phone?.replace(/^(\d{3})(\d{4})(\d{4})$/, '$1 $2 $3')

/** All that the China site tells of a plant. */
export function plantInformation(
  plant: PlantRecord,
  taps: { openMap: () => void; explainReflux: () => void },
): DetailSection[] {
  // One row or none, as an array, so that spreading it below adds nothing for a plant without the
  // flag.
  const reflux = plant.backflowPreventionFlag
    ? [
        row('userDetails.reflux', t('solvane.app.index.deviceDetail.setting.open'), {
          tap: taps.explainReflux,
          mark: 'question-circle',
        }),
      ]
    : []
  return [
    {
      rows: [row('userDetails.fourdetails.powerStationName', plant.name), ...where(plant, taps.openMap)],
    },
    {
      title: t('solvane.app.index.createstation.ownerSInformation'),
      rows: [
        row('userDetails.fourdetails.ownerName', plant.ownerName),
        row('workOrder.details.phone', inGroups(plant.phone), { tap: 'call' }),
        row('userDetails.fourdetails.relatedPartners', partner(plant)),
      ],
    },
    {
      title: t('solvane.app.station.information.installationInfo'),
      rows: [
        ...kinds(plant),
        row('common.business.contributionMode', plant.paymentTypeName),
        row('common.business.installTime', day(plant.installTime)),
        row('index.createstation.numberComponents', measured(plant.subassemblyNumber, '')),
        row('common.business.azimuth', measured(plant.orientationAngle, '°')),
        row('common.business.dipAngle', measured(plant.dipAngle, '°')),
        row('common.layout.powerGenerationAccountNumber', plant.electricityNumber),
        ...reflux,
        row('common.layout.remarks', plant.remark),
      ],
    },
  ]
}

/** First segment of the International site. */
export const basicInformation = (plant: PlantRecord, openMap: () => void): DetailSection[] => [
  {
    rows: [
      row('userDetails.fourdetails.powerStationName', plant.name),
      ...where(plant, openMap),
      row('warningDetails.createWorkOrder.name', plant.contactName),
      row('workOrder.details.email', plant.contactEmail),
      row('workOrder.details.phone', plant.contactPhone, { tap: 'call' }),
    ],
  },
  {
    title: t('solvane.app.station.information.installationInfo'),
    rows: [...kinds(plant), row('common.layout.remarks', plant.remark)],
  },
]

/**
 * One period with a price above 0 in any date range is enough. `Number` is needed because a price
 * may come as text: "0.08" counts as set, 0 doesn't, and a plant without a price set has none.
 */
const hasPrice = ({ priceSetBO }: PlantRecord, kind: PriceKind) =>
  (priceSetBO?.priceTimeDivisionBOList ?? []).some(({ priceTimeDivisionList }) =>
    priceTimeDivisionList.some(({ powerPriceType, price }) => powerPriceType === kind && Number(price) > 0),
  )

/** Second segment. A price that isn't set yet leads to where it is, for whoever may. */
export function priceInformation(
  plant: PlantRecord,
  setPrice: ((kind: PriceKind) => void) | undefined,
): DetailSection[] {
  const price = (kind: PriceKind): DetailSection => {
    const isSet = hasPrice(plant, kind)
    const text = t(`solvane.app.station.information.${isSet ? 'configured' : 'notConfigured'}`)
    // Stays undefined for a price that is set and for a caller who passed no `setPrice`, so the
    // row can't be tapped.
    const tap = !isSet && setPrice ? () => setPrice(kind) : undefined
    // Built without `row`, since `priceNames` holds whole keys and `row` would put the prefix
    // before them again.
    return { rows: [{ label: t(priceNames[kind]), value: text, tap }] }
  }
  return [
    { rows: [row('userDetails.fourdetails.currencyText', plant.monetaryUnitName)] },
    ...priceKinds.map(price),
  ]
}

/** Third segment, above the guests. */
export const accountInformation = (plant: PlantRecord): DetailSection[] => [
  {
    title: t('solvane.app.index.createstation.ownerSInformation'),
    rows: [row('userDetails.fourdetails.ownerName', plant.ownerName)],
  },
  {
    title: t('solvane.app.index.createstation.partnerInfo'),
    rows: [row('userDetails.fourdetails.relatedPartners', partner(plant))],
  },
]
