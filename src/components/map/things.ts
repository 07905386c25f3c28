/** What a map shows, on the web and in mini programs alike. */
import type { Coordinates } from '@/utils/location'

export interface MapPlace extends Coordinates {
  id: number
  name: string
  /** Stands on its pin: 1, 2, 3 … */
  mark?: string | number
  /** In place of a pin, so many px wide. */
  picture?: string
  size?: number
  /** Higher ones cover lower ones. */
  level?: number
  /** On its name alone, in place of a pin. */
  plate?: boolean
  /** What it says when it is chosen, if that is more than its name. */
  callout?: MapCallout
}
export interface MapCallout {
  text: string
  ink: string
  ground: string
  fontSize: number
}

export interface MapLine {
  points: Coordinates[]
  colour?: string
  width?: number
  /** Shows which way it goes. */
  arrows?: boolean
  dotted?: boolean
}

/** Ground that belongs to somebody, or within reach of a place: what `points` enclose, or a circle around the only one. */
export interface MapArea {
  points: Coordinates[]
  /** In metres. */
  radius?: number
  colour?: string
  /** In px, of its border. */
  width?: number
  /** Its ground, where that is not the colour of its border. */
  fill?: string
  /** Weaker ones are paler: from 0 to 1. */
  strength?: number
}

/** Glides from place to place. */
export interface MapMover extends Coordinates {
  picture?: string
  /** The way behind it, drawn up to where it is: then it comes in steps so small that nothing has to glide. */
  trail?: MapLine
}

export const MAP_GREEN = '#0E6B5B'
const AREA_STRENGTH = 0.35
/** As both kinds of map read it: #RRGGBBAA. */
export const fillOf = ({ colour = MAP_GREEN, fill = colour, strength = AREA_STRENGTH }: MapArea): string =>
  fill.slice(0, 7) +
  Math.round(255 * strength)
    .toString(16)
    .padStart(2, '0')

/** Names of more pins would hide the map. */
export const MOST_NAMED = 6
