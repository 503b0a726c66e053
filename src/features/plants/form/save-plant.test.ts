/*
 * Runs plantSaver against a small imitation of the cloud that counts saves and lists corrections,
 * to see what happens when an answer is lost, refused or can't be checked. The mocked calls and
 * the tests share one state object: a test sets how the cloud behaves, saves, and then reads what
 * arrived. That state is reset before each test.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import type { PlantForm } from '@/core/records/plant'
import { plantSaver } from './save-plant'

/**
 * Mock factories are moved above the imports, so the state they use has to be hoisted with them.
 */
const cloud = vi.hoisted(() => ({
  corrections: [] as { id: string }[],
  saves: 0,
  owner: { ownerId: '7', ownerName: 'olivia' },
  losesAnswers: 0,
  isReadable: true,
  isOpen: true,
  refusal: {},
}))
const done = <T>(result: T) => ({ success: true, code: 10000, message: '', result, timestamp: 0 })

vi.mock('@/runtime', () => ({ showToast: vi.fn() }))
vi.mock('@/core/navigation/page-subject', () => ({ isOfOther: () => false, tellOf: vi.fn() }))
vi.mock('@/core/locale/i18n', () => ({ t: (key: string) => key }))
vi.mock('@/api/plant', () => ({
  getPlantByIdApi: async () => done(cloud.owner),
  updatePowerPlantApi: async (plant: PlantForm) => {
    cloud.saves++
    // The newest goes first, under an id that differs from 'old' and from those before it.
    if (plant.priceSetBO?.isRevenueCorrection)
      cloud.corrections.unshift({ id: `${cloud.corrections.length}` })
    // Thrown after the save was counted and the correction made: the change has arrived, and just
    // the answer is missing.
    if (cloud.losesAnswers-- > 0) throw { config: { once: true }, message: 'request:fail timeout' }
    return { ...done(null), ...cloud.refusal }
  },
  getCorrectionRecordPageApi: async () => {
    if (!cloud.isReadable) throw new Error('request:fail')
    // Being shut out comes as a reply with another code, whereas an unreadable list throws.
    return { ...done({ records: cloud.corrections.slice(0, 1) }), ...(!cloud.isOpen && { code: 40003 }) }
  },
}))

const plant = (name: string) =>
  ({
    name,
    priceSetBO: { isRevenueCorrection: true, correctionStartTime: '2026-01-01' },
  }) as unknown as PlantForm

beforeEach(
  () =>
    void Object.assign(cloud, {
      corrections: [{ id: 'old' }],
      saves: 0,
      losesAnswers: 0,
      isReadable: true,
      isOpen: true,
      refusal: {},
    }),
)

it('corrects earnings once when the answer was lost', async () => {
  const save = plantSaver('1')
  cloud.losesAnswers = 1
  expect(await save(plant('Roof'))).toBe(true)
  // The old correction and one new one; a blind second save would have made three.
  expect(cloud.corrections).toHaveLength(2)
})

it('looks before it saves again, and saves what was changed since', async () => {
  const save = plantSaver('1')
  cloud.losesAnswers = 1
  // Not awaited yet: the first look at the corrections has already begun while they were readable,
  // so the next line makes the later look fail.
  const first = save(plant('Roof'))
  cloud.isReadable = false
  expect(await first).toBe(false)
  // The same values keep the correction remembered from before the first save, and while it can't
  // be compared nothing is sent again.
  expect(await save(plant('Roof'))).toBe(false)
  expect(cloud.corrections).toHaveLength(2)
  cloud.isReadable = true
  expect(await save(plant('Roof'))).toBe(true)
  expect(cloud.corrections).toHaveLength(2)
  // Another name makes another text, so this counts as a new save with a correction of its own.
  expect(await save(plant('Barn'))).toBe(true)
  expect(cloud.corrections).toHaveLength(3)
})

it('saves again after a lost answer when it may not look at the corrections', async () => {
  const save = plantSaver('1')
  Object.assign(cloud, { isOpen: false, losesAnswers: 1 })
  expect(await save(plant('Roof'))).toBe(false)
  expect(await save(plant('Roof'))).toBe(true)
})

// The last column counts the saves that reach the cloud. An owner without an id whose name the
// plant already has isn't sent twice.
it.each([
  ['sends plain values again', { ownerId: '7', ownerName: 'olivia' }, 2],
  ['makes no new owner twice', { ownerId: '', ownerName: 'olivia' }, 1],
  ['sends a new owner again who has not arrived', { ownerId: '', ownerName: 'ben' }, 2],
])('%s after a lost answer', async (_, owner, saves) => {
  cloud.losesAnswers = 1
  expect(await plantSaver('1')({ name: 'Roof', ...owner } as unknown as PlantForm)).toBe(true)
  expect(cloud.saves).toBe(saves)
})

it('ends with the reason where the cloud refuses, whatever code it gives', async () => {
  cloud.refusal = { code: 60099, message: 'Another plant has this name' }
  await expect(plantSaver('1')({ name: 'Roof' } as unknown as PlantForm)).rejects.toThrow('has this name')
  // A refusal is an answer, so nothing is sent again.
  expect(cloud.saves).toBe(1)
})
