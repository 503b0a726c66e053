import { creationPowerPlantApi, getAppPlantMatrixApi } from '@/api/plant'
import type { PlantForm, PlantListItem } from '@/core/records/plant'
import { useCreation } from '@/core/requests/create-once'
import { unanswered } from '@/core/requests/unanswered'
import { wholeList } from '@/core/requests/whole-list'

/** The user's plants of a name: the cloud finds all that hold it. */
async function namesakes(plantName = ''): Promise<PlantListItem[]> {
  const plants = await wholeList((page) => getAppPlantMatrixApi({ plantName, ...page }))
  return plants.filter(({ name }) => name === plantName)
}

const keyOf = ({ name, userKwp }: PlantForm) => unanswered.keyOf('plant', [name, Number(userKwp)])

/** Creates a plant, inside `useSubmit`. */
export function usePlantCreation(arrive: (plantId: string, plant: PlantForm) => void) {
  /** Plants that stood there before, by their name: none of them is the new one. */
  const older = new Map<string | undefined, string[]>()
  /** As sent from this page: a corrected name or size must not hide that the plant is there. */
  const sizes = new Set<number>()

  const { submit } = useCreation({
    create: (plant: PlantForm) => creationPowerPlantApi(plant),
    async find() {
      for (const [name, known] of older) {
        const made = (await namesakes(name)).find(
          ({ id, userKwp }) => !known.includes(id) && sizes.has(userKwp),
        )
        if (made) return { plantId: made.id }
      }
      return null
    },
    note: (plant) => ({ key: keyOf(plant), trace: older.get(plant.name), title: plant.name ?? '' }),
    arrive({ plantId }, plant) {
      // Where its page doesn't open, the next plant from this form is another one.
      for (const known of older.values()) known.push(plantId)
      arrive(plantId, plant)
    },
  })

  return async function create(plant: PlantForm): Promise<void> {
    const { name } = plant
    // Without them nobody could tell the new plant from an older one if its answer got lost: nothing is sent yet.
    if (!older.has(name)) {
      // Those from before the app was closed, where it was sent then.
      const sent = unanswered.find(keyOf(plant))
      older.set(name, sent ? (sent.trace as string[]) : (await namesakes(name)).map(({ id }) => id))
    }
    sizes.add(Number(plant.userKwp))
    await submit(plant)
  }
}
