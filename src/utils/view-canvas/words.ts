/** What a pen can be told. Both sides know each word by its place in these lists. */
export const TRAITS = [
  'fillStyle',
  'strokeStyle',
  'lineWidth',
  'lineCap',
  'lineJoin',
  'miterLimit',
  'lineDashOffset',
  'font',
  'textAlign',
  'textBaseline',
  'globalAlpha',
  'globalCompositeOperation',
  'shadowBlur',
  'shadowColor',
  'shadowOffsetX',
  'shadowOffsetY',
] as const
/** The first ones turn and stretch: what follows is as exact as their numbers. */
export const TURNS = ['scale', 'rotate', 'translate', 'transform', 'setTransform'] as const
export const CALLS = [
  ...TURNS,
  'save',
  'restore',
  'beginPath',
  'closePath',
  'moveTo',
  'lineTo',
  'quadraticCurveTo',
  'bezierCurveTo',
  'arc',
  'arcTo',
  'ellipse',
  'rect',
  'fill',
  'stroke',
  'clip',
  'fillRect',
  'strokeRect',
  'clearRect',
  'fillText',
  'strokeText',
  'setLineDash',
  'drawImage',
] as const
export const WORDS = [...TRAITS, ...CALLS] as const

/** A word is written as its place times this, plus the number of values that follow. */
export const STEP = 10

/** Values that are no numbers or texts. */
export interface Gradient {
  /** Two points, or two points with their radius. */
  of: number[]
  /** Where each colour stands, from 0 to 1, and the colour, by turns. */
  stops: (number | string)[]
}

/** A picture by its address, or a sheet with what was newly drawn on it, or all of it: then it begins empty. */
export type Source = [id: number, address: string] | [id: number, width: number, height: number, notes: unknown[], isWhole: boolean]
/** What is newly drawn on a canvas, and the pictures that it needs and the view doesn't have. */
export interface Frame {
  selector: string
  notes: unknown[]
  sources: Source[]
  /** It begins empty, at this size. */
  size?: [width: number, height: number]
}
