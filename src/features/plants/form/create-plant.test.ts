/*
 * Checks how a plant is recognised when its creation request times out. The mocked cloud ends each
 * creation with a timeout, whether or not it made the plant, so the list is the one place where
 * success shows. The tests switch the list and the making on and off between calls and count what
 * was sent.
 */
import { createPinia, setActivePinia } from 'pinia'
import { expect, it, vi } from 'vitest'
import type { PlantForm } from '@/core/records/plant'
import { HttpFailure } from '@/phone'
import { usePlantCreation } from './create-plant'

/**
 * With hears off, a request is lost before it makes a plant; with isListed off, the list answers
 * with a failure.
 */
const cloud = vi.hoisted(() => ({ plants: [] as object[], hears: true, isListed: true, sent: 0 }))
const done = <T>(result: T) => ({ success: true, code: 10000, message: '', result, timestamp: 0 })
vi.mock('@/api/plant', () => ({
  getAppPlantMatrixApi: async () =>
    cloud.isListed ? done({ records: [...cloud.plants] }) : { ...done(null), code: 10001, message: 'Busy' },
  creationPowerPlantApi: async ({ name, userKwp }: PlantForm) => {
    cloud.sent++
    if (cloud.hears) cloud.plants.push({ id: `${cloud.plants.length}`, name, userKwp: Number(userKwp) })
    throw { message: HttpFailure.TIMEOUT, config: {} }
  },
}))

it('takes no older plant of the same name and size for the new one', async () => {
  setActivePinia(createPinia())
  cloud.plants = [{ id: '0', name: 'Barn', userKwp: 12.5 }]
  const arrive = vi.fn<(plantId: string, plant: PlantForm) => void>()
  const create = usePlantCreation(arrive)
  const plant = { name: 'Barn', userKwp: '12.5' } as unknown as PlantForm
  Object.assign(cloud, { hears: false, isListed: false })
  // The older plants have to be known before anything is sent, so a failing list stops the
  // creation with sent still at 0.
  await expect(create(plant)).rejects.toThrow('Busy')
  expect(cloud.sent).toBe(0)
  cloud.isListed = true
  await create(plant)
  // Barn '0' has the right name and 12.5, but it was listed beforehand and so isn't the new one.
  expect(arrive).not.toHaveBeenCalled()
  cloud.hears = true
  await create(plant)
  expect(arrive).toHaveBeenCalledWith('1', plant)
  expect(cloud.plants).toHaveLength(2)
  // Its page may not have opened, and the form stands there still.
  cloud.hears = false
  // Shed has the same size as Barn '1'. That plant has already arrived and must not be reported
  // again for Shed.
  await create({ ...plant, name: 'Shed' })
  expect(arrive).toHaveBeenCalledOnce()
})

it.each([
  ['size', { name: 'Roof', userKwp: '15' }],
  ['name', { name: 'Roof 1', userKwp: '12.5' }],
])(
  'makes no second plant of one whose %s was corrected after a lost answer, and then one that is wanted',
  async (_, corrected) => {
    setActivePinia(createPinia())
    Object.assign(cloud, { plants: [], sent: 0, isListed: true, hears: true })
    const arrive = vi.fn<(plantId: string, plant: PlantForm) => void>()
    const plant = { name: 'Roof', userKwp: '12.5' } as unknown as PlantForm
    const create = usePlantCreation(arrive)
    // The first plant is made and the list fails from that moment, so the search after the timeout
    // can't find it.
    vi.spyOn(cloud.plants, 'push').mockImplementationOnce((made) => {
      cloud.isListed = false
      return (cloud.plants = [made]).length
    })
    await create(plant)
    expect(arrive).not.toHaveBeenCalled()
    cloud.isListed = true
    await create(corrected as unknown as PlantForm)
    expect(arrive).toHaveBeenCalledOnce()
    // The correction finds the plant made under the first name and size, so no second request goes
    // out.
    expect(cloud.sent).toBe(1)
    // A fresh form with the same entries means another plant: it is sent, and '1' arrives instead
    // of the earlier '0'.
    await usePlantCreation(arrive)(plant)
    expect(cloud.sent).toBe(2)
    expect(arrive).toHaveBeenLastCalledWith('1', plant)
  },
)
