/** Names on the ground: those that fit, without one lying on another. */
import L from 'leaflet'
import type { Point } from '@/subjects/map/curves'

export interface GroundName {
  text: string
  at: Point
  /** What matters more comes first. */
  kind: 'quarter' | 'water' | 'park' | 'station' | 'place'
  from: number
  until?: number
}

const RANKS: GroundName['kind'][] = ['quarter', 'water', 'park', 'station', 'place']
const LETTER = 12
const LINE = 16

/** Chinese characters are as wide as high, others half of that. */
const widthOf = (text: string) => [...text].reduce((sum, letter) => sum + (letter > '⺀' ? LETTER : LETTER / 2), 0)

export function placeNames(map: L.Map, names: GroundName[], layer: L.LayerGroup, taken: L.Bounds[]): void {
  const [zoom, view] = [map.getZoom(), map.getBounds()]
  const boxes = [...taken]
  layer.clearLayers()
  const shown = names.filter(({ at, from, until = 99 }) => zoom >= from && zoom < until && view.contains(at))
  for (const { text, at, kind } of shown.sort((one, other) => RANKS.indexOf(one.kind) - RANKS.indexOf(other.kind))) {
    // Beside a dot, not on it.
    const below = kind === 'station' || kind === 'place' ? LINE : 0
    const middle = map.latLngToContainerPoint(at).add([0, below])
    const half = L.point(widthOf(text) / 2 + 4, LINE / 2)
    const box = L.bounds(middle.subtract(half), middle.add(half))
    if (boxes.some((other) => other.intersects(box))) continue
    boxes.push(box)
    const words = document.createElement('span')
    words.textContent = text
    const icon = L.divIcon({ className: `ground-name is-${kind}`, html: words, iconSize: [0, 0], iconAnchor: [0, -below] })
    L.marker(at, { icon, interactive: false, keyboard: false, zIndexOffset: -10_000 }).addTo(layer)
  }
}
