/** The levels in their order, the easiest first. */
import type { BrainAnswer, BrainLevel } from './judge'
import { LEVEL_TEXTS, markedIn } from './level-texts'
import { brainSwitch, brainToken, type BrainElement } from './vocabulary'

/** A thing at its usual size. */
const thing = (id: string, icon: string, x: number, y: number, more?: Partial<BrainElement>) =>
  brainToken(id, icon, x, y, { scale: 1.5, ...more })

const level = (
  type: BrainLevel['type'],
  name: keyof typeof LEVEL_TEXTS,
  items: BrainElement[],
  answer: BrainAnswer,
  scene?: Partial<BrainLevel['scene']>,
): Omit<BrainLevel, 'id'> => ({
  type,
  promptKey: `brainLevels.${name}.ask`,
  hintKey: `brainLevels.${name}.hint`,
  words: markedIn(LEVEL_TEXTS[name].ask[0]),
  scene: { items, ...scene },
  answer,
})

export const BRAIN_LEVELS: BrainLevel[] = [
  level(
    'tap',
    'heaviest',
    [
      thing('bee', 'honeybee', 26, 34, { scale: 2.4, w: 36, h: 36 }),
      thing('whale', 'whale', 74, 28, { scale: 1 }),
      thing('rabbit', 'zodiac_rabbit', 62, 70, { scale: 2, w: 30, h: 30 }),
    ],
    { kind: 'tap', targetId: 'whale' },
  ),
  level('count', 'knock', [thing('door', 'door', 50, 48, { scale: 3, w: 44, h: 50 })], { kind: 'tap_count', targetId: 'door', count: 3 }),
  level(
    'drag',
    'hungry',
    [
      thing('duckling', 'chick', 50, 32, { scale: 2.2, w: 34, h: 34 }),
      thing('corn', 'corn', 24, 76, { draggable: true }),
      thing('ball', 'football', 76, 76, { draggable: true }),
    ],
    { kind: 'drag_drop', id: 'corn', targetId: 'duckling' },
  ),
  level(
    'tap',
    'fruit',
    [
      thing('banana', 'banana', 20, 28),
      thing('car', 'car', 50, 28),
      thing('grapes', 'grapes', 80, 28),
      thing('bell', 'bell', 20, 72),
      thing('strawberry', 'strawberry', 50, 72),
      thing('key', 'key', 80, 72),
    ],
    { kind: 'tap_all', ids: ['banana', 'grapes', 'strawberry'] },
  ),
  level('toggle', 'lightsOut', [brainSwitch('left', true, 22), brainSwitch('middle', false, 50), brainSwitch('right', true, 78)], {
    kind: 'toggle_all',
    ids: ['left', 'middle', 'right'],
    on: false,
  }),
].map((row, index) => ({ id: index + 1, ...row }))

/** Whatever else is asked for is no level. */
export const brainLevelOf = (id: number): BrainLevel | undefined => BRAIN_LEVELS.find((level) => level.id === id)
