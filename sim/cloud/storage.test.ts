/*
 * Makes sure that the picture paths in the demo data lead to drawings that storedFile can deliver.
 */
import { expect, it } from 'vitest'
import { settings } from '@/core/settings/settings'
import { devices } from '@/demo/data/devices/devices'
import { plants } from '@/demo/data/plants/plants'
import { iconOf } from '@/demo/device-records'
import { plantRecord } from '@/demo/plant-records'
import { storedFile } from './storage'
import { createWorld } from './world'

it('holds every picture that the demo plants and devices name', async () => {
  const records = plants.map((plant) => plantRecord(plant, { lang: 'en_US', now: new Date() }))
  const named = [...devices.map(iconOf), ...(await Promise.all(records)).map(({ plantImg }) => plantImg)]
  const paths = new Set(named.filter(Boolean).map((url) => url.slice(`${settings.objectStorageUrl}/`.length)))
  // Guards against an empty set, with which the check below would pass without testing anything.
  expect(paths.size).toBe(8)
  const world = createWorld()
  // Collects the failing paths, so that a failure shows which ones they are.
  expect([...paths].filter((path) => storedFile(world, path)?.type !== 'image/svg+xml')).toEqual([])
})
