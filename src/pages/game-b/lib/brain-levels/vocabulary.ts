/** The words in which the scenes of the brain levels are written: kinds of levels, of things in them, and of right answers. */

export const BRAIN_LEVEL_TYPES = {
  TAP: 'tap',
  COUNT: 'count',
  ORDER: 'order',
  DRAG: 'drag',
  DRAG_OUT: 'dragout',
  SWIPE: 'swipe',
  SHAKE: 'shake',
  MULTI: 'multi',
  INPUT: 'input',
  WAIT: 'wait',
  LONG_PRESS: 'longpress',
  HOLD: 'hold',
  SLIDER: 'slider',
  TOGGLE: 'toggle',
  COMBO: 'combo',
} as const

export const BRAIN_ELEMENT_KINDS = {
  BLANK: 'blank',
  TOKEN: 'token',
  WORD: 'word',
  ZONE: 'zone',
  SWITCH: 'switch',
  SLIDER: 'slider',
  BUTTON: 'button',
} as const

export const BRAIN_ANSWER_KINDS = [
  'tap',
  'tap_count',
  'tap_all',
  'tap_sequence',
  'long_press',
  'hold',
  'drag_drop',
  'drag_drop_all',
  'drag_out',
  'swipe',
  'swipe_from',
  'shake',
  'shake_then_tap',
  'multi_touch',
  'multi_spread',
  'input',
  'wait',
  'tap_after',
  'slider',
  'slider_then_tap',
  'toggle_all',
] as const

export type BrainAnswerKind = (typeof BRAIN_ANSWER_KINDS)[number]

export interface BrainElement {
  /** Of its own within the level. */
  id: string
  kind: (typeof BRAIN_ELEMENT_KINDS)[keyof typeof BRAIN_ELEMENT_KINDS]
  /** Its middle and its size, in percent of the scene. */
  x: number
  y: number
  w: number
  h: number
  icon?: string
  text?: string
  /** Of a switch. */
  on?: boolean
  /** Of a slider, from 0 to 100. */
  value?: number
  /** How much larger than usual it is drawn. */
  scale?: number
  /** In degrees. */
  rotate?: number
  draggable?: boolean
  /** It stands back, moves a little, or can't be seen: it takes hits all the same. */
  dim?: boolean
  anim?: boolean
  hidden?: boolean
}
type Extra = Partial<BrainElement>

const { BLANK, TOKEN, WORD, ZONE, SWITCH, SLIDER, BUTTON } = BRAIN_ELEMENT_KINDS

export const brainBlank = (extra: Extra = {}): BrainElement => ({ id: 'blank', kind: BLANK, x: 50, y: 50, w: 100, h: 100, ...extra })
export const brainToken = (id: string, icon: string, x: number, y: number, extra: Extra = {}): BrainElement => ({
  id,
  kind: TOKEN,
  icon,
  x,
  y,
  w: 22,
  h: 22,
  ...extra,
})
export const brainWord = (id: string, text: string, x: number, y: number, extra: Extra = {}): BrainElement => ({
  id,
  kind: WORD,
  text,
  x,
  y,
  w: 20,
  h: 18,
  ...extra,
})
export const brainZone = (id: string, x: number, y: number, extra: Extra = {}): BrainElement => ({
  id,
  kind: ZONE,
  x,
  y,
  w: 24,
  h: 24,
  ...extra,
})
export const brainSwitch = (id: string, on: boolean, x: number, extra: Extra = {}): BrainElement => ({
  id,
  kind: SWITCH,
  on,
  x,
  y: 50,
  w: 16,
  h: 24,
  ...extra,
})
export const brainSlider = (id: string, value: number, x: number, y: number, extra: Extra = {}): BrainElement => ({
  id,
  kind: SLIDER,
  value,
  x,
  y,
  w: 56,
  h: 12,
  ...extra,
})
export const brainButton = (id: string, icon: string, x: number, y: number, extra: Extra = {}): BrainElement => ({
  id,
  kind: BUTTON,
  icon,
  x,
  y,
  w: 26,
  h: 20,
  ...extra,
})

/** The topmost thing at a point; nothing hits the blank ground. */
export const elementAt = (items: readonly BrainElement[], x: number, y: number): BrainElement | undefined =>
  [...items]
    .reverse()
    .find(({ kind, w = 20, h = 20, ...item }) => kind !== BLANK && Math.abs(x - item.x) <= w / 2 && Math.abs(y - item.y) <= h / 2)
