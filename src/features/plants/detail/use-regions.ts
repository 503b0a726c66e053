import { computed, reactive, ref, shallowRef } from 'vue'
import { getAddressMessageApi } from '@/api/plant'
import { usePage } from '@/core/navigation/page'
import type { AddressOption } from '@/core/records/place'
import { useAnswer } from '@/core/requests/reading'

/** Coarsest first; the place in this list is the level's number. */
const levels = ['country', 'province', 'city', 'district'] as const
type Level = (typeof levels)[number]
export type Region = Record<Level | `${Level}Code`, string>

declare module '@/core/navigation/answers' {
  interface PageAnswers {
    SelectRegion: Region
  }
}

export const anywhere = (): Region => ({
  countryCode: '',
  provinceCode: '',
  cityCode: '',
  districtCode: '',
  country: '',
  province: '',
  city: '',
  district: '',
})

interface Step {
  name: string
  code: string
}

/** Records and addresses hold null, or its text, for a level without a choice. */
const text = (value: unknown): string => (value == null || value === 'null' ? '' : String(value))

function stepsOf(region: { [name in keyof Region]?: unknown }): Step[] {
  const steps = levels.map((level) => ({ name: text(region[level]), code: text(region[`${level}Code`]) }))
  const end = steps.findIndex(({ code }) => !code)
  return end < 0 ? steps : steps.slice(0, end)
}

export function regionOf(steps: Step[]): Region {
  const region = anywhere()
  steps.forEach(({ name, code }, level) => {
    region[levels[level]!] = name
    region[`${levels[level]!}Code`] = code
  })
  return region
}

/** Finest first. */
export const regionLabel = (region: Region): string =>
  stepsOf(region)
    .map(({ name }) => name)
    .reverse()
    .filter(Boolean)
    .join('/')

/** The way down from countries to districts: what is chosen, and what can be chosen next. */
export function useRegions(start: { [name in keyof Region]?: unknown } = {}) {
  const path = shallowRef(stepsOf(start))
  /** "No restriction" was chosen at this level. */
  const isOpen = ref(false)
  /** Below a district there is nothing, so it stands among its like. */
  const level = computed(() => Math.min(path.value.length, levels.length - 1))
  const {
    data: found,
    state,
    problem,
    reload: load,
  } = useAnswer<AddressOption[]>(() => {
    const { countryCode, provinceCode, cityCode, districtCode } = regionOf(path.value.slice(0, level.value))
    const codes = { cityCode, countryCode, districtCode, provinceCode }
    return getAddressMessageApi({ ...codes, type: level.value, usageScenario: 0 })
  }, [])
  const options = computed(() => (state.value === 'loaded' ? found.value! : []))

  /** An option without a code means that the region ends above it. */
  function choose({ name, code }: AddressOption): void {
    const before = level.value
    const above = path.value.slice(0, before)
    isOpen.value = !code
    path.value = code ? [...above, { name, code }] : above
    if (level.value !== before) void load()
  }

  /** Takes off the choice at this level and below. */
  function backTo(target: number): void {
    isOpen.value = false
    path.value = path.value.slice(0, target)
    void load()
  }

  return {
    path,
    level,
    options,
    state,
    problem,
    isChosen: ({ code }: AddressOption) => (code ? path.value[level.value]?.code === code : isOpen.value),
    /** Something is chosen, be it "no restriction". */
    hasChoice: computed(() => isOpen.value || path.value.length > 0),
    region: computed(() => regionOf(path.value)),
    choose,
    backTo,
    load,
  }
}

/** A region that a filter holds, and the way to the page on which it is picked. */
export function useRegion() {
  const page = usePage()
  const region = reactive(anywhere())

  async function pick(): Promise<void> {
    const picked = await page.ask('SelectRegion', { ...region })
    if (picked) Object.assign(region, regionOf(stepsOf(picked)))
  }
  const clear = () => void Object.assign(region, anywhere())

  return { region, label: computed(() => regionLabel(region)), pick, clear }
}
