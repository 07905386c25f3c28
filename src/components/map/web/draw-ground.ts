/** The ground of the web's map, from what we know ourselves: no street pictures of others are fetched. */
import L from 'leaflet'
import { bodyOf } from '@/api/helpers'
import { mapApi, type MapGround } from '@/api/modules/map'
import { coast } from '@/generated/coast'
import { currentLocale, ENGLISH } from '@/utils/i18n'
import { CITY_GROUNDS, GREAT_RIVERS } from '@/subjects/map/city-grounds'
import { pointsOf, smooth, type Point } from '@/subjects/map/curves'
import { placeNames, type GroundName } from './ground-names'

const LIGHT = {
  land: '#E3ECDD',
  sea: '#BBDDE2',
  water: '#BBDDE2',
  bank: '#A6CFD6',
  park: '#D0DFC6',
  quarter: '#F4F1E6',
  road: '#FFFFFF',
  dot: '#B9C3AE',
}
const DARK: typeof LIGHT = {
  land: '#262C27',
  sea: '#1D3138',
  water: '#203A43',
  bank: '#2C4B55',
  park: '#2E3A2E',
  quarter: '#34342D',
  road: '#414840',
  dot: '#5D6659',
}

/** Farther away one sees the country, closer by the city; between them, both. */
const CITY_ZOOM = 8.75
const COAST_ZOOM = 10.5
const STREETS_ZOOM = 10.5
const STATIONS_ZOOM = 12.5
const PLACES_ZOOM = 14
const ROAD_M = 45

let groundRequest: Promise<Partial<MapGround>> | undefined
/** Without it, the drawn waters and streets still stand. */
const readKnown = (): Promise<Partial<MapGround>> => {
  groundRequest ??= mapApi.getGround().then((ground) => bodyOf<MapGround>(ground))
  groundRequest.catch(() => {
    groundRequest = undefined
  })
  return groundRequest
}

/** After a move one frame too many comes, maybe when the map has gone already. */
const { _redraw } = L.Canvas.prototype as unknown as { _redraw: () => void }
L.Canvas.include({
  _redraw(this: { _ctx?: unknown }) {
    if (this._ctx) _redraw.call(this)
  },
})

type Layers = [L.FeatureGroup, L.LayerGroup, L.LayerGroup, L.LayerGroup, L.LayerGroup, L.LayerGroup, L.LayerGroup]

const metresAPixel = (zoom: number, latitude: number) => (156_543 * Math.cos((latitude * Math.PI) / 180)) / 2 ** zoom

/** `taken` tells where pins stand, so that no name lies beneath them. */
export function drawGround(map: L.Map, isDark: boolean, taken: () => L.Bounds[]) {
  const colours = isDark ? DARK : LIGHT
  const tongue = currentLocale.value === ENGLISH ? 1 : 0
  const pane = 'ground'
  if (!map.getPane(pane)) map.createPane(pane).style.zIndex = '200'
  const renderer = L.canvas({ pane, padding: 0.6 })
  const flat = { pane, renderer, interactive: false }
  const [land, country, districts, city, streets, stops, places] = Array.from({ length: 7 }, () => L.featureGroup()) as Layers
  const names: GroundName[] = []
  /** Lines as wide as in the world, but never too thin to be seen. */
  const wide: { line: L.Polyline; metres: number; least: number }[] = []

  const shape = (layer: L.LayerGroup, points: Point[], fillColor: string, edge?: string) =>
    L.polygon(points, { ...flat, stroke: !!edge, color: edge, weight: 2, fillColor, fillOpacity: 1 }).addTo(layer)
  const stroke = (layer: L.LayerGroup, points: Point[], color: string, metres: number, least: number) =>
    wide.push({ line: L.polyline(points, { ...flat, color, lineCap: 'round' }).addTo(layer), metres, least })

  coast.forEach((ring) => shape(land, ring, colours.land, colours.bank))
  for (const { name, course } of GREAT_RIVERS) {
    const points = smooth(pointsOf(course))
    L.polyline(points, { ...flat, color: colours.bank, weight: 2 }).addTo(country)
    names.push({ text: name[tongue], at: points[Math.floor(points.length * 0.55)]!, kind: 'water', from: 4.5, until: CITY_ZOOM })
  }

  for (const { lakes, parks, roads, rivers, metro } of CITY_GROUNDS) {
    for (const { name, edge } of parks) {
      const park = shape(city, smooth(pointsOf(edge), true), colours.park)
      const { lat, lng } = park.getBounds().getCenter()
      if (name) names.push({ text: name[tongue], at: [lat, lng], kind: 'park', from: 12.5 })
    }
    roads.forEach((road) => stroke(streets, smooth(pointsOf(road)), colours.road, ROAD_M, 2))
    for (const { name, width, course } of rivers) {
      const points = smooth(pointsOf(course))
      stroke(city, points, colours.bank, width * 1.15, 3)
      stroke(city, points, colours.water, width, 2)
      for (const part of [0.25, 0.5, 0.75])
        names.push({ text: name[tongue], at: points[Math.floor(points.length * part)]!, kind: 'water', from: width > 100 ? 10.5 : 12.5 })
    }
    for (const { name, shore, open } of lakes) {
      const lake = shape(city, smooth(pointsOf(shore), true), colours.water, open ? undefined : colours.bank)
      const { lat, lng } = lake.getBounds().getCenter()
      if (name) names.push({ text: name[tongue], at: [lat, lng], kind: 'water', from: 11 })
    }
    for (const { colour, course } of metro)
      L.polyline(pointsOf(course), { ...flat, color: colour, weight: 2, opacity: 0.35 }).addTo(streets)
  }

  let isGone = false
  void readKnown().then(
    ({ quarters = [], stations = [], places: others = [] }) => {
      if (isGone) return
      for (const { name, lat, lng, radius } of quarters) {
        const area = L.circle([lat, lng], { ...flat, radius: radius * 0.8, stroke: false, fillColor: colours.quarter, fillOpacity: 1 })
        area.addTo(districts).bringToBack()
        names.push({ text: name, at: [lat, lng], kind: 'quarter', from: 11, until: 15.5 })
      }
      const dot = (layer: L.LayerGroup, lat: number, lng: number, color: string) =>
        L.circleMarker([lat, lng], { ...flat, radius: 3, color, weight: 1.5, fillColor: colours.road, fillOpacity: 1 }).addTo(layer)
      for (const { name, lat, lng } of stations) {
        dot(stops, lat, lng, colours.bank)
        names.push({ text: name, at: [lat, lng], kind: 'station', from: 13.5 })
      }
      for (const { name, lat, lng } of others) {
        dot(places, lat, lng, colours.dot)
        names.push({ text: name, at: [lat, lng], kind: 'place', from: 15 })
      }
      show()
    },
    () => {},
  )

  const nameLayer = L.layerGroup().addTo(map)
  const toggle = (layer: L.LayerGroup, isShown: boolean) => (isShown ? layer.addTo(map) : layer.remove())
  function show() {
    const zoom = map.getZoom()
    const isCity = zoom >= CITY_ZOOM
    toggle(land, zoom < COAST_ZOOM)
    if (zoom < COAST_ZOOM) land.bringToBack()
    toggle(country, !isCity)
    // First, so that its waters and parks lie on them.
    toggle(districts, isCity)
    toggle(city, isCity)
    toggle(streets, zoom >= STREETS_ZOOM)
    toggle(stops, zoom >= STATIONS_ZOOM)
    toggle(places, zoom >= PLACES_ZOOM)
    map.getContainer().style.background = zoom < COAST_ZOOM ? colours.sea : colours.land
    const scale = metresAPixel(zoom, map.getCenter().lat)
    if (isCity) wide.forEach(({ line, metres, least }) => line.setStyle({ weight: Math.max(least, metres / scale) }))
    placeNames(map, names, nameLayer, taken())
  }
  map.on('moveend', show)
  show()
  return {
    show,
    remove() {
      isGone = true
      map.off('moveend', show)
      for (const layer of [land, country, districts, city, streets, stops, places, nameLayer]) layer.remove()
      renderer.remove()
    },
  }
}
