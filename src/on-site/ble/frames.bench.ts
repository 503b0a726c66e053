import { bench } from 'vitest'
// oxlint-disable-next-line no-restricted-imports -- the frames come from a simulated device
import { feedDamagedFrames } from '@sim/devices/bluetooth-fuzz'

bench(
  'a million damaged frames through every parser',
  async () => {
    await feedDamagedFrames(1_000_000)
  },
  { iterations: 1, time: 0, warmupIterations: 0, warmupTime: 0 },
)
