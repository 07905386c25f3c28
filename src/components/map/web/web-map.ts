/** The map of the web app: places, lines and areas, which move and zoom with fingers, mouse and keys. */
import L from 'leaflet'
import 'leaflet/dist/leaflet.css'
import type { Coordinates } from '@/utils/location'
import type { Framing } from '../framing'
import { fillOf, MAP_GREEN, MOST_NAMED, type MapArea, type MapLine, type MapMover, type MapPlace } from '../things'
import { drawGround } from './draw-ground'

export interface MapThings {
  places: MapPlace[]
  selected?: number
  lines: MapLine[]
  areas: MapArea[]
  own?: Coordinates
  mover?: MapMover
}

/** More than these are drawn smaller. */
const CROWD = 12
/** How large pins are then, as in the styles of `AppMap`. */
const CROWDED = 0.65
/** And the chosen one. */
const CHOSEN = 1.15
const ARROW_PX = 90
const at = ({ latitude, longitude }: Coordinates): L.LatLngTuple => [latitude, longitude]

const element = (name: string, className: string, text = '') => {
  const node = document.createElement(name)
  node.className = className
  node.textContent = text
  return node
}
const image = (source: string, size: number) => {
  const picture = element('img', 'map-picture') as HTMLImageElement
  picture.src = source
  // The map's own styles would give it back its full size.
  picture.style.cssText = `width:${size}px;height:${size}px`
  return picture
}

function pinOf(place: MapPlace, isChosen: boolean, isNamed: boolean): L.DivIcon {
  const { picture, size = 30, mark, callout, name } = place
  if (place.plate) {
    const plate = element('div', `map-plate${isChosen ? ' is-on' : ''}`, (isChosen && callout?.text) || name)
    return L.divIcon({ className: 'map-place', html: plate, iconSize: [0, 0] })
  }
  const pin = element('div', `map-pin${isChosen ? ' is-on' : ''}${picture ? ' is-picture' : ''}`)
  if (picture) pin.append(image(picture, size))
  else {
    pin.insertAdjacentHTML(
      'beforeend',
      '<svg viewBox="-17 -44 34 50"><path d="M0 4C-8-4-15-12-15-22C-15-33-8-42 0-42C8-42 15-33 15-22C15-12 8-4 0 4Z"/></svg>',
    )
    pin.append(element('b', mark === undefined ? 'map-dot' : 'map-mark', String(mark ?? '')))
  }
  if (isChosen || isNamed) {
    const words = element('span', 'map-words', (isChosen && callout?.text) || name)
    if (isChosen && callout) words.style.cssText = `color:${callout.ink};background:${callout.ground};font-size:${callout.fontSize}px`
    pin.append(words)
  }
  const [width, height] = picture ? [size, size] : [34, 50]
  return L.divIcon({
    className: 'map-place',
    html: pin,
    iconSize: [width, height],
    iconAnchor: [width / 2, picture ? height / 2 : height - 2],
  })
}

const isOn = (pin: Element) => pin.classList.contains('is-on')
const shapeOf = (pin: Element) => pin.querySelector(pin.classList.contains('is-dot') ? 'b' : 'svg, img') ?? pin
/** px from a place to where its number may stand: on it, else as near as there is room. */
const ASIDE = [0, 12, 24, 36, 48, 60].flatMap((far) =>
  [0, 1, 2, 3, 4, 5, 6, 7].map((eighth) => L.point(far * Math.cos((eighth * Math.PI) / 4), far * Math.sin((eighth * Math.PI) / 4))),
)
const meet = (one: DOMRect, other: DOMRect) =>
  one.left < other.right && other.left < one.right && one.top < other.bottom && other.top < one.bottom

/** Small heads along a line, always as far from each other on the screen. */
function drawArrows(map: L.Map, { points }: MapLine, layer: L.LayerGroup): void {
  const way = points.map((point) => map.latLngToLayerPoint(at(point)))
  let toNextArrow = ARROW_PX / 2
  way.slice(1).forEach((to, index) => {
    const from = way[index]!
    const length = from.distanceTo(to)
    const turn = Math.atan2(to.y - from.y, to.x - from.x)
    for (; toNextArrow < length; toNextArrow += ARROW_PX) {
      const arrow = element('div', 'map-arrow')
      arrow.style.cssText = `transform:rotate(${turn}rad)`
      const place = map.layerPointToLatLng(from.add(to.subtract(from).multiplyBy(toNextArrow / length)))
      L.marker(place, { icon: L.divIcon({ className: '', html: arrow, iconSize: [0, 0] }), interactive: false, keyboard: false }).addTo(
        layer,
      )
    }
    toNextArrow -= length
  })
}

export interface WebMapOptions {
  /** The map is the page: one finger moves it. In a card one finger scrolls the page, and two move the map. */
  isFull: boolean
  isDark: boolean
  /** px that something covers at the top and at the foot. */
  covered: () => [head: number, foot: number]
  choose: (id: number) => void
  /** `metres`: how much of the world the width shows. */
  onView: (metres: number) => void
}

export function openWebMap(box: HTMLElement, { isFull, isDark, covered, choose, onView }: WebMapOptions) {
  const isTouched = window.matchMedia('(pointer: coarse)').matches
  const map = L.map(box, {
    zoomControl: false,
    attributionControl: false,
    zoomSnap: 0.25,
    minZoom: 1,
    maxZoom: 18,
    dragging: isFull || !isTouched,
    scrollWheelZoom: isFull,
    maxBounds: [
      [-85, -180],
      [85, 180],
    ],
    center: [30, 110],
    zoom: 5,
  })
  // The wheel alone scrolls the page around a card; with Ctrl, as two fingers on a trackpad send it, it zooms the map.
  if (!isFull)
    box.addEventListener('wheel', ({ ctrlKey }) => map.scrollWheelZoom[ctrlKey ? 'enable' : 'disable'](), { capture: true, passive: true })
  const [areas, lines, arrows, pins] = [0, 1, 2, 3].map(() => L.layerGroup().addTo(map)) as [
    L.LayerGroup,
    L.LayerGroup,
    L.LayerGroup,
    L.LayerGroup,
  ]
  let things: MapThings = { places: [], lines: [], areas: [] }
  let mover: L.Marker | undefined
  let trail: MapLine | undefined
  let trailLine: L.Polyline | undefined

  /** Pins stand above their place, their names below, and the scale below these. */
  const room = (): L.FitBoundsOptions => {
    const side = isFull || (things.places.length && things.places.length <= MOST_NAMED) ? 48 : 28
    const [head, foot] = covered()
    return { paddingTopLeft: [side, 52 + head], paddingBottomRight: [side, side + 16 + foot] }
  }
  const boxOf = (place: MapPlace) => {
    const point = map.latLngToContainerPoint(at(place))
    return L.bounds(point.subtract([17, 46]), point.add([17, 24]))
  }
  const taken = () => {
    const { y } = map.getSize()
    const [, foot] = covered()
    const scale = L.bounds([0, y - foot - 32], [120, y - foot])
    return [scale, ...things.places.map(boxOf)]
  }
  const tiles = import.meta.env.VITE_MAP_TILES
  if (tiles) L.tileLayer(tiles, { subdomains: '1234' }).addTo(map)
  let ground = tiles ? undefined : drawGround(map, isDark, taken)

  const redrawArrows = () => {
    arrows.clearLayers()
    for (const line of [...things.lines, trail ?? []].flat()) if (line.arrows) drawArrows(map, line, arrows)
  }
  /** By a piece in its middle: the way from edge to edge may be shorter around the other side of the world. */
  const tellView = () => {
    const { x, y } = map.getSize()
    const [from, to] = [3, 5].map((eighths) => map.containerPointToLatLng([(x * eighths) / 8, y / 2])) as [L.LatLng, L.LatLng]
    onView(4 * map.distance(from, to))
  }
  map.on('zoomend', redrawArrows)
  map.on('moveend', tellView)

  let standing: [place: MapPlace, pin: L.Marker][] = []
  function drawPins({ places, selected, own: ownPlace }: MapThings) {
    pins.clearLayers()
    standing = []
    box.classList.toggle('is-crowded', places.length > CROWD)
    if (ownPlace)
      L.marker(at(ownPlace), {
        icon: L.divIcon({ className: 'map-own', iconSize: [20, 20] }),
        interactive: false,
        keyboard: false,
        zIndexOffset: 500,
      }).addTo(pins)
    for (const place of places) {
      const isChosen = place.id === selected
      const icon = pinOf(place, isChosen, places.length <= MOST_NAMED && !place.callout)
      // Like all buttons of the app, it is no stop for the Tab key.
      const pin = L.marker(at(place), { icon, title: place.name, riseOnHover: true, keyboard: false })
      pin.on('click', () => choose(place.id)).addTo(pins)
      pin.getElement()?.setAttribute('role', 'button')
      standing.push([place, pin])
    }
    thinPins()
  }

  /**
   * The first places have pins; one that would lie on another's is a dot until the map is closer. Numbers are read one after
   * the other: where two would meet, all but the chosen one are small, and each has room of its own.
   */
  function thinPins() {
    const { places, selected } = things
    const usual = places.length > CROWD ? CROWDED : 1
    type Standing = (typeof standing)[number]
    const isChosen = ([{ id }]: Standing) => id === selected
    const footOf = ([place]: Standing) => map.latLngToContainerPoint(at(place))
    const around = (middle: L.Point, half: number) => L.bounds(middle.subtract([half, half]), middle.add([half, half]))
    const boundsOf = (one: Standing) => {
      const [foot, { picture, size = 30 }] = [footOf(one), one[0]]
      const scale = isChosen(one) ? CHOSEN : usual
      return picture ? around(foot, size / 2) : L.bounds(foot.subtract([15 * scale, 44 * scale]), foot.add([15 * scale, 0]))
    }
    const numbers = standing.filter(([{ mark }]) => mark !== undefined).map(boundsOf)
    const areTight = numbers.some((number, index) => numbers.slice(index + 1).some((other) => other.overlaps(number)))

    const covered: L.Bounds[] = []
    const isFree = (part: L.Bounds) => !covered.some((other) => other.overlaps(part))
    const ownPlace = things.own && around(map.latLngToContainerPoint(at(things.own)), 12)
    const rank = (one: Standing) => (isChosen(one) ? 0 : one[0].picture ? 1 : 2)
    for (const one of [...standing].sort((first, second) => rank(first) - rank(second))) {
      const [place, pin] = one
      const isNumber = place.mark !== undefined
      const isPlain = !isChosen(one) && !place.picture && !place.plate
      const isDot = isPlain && (isNumber ? areTight : !isFree(boundsOf(one)))
      const isMovable = isNumber && !isChosen(one) && (isDot || !!place.picture)
      const halfSize = place.picture ? (place.size ?? 30) / 2 : 11
      const numberAt = (aside: L.Point) => around(footOf(one).add(aside), halfSize)
      const aside = (isMovable && ASIDE.find((step) => isFree(numberAt(step)) && !ownPlace?.overlaps(numberAt(step)))) || ASIDE[0]!
      if (isNumber || !isDot) covered.push(isMovable ? numberAt(aside) : boundsOf(one))
      const shape = pin.getElement()?.querySelector<HTMLElement>('.map-pin')
      shape?.classList.toggle('is-dot', isDot)
      if (shape) shape.style.translate = `${aside.x}px ${aside.y}px`
      // Nothing hides below the name of the chosen one.
      const name = isChosen(one) && shape?.querySelector<HTMLElement>('.map-words')
      if (name) {
        const [top, half] = [footOf(one).add([0, place.picture ? halfSize : 0]), (name.offsetWidth * CHOSEN) / 2]
        covered.push(L.bounds(top.subtract([half, 0]), top.add([half, 30])))
      }
      // The heads of a line lie below its numbers.
      pin.setZIndexOffset(isDot && !isNumber ? -1000 : (isChosen(one) ? 9 : (place.level ?? Number(isNumber))) * 1000)
    }
  }
  map.on('moveend', thinPins)

  /** Names that would lie on another pin or name wait until the map is closer. */
  function placeWords() {
    const all = [...box.querySelectorAll<HTMLElement>('.map-pin')].sort((one, other) => Number(isOn(other)) - Number(isOn(one)))
    const taken = all.map((pin) => ({ pin, rect: shapeOf(pin).getBoundingClientRect() }))
    for (const pin of all) {
      const words = pin.querySelector<HTMLElement>('.map-words')
      if (!words) continue
      const rect = words.getBoundingClientRect()
      const isFree = isOn(pin) || !taken.some((other) => other.pin !== pin && meet(other.rect, rect))
      words.style.visibility = isFree ? '' : 'hidden'
      if (isFree) taken.push({ pin, rect })
    }
  }
  map.on('moveend', placeWords)

  function drawTrail(line?: MapLine) {
    if (!line && !trail) return
    trail = line
    trailLine ??= L.polyline([], { color: line?.colour ?? MAP_GREEN, weight: line?.width ?? 5, interactive: false }).addTo(map)
    trailLine.setLatLngs((line?.points ?? []).map(at))
    redrawArrows()
  }

  return {
    draw(newThings: MapThings) {
      things = newThings
      areas.clearLayers()
      lines.clearLayers()
      for (const area of newThings.areas) {
        const style = {
          color: area.colour ?? MAP_GREEN,
          weight: area.width ?? 2,
          fillColor: fillOf(area),
          fillOpacity: 1,
          interactive: false,
        }
        const shape = area.radius ? L.circle(at(area.points[0]!), { ...style, radius: area.radius }) : L.polygon(area.points.map(at), style)
        shape.addTo(areas)
      }
      for (const { points, colour = MAP_GREEN, width = 5, dotted } of newThings.lines)
        L.polyline(points.map(at), {
          color: colour,
          weight: width,
          interactive: false,
          dashArray: dotted ? `1 ${width * 2}` : undefined,
        }).addTo(lines)
      trailLine?.bringToFront()
      redrawArrows()
      drawPins(newThings)
      placeWords()
      ground?.show()
    },
    move(to?: MapMover) {
      drawTrail(to?.trail)
      if (!to) {
        mover?.remove()
        mover = undefined
        return
      }
      mover ??= L.marker(at(to), {
        icon: L.divIcon({
          className: to.trail ? 'map-mover has-trail' : 'map-mover',
          html: to.picture ? image(to.picture, 40) : element('div', 'map-walker'),
          iconSize: [40, 40],
          iconAnchor: [20, to.picture ? 36 : 20],
        }),
        interactive: false,
        keyboard: false,
        zIndexOffset: 9500,
      }).addTo(map)
      mover.setLatLng(at(to))
    },
    look: ({ centre, zoom }: Framing) => {
      // In the middle of what can be seen.
      const [head, foot] = covered()
      const middle = map.project(at(centre), zoom).add([0, (foot - head) / 2])
      map.setView(map.unproject(middle, zoom), zoom)
    },
    fit(points: Coordinates[], maxZoom: number) {
      if (!points.length) return
      const bounds = L.latLngBounds(points.map(at))
      map.fitBounds(bounds, { ...room(), maxZoom, animate: false })
    },
    reveal: (point: Coordinates) => map.panInside(at(point), room()),
    /** Tells whether the map can be seen now and could not before. */
    resize() {
      const wasHidden = !map.getSize().x
      map.invalidateSize({ animate: false })
      return wasHidden && map.getSize().x > 0
    },
    recolour(dark: boolean) {
      if (!ground) return
      ground.remove()
      ground = drawGround(map, dark, taken)
    },
    close() {
      ground?.remove()
      map.stop().remove()
      // A zoom on its way would end a moment later, on a map that is gone.
      Object.assign(map, { _animatingZoom: false })
    },
  }
}
export type WebMap = ReturnType<typeof openWebMap>
