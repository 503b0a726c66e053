import { inChinese } from '@/core/locale/locale-store'
import type { PlantListItem } from '@/core/records/plant'
import { unitConverter } from '@/core/units'

type Shown = { value: string; unit: string }

const scaled =
  (field: 'nowKw' | 'todayKwh' | 'monthKwh' | 'sumKwh', unit: string) =>
  (plant: PlantListItem): Shown => {
    const { num, company } = unitConverter.getDataConver(plant[field] ?? 0, unit, inChinese())
    return { value: String(num), unit: company }
  }

/** How much of what is installed generates now; a plant without a size works at nothing. */
function powerRatio({ nowKw, userKwp }: PlantListItem): Shown {
  const percent = userKwp > 0 ? (100 * (nowKw ?? 0)) / userKwp : 0
  return { value: String(Number(percent.toFixed(2))), unit: '%' }
}

/** What the card of a plant can show on the China site. Users choose by the ids, which their phones keep. */
export const plantFigures = [
  { id: 'nowKw', label: 'solvane.app.common.business.timePower', read: scaled('nowKw', 'kW') },
  { id: 'todayKwh', label: 'solvane.app.common.business.todayElectricity', read: scaled('todayKwh', 'kWh') },
  { id: 'monthKwh', label: 'solvane.app.common.business.monthElectricity', read: scaled('monthKwh', 'kWh') },
  { id: 'sumKwh', label: 'solvane.app.common.business.totalElectricity', read: scaled('sumKwh', 'kWh') },
  {
    id: 'fillTime',
    label: 'solvane.app.common.business.engineHours',
    read: ({ fillTime }: PlantListItem): Shown => ({ value: String(fillTime ?? 0), unit: 'h' }),
  },
  { id: 'powerRatio', label: 'solvane.app.overview.powerRatio', read: powerRatio },
] as const

/** All figures, as long as the user has chosen none. */
export const chosenFigures = (ids: readonly string[]) =>
  ids.length ? plantFigures.filter(({ id }) => ids.includes(id)) : plantFigures
