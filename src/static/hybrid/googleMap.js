// Shows one place: `lat` and `log` of the address, in the provider's own coordinates.

import { on, parameter, post, recordUse } from './app.js'
import { openMap } from './maps.js'

on('setup', async (setup) => {
  const place = { lat: Number(parameter('lat')), lng: Number(parameter('log')) }
  try {
    const map = await openMap(document.getElementById('map'), setup, { center: place, zoom: 10 })
    map.mark(place)
    if (map.dot) {
      on('position', map.dot)
      post({ kind: 'locate' })
    }
  } catch {
    alert(setup.failure)
    return
  }
  if (parameter('baseUrl')) recordUse(setup)
})
