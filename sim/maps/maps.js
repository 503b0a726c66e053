// A plain map in place of the web map providers': lines of longitude and latitude, and what the app's map pages call.
// Serves as `google.maps` and as `AMap`. The cloud puts the `cities` before it.
/* global cities */
;(() => {
  const TILE = 256
  // Listeners are kept per event name and told in the order they were added. A name nobody listens
  // to is skipped.
  const listeners = () => {
    const all = {}
    return {
      on: (name, listener) => void (all[name] ??= []).push(listener),
      tell: (name, event) => all[name]?.forEach((listener) => listener(event)),
    }
  }

  /** Web Mercator, as both providers draw. */
  const project = ({ lat, lng }, zoom) => {
    // The world is a square of this many pixels, and y grows to the south. At zoom 1 it is 512
    // wide, so latitude 0, longitude 0 lies at 256, 256.
    const size = TILE * 2 ** zoom
    const angle = (lat * Math.PI) / 180
    return {
      x: ((lng + 180) / 360) * size,
      y: ((1 - Math.log(Math.tan(angle) + 1 / Math.cos(angle)) / Math.PI) / 2) * size,
    }
  }
  // The exact inverse of project at the same zoom: 256, 256 at zoom 1 gives 0, 0 again.
  const unproject = ({ x, y }, zoom) => {
    const size = TILE * 2 ** zoom
    return {
      lat: (Math.atan(Math.sinh(Math.PI * (1 - (2 * y) / size))) * 180) / Math.PI,
      lng: (x / size) * 360 - 180,
    }
  }

  // The one map under both providers' classes. A mark is any object with a `point` and a `look`,
  // the element to show there.
  function plainMap(element) {
    const events = listeners()
    const marks = new Set()
    const canvas = document.createElement('canvas')
    const layer = document.createElement('div')
    element.style.position = 'relative'
    canvas.style.cssText = layer.style.cssText = 'position:absolute;inset:0;width:100%;height:100%'
    // Pointers pass through the marks to the canvas, which handles all dragging and clicking.
    layer.style.pointerEvents = 'none'
    element.append(canvas, layer)
    // Undefined until a view with a center is set. offset and pointAt need it, so their callers
    // check it first.
    let center
    let zoom = 10

    // Pixels from the element's top left corner. With an element 400 wide, zoom 1 and the center
    // at longitude 0, longitude 90 lies at 384 - 256 + 200 = 328.
    const offset = (point) => {
      const middle = project(center, zoom)
      const { x, y } = project(point, zoom)
      return { x: x - middle.x + element.clientWidth / 2, y: y - middle.y + element.clientHeight / 2 }
    }
    const pointAt = (x, y) => {
      const middle = project(center, zoom)
      return unproject(
        { x: middle.x + x - element.clientWidth / 2, y: middle.y + y - element.clientHeight / 2 },
        zoom,
      )
    }

    function draw() {
      const { clientWidth: width, clientHeight: height } = element
      const scale = devicePixelRatio
      // Setting the size also clears the canvas and resets its pen, so the scale below does not
      // add up from one drawing to the next.
      Object.assign(canvas, { width: width * scale, height: height * scale })
      layer.replaceChildren()
      if (!center) return
      const pen = canvas.getContext('2d')
      pen.scale(scale, scale)
      pen.fillStyle = '#eef2e6'
      pen.fillRect(0, 0, width, height)
      pen.font = '11px sans-serif'
      // Halves with each zoom level, which keeps the lines of longitude 128 px apart: 90 degrees
      // at zoom 1, where 360 degrees take 512 px.
      const step = 90 / 2 ** (zoom - 1)
      const corner = pointAt(0, 0)
      for (let i = 0; i < 40; i++) {
        // Starts at or just outside the top left corner and goes east and south. With a step of
        // 11.25 and the corner at longitude 5, latitude 50, the lines begin at longitude 0 and
        // latitude 56.25.
        const lng = (Math.floor(corner.lng / step) + i) * step
        const lat = (Math.ceil(corner.lat / step) - i) * step
        const { x } = offset({ lat: center.lat, lng })
        pen.fillStyle = '#fff'
        pen.fillRect(x - 3, 0, 6, height)
        pen.fillStyle = '#8a8f98'
        pen.fillText(lng.toFixed(2), x + 6, height - 8)
        // The projection never reaches the poles.
        if (Math.abs(lat) > 85) continue
        const { y } = offset({ lat, lng: center.lng })
        pen.fillStyle = '#fff'
        pen.fillRect(0, y - 3, width, 6)
        pen.fillStyle = '#8a8f98'
        pen.fillText(lat.toFixed(2), 6, y - 6)
      }
      pen.fillStyle = '#555b66'
      // Where names already stand. A city within 80 px across and 14 px down of one is left out,
      // dot and all, so earlier entries of `cities` win.
      const named = []
      for (const [names, , lat, lng] of cities) {
        const { x, y } = offset({ lat, lng })
        if (named.some((at) => Math.abs(at.x - x) < 80 && Math.abs(at.y - y) < 14)) continue
        named.push({ x, y })
        pen.fillRect(x - 2, y - 2, 4, 4)
        pen.fillText(names.split('|')[0], x + 5, y + 4)
      }
      for (const { point, look } of marks) {
        const { x, y } = offset(point)
        // A copy, so that left and top do not pile up in the mark's own style. The look's
        // transform then puts its tip or middle on the point.
        const mark = look.cloneNode()
        mark.style.cssText += `;position:absolute;left:${x}px;top:${y}px`
        layer.append(mark)
      }
    }

    let from
    let hasMoved
    canvas.style.touchAction = 'none'
    canvas.onpointerdown = ({ offsetX, offsetY, pointerId }) => {
      // Moves and the release still arrive when the pointer leaves the canvas.
      canvas.setPointerCapture(pointerId)
      from = [offsetX, offsetY]
      hasMoved = false
    }
    canvas.onpointerup = () => (from = undefined)
    canvas.onpointermove = ({ offsetX: x, offsetY: y }) => {
      // Under 5 px from the press it is still a click: 3 across and 3 down is 4.2 and does
      // nothing, 3 and 4 is 5 and drags. Once dragging, smaller moves count too.
      if (!from || !center || (!hasMoved && Math.hypot(x - from[0], y - from[1]) < 5)) return
      hasMoved = true
      const { clientWidth, clientHeight } = element
      // Dragging 20 px to the right takes the point 20 px left of the middle as the new center, so
      // the ground follows the pointer.
      center = pointAt(clientWidth / 2 + from[0] - x, clientHeight / 2 + from[1] - y)
      from = [x, y]
      draw()
    }
    canvas.onwheel = ({ deltaY }) => {
      // Half a level for each wheel event, however far it turned; up zooms in.
      zoom = Math.min(16, Math.max(1, zoom - Math.sign(deltaY) / 2))
      draw()
    }
    // The click comes after the release, so hasMoved must keep its value until the next press;
    // otherwise a drag would end in a click.
    canvas.onclick = ({ offsetX, offsetY }) =>
      center && !hasMoved && events.tell('click', pointAt(offsetX, offsetY))
    new ResizeObserver(draw).observe(element)
    return {
      ...events,
      // What the view leaves out stays as it is. Listeners are told after the drawing.
      set(view) {
        center = view.center ?? center
        zoom = view.zoom ?? zoom
        draw()
        events.tell('moved')
      },
      add: (mark) => (marks.add(mark), draw()),
      remove: (mark) => (marks.delete(mark), draw()),
    }
  }

  function pin(image) {
    const look = image ? new Image(34, 50) : document.createElement('i')
    if (image) look.src = image
    // The square's one sharp corner, turned by 45 degrees, points down. It lies 15.6 px below the
    // middle, and the shift of 120% lifts the middle by 15.4 px, so the tip meets the point.
    look.style.cssText = image
      ? 'transform:translate(-50%,-100%)'
      : 'width:22px;height:22px;border-radius:50% 50% 50% 0;background:#d93025;transform:translate(-50%,-120%) rotate(-45deg)'
    look.className = 'marker'
    return look
  }

  /** A large city is found by its name, any place by its coordinates: "48.1, 11.6". */
  const plain = (text) => text.normalize('NFD').replace(/\p{M}/gu, '').trim().toLowerCase()
  function find(text) {
    // The start of any of a city's names is enough, without accents or case: "zur" finds "Zürich".
    // Cities go before coordinates.
    const city = cities.find(([names]) =>
      names.split('|').some((name) => plain(name).startsWith(plain(text))),
    )
    const [lat, lng] = city ? city.slice(2) : text.split(',').map(Number)
    // Blank text matches the first city above, as every name starts with it, hence the trim. Other
    // text gives NaN or a missing longitude, and so no place.
    return text.trim() && Number.isFinite(lat) && Number.isFinite(lng) ? [{ lat, lng }] : []
  }

  // lat and lng are numbers here, not methods as in Google's own LatLng; toJSON gives the bare
  // point.
  const latLng = (point) => ({ ...point, toJSON: () => point })
  class GoogleMap {
    constructor(element, { center, zoom }) {
      this.map = plainMap(element)
      this.map.set({ center, zoom })
    }
    addListener(name, listener) {
      if (name === 'click') this.map.on('click', (point) => listener({ latLng: latLng(point) }))
      if (name === 'bounds_changed') this.map.on('moved', listener)
    }
    setZoom = (zoom) => this.map.set({ zoom })
    setCenter = (center) => this.map.set({ center })
    getBounds = () => undefined
    /**
     * Centers on the first point and keeps the zoom. Without points the view stays.
     */
    fitBounds = ({ points }) => this.map.set({ center: points[0] })
  }
  class Marker {
    constructor({ position, map }) {
      this.mark = { point: position, look: pin() }
      this.owner = map.map
      this.owner.add(this.mark)
    }
    setMap = () => this.owner.remove(this.mark)
  }
  class LatLngBounds {
    points = []
    extend = (point) => this.points.push(point)
  }
  class SearchBox {
    constructor(input) {
      this.input = input
    }
    setBounds = () => undefined
    /**
     * One place at most, read from the input when asked.
     */
    getPlaces = () => find(this.input.value).map((point) => ({ geometry: { location: latLng(point) } }))
    addListener = (_, listener) => this.input.addEventListener('change', listener)
  }
  window.google = { maps: { Map: GoogleMap, Marker, LatLngBounds, places: { SearchBox } } }

  // AMap writes longitude first: [116.397, 39.909] becomes lat 39.909, lng 116.397.
  const from = ([lng, lat]) => ({ lat, lng })
  const beijing = [116.397, 39.909]
  window.AMap = {
    Map: class {
      constructor(element, { center = beijing, zoom }) {
        this.map = plainMap(element)
        this.map.set({ center: from(center), zoom })
      }
      on = (name, listener) =>
        this.map.on(name, ({ lat, lng }) => listener({ lnglat: { getLat: () => lat, getLng: () => lng } }))
      /**
       * AMap's markers below carry `point` and `look` themselves, so they go into the map's set as
       * they are.
       */
      add = (mark) => this.map.add(mark)
      remove = (mark) => this.map.remove(mark)
      setZoomAndCenter = (zoom, center) => this.map.set({ zoom, center: from(center) })
    },
    Size: class {},
    Icon: class {
      constructor({ image }) {
        this.image = image
      }
    },
    Marker: class {
      constructor({ position, icon }) {
        Object.assign(this, { point: from(position), look: pin(icon.image) })
      }
    },
    CircleMarker: class {
      constructor({ center, fillColor }) {
        const look = document.createElement('i')
        look.style.cssText = `width:14px;height:14px;border-radius:50%;background:${fillColor};transform:translate(-50%,-50%)`
        Object.assign(this, { point: from(center), look })
      }
    },
    PlaceSearch: class {
      /**
       * Calls back at once, before search returns, and says 'complete' even when the list is
       * empty.
       */
      search = (text, callback) =>
        callback('complete', { poiList: { pois: find(text).map((location) => ({ location })) } })
    },
  }

  // The page names its function in this script's address: `?callback=ready` calls
  // `window.ready()`. This comes last, as that function may use the maps right away. currentScript
  // is set only while the script first runs.
  const { callback } = Object.fromEntries(new URL(document.currentScript.src).searchParams)
  window[callback]?.()
})()
