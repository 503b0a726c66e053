/** Capacities in kWp at the slider's positions; the last one is no bound. */
export const capacityScaleValues = ['0', '5', '10', '20', '50', '100', '500', '1000', '2000', '5000', '∞']
export const capacitySliderStep = 100 / (capacityScaleValues.length - 1)

interface CapacityBounds {
  kwpMin: number | ''
  kwpMax: number | ''
}

const lastBound = capacityScaleValues.length - 2
const boundAt = (index: number) => Number(capacityScaleValues[Math.min(index, lastBound)])

/** Kilowatts-peak of the choices below the slider: all, then from small roofs to ground-mounted plants. */
const presets: CapacityBounds[] = [
  { kwpMin: '', kwpMax: '' },
  { kwpMin: 0, kwpMax: 20 },
  { kwpMin: 20, kwpMax: 100 },
  { kwpMin: 100, kwpMax: 1000 },
  { kwpMin: 1000, kwpMax: 5000 },
  { kwpMin: 5000, kwpMax: '' },
]

const positionOf = (bound: number | '', open: number) =>
  bound === '' ? open : capacityScaleValues.indexOf(String(bound)) * capacitySliderStep

/** The presets with their texts and the thumbs' places; the first one's text is the caller's. */
export const capacityPresets = presets.map((bounds) => ({
  ...bounds,
  text: bounds.kwpMax === '' ? `${bounds.kwpMin}+` : `${bounds.kwpMin}-${bounds.kwpMax}`,
  range: [positionOf(bounds.kwpMin, 0), positionOf(bounds.kwpMax, 100)] as [number, number],
}))

export function boundsOfSlider(left: number, right: number): CapacityBounds {
  const [low, high] = [left, right].map((place) => Math.ceil(place / capacitySliderStep)) as [number, number]
  return { kwpMin: boundAt(low) || '', kwpMax: high > lastBound ? '' : boundAt(high) }
}

/** Empty without bounds. */
export function capacityLabel({ kwpMin, kwpMax }: CapacityBounds): string {
  if (kwpMin && kwpMin === kwpMax) return `${kwpMin}kWp`
  if (kwpMin) return kwpMax ? `${kwpMin}-${kwpMax}kWp` : `${kwpMin}kWp+`
  if (kwpMax) return `0-${kwpMax}kWp`
  return kwpMax === 0 ? '0kWp' : ''
}
