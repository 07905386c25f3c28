/** The levels in their order, the easiest first. */
import type { BrainAnswer, BrainLevel } from './judge'
import { LEVEL_TEXTS, markedIn } from './level-texts'
import { brainBlank, brainButton, brainSlider, brainSwitch, brainToken, brainWord, type BrainElement } from './vocabulary'

/**
 * Fields that replace or add to what a helper sets; they are spread last, so they win.
 */
type More = Partial<BrainElement>

/** A thing at its usual size, and a large one. */
const thing = (id: string, icon: string, x: number, y: number, more?: More) => brainToken(id, icon, x, y, { scale: 1.8, ...more })
/**
 * Its size and its `w` and `h` go through `thing` as extras and so replace the usual scale. Each
 * can be overridden alone: the rabbit of the first level asks for a scale of 2 and still keeps a
 * `w` and `h` of 40.
 */
const large = (id: string, icon: string, x: number, y: number, more?: More) => thing(id, icon, x, y, { scale: 2.9, w: 40, h: 40, ...more })
/**
 * All numbers lie in one row at a `y` of 30, so only `x` differs. The id is apart from the text:
 * the answer names 'three', while the scene shows −3. Each of them can be dragged, so the wrong
 * ones can be tried too and do not give the answer away.
 */
const number = (id: string, text: string, x: number) => brainWord(id, text, x, 30, { scale: 1.7, draggable: true })

/**
 * Puts together a level without its id, which comes from its place in the list. Both text keys are
 * built from `name`, so a level and its texts can't drift apart. `words` is read from the Chinese
 * question, whatever language is shown, because inline answers are spelled that way: 'moon' gets
 * ['月亮'], and a question without marks gets an empty list. `scene` adds settings such as
 * `flipNeighbors` to the items.
 */
const level = (
  type: BrainLevel['type'],
  name: keyof typeof LEVEL_TEXTS,
  answer: BrainAnswer,
  items: BrainElement[],
  scene?: Partial<BrainLevel['scene']>,
): Omit<BrainLevel, 'id'> => ({
  type,
  promptKey: `brainLevels.${name}.ask`,
  hintKey: `brainLevels.${name}.hint`,
  words: markedIn(LEVEL_TEXTS[name].ask[0]),
  scene: { items, ...scene },
  answer,
})

/**
 * Spaces are dropped before the comparison, so '3 people' also covers '3people', and '3 个人' is
 * covered by '3个人'. Nothing else is evened out: capitals, the wide digit and the Chinese numeral
 * each need an entry of their own.
 */
const THREE_PEOPLE = ['3', '３', '三', '三个', '三个人', '三人', '3个', '3个人', '3人', 'three', 'Three', '3 people']

/**
 * The place in the list gives the id, so moving or inserting a level renumbers all that follow.
 * Ids in an answer must match items of its own scene, except for inline ones, and need be unique
 * only there. Later items cover earlier ones, which is why the cloud comes after the sun. In
 * 'neighbours' all four switches start off: the first tap turns the first and second, a tap on the
 * fourth turns the third and fourth, and all are on. Decoys such as the ball can be dragged like
 * the right thing, so a wrong choice is possible.
 */
export const BRAIN_LEVELS: BrainLevel[] = [
  level('tap', 'heaviest', { kind: 'tap', targetId: 'whale' }, [
    large('bee', 'honeybee', 26, 34),
    thing('whale', 'whale', 74, 26, { scale: 1 }),
    large('rabbit', 'zodiac_rabbit', 64, 70, { scale: 2 }),
  ]),
  level('count', 'knock', { kind: 'tap_count', targetId: 'door', count: 3 }, [large('door', 'door', 50, 50, { scale: 3.6, w: 50, h: 70 })]),
  level('drag', 'hungry', { kind: 'drag_drop', id: 'corn', targetId: 'duckling' }, [
    large('duckling', 'chick', 50, 32),
    thing('corn', 'corn', 26, 78, { draggable: true }),
    thing('ball', 'football', 74, 78, { draggable: true }),
  ]),
  level('tap', 'fruit', { kind: 'tap_all', ids: ['banana', 'grapes', 'strawberry'] }, [
    thing('banana', 'banana', 20, 30),
    thing('car', 'car', 50, 30),
    thing('grapes', 'grapes', 80, 30),
    thing('bell', 'bell', 20, 72),
    thing('strawberry', 'strawberry', 50, 72),
    thing('key', 'key', 80, 72),
  ]),
  level('toggle', 'lightsOut', { kind: 'toggle_all', ids: ['left', 'middle', 'right'], on: false }, [
    brainSwitch('left', true, 22),
    brainSwitch('middle', false, 50),
    brainSwitch('right', true, 78),
  ]),
  level('tap', 'turtle', { kind: 'tap', targetId: 'upside' }, [
    thing('first', 'turtle', 20, 26),
    thing('second', 'turtle', 52, 34),
    thing('third', 'turtle', 82, 24),
    thing('fourth', 'turtle', 26, 72),
    thing('upside', 'turtle', 62, 74, { rotate: 180 }),
  ]),
  level('dragout', 'wolf', { kind: 'drag_out', id: 'wolf' }, [
    thing('moon', 'moon_crescent', 82, 18, { dim: true }),
    large('goat', 'zodiac_goat', 34, 46, { draggable: true }),
    thing('wolf', 'wolf', 80, 80, { draggable: true }),
  ]),
  level('tap', 'moon', { kind: 'tap', targetId: '月亮', inline: true }, [
    thing('sun', 'sun', 24, 30),
    thing('star', 'star', 74, 26),
    thing('cloud', 'cloud', 32, 74),
    thing('earth', 'earth', 76, 72),
  ]),
  level('order', 'cherries', { kind: 'tap_sequence', ids: ['sprout', 'tree', 'cherries'] }, [
    thing('cherries', 'cherries', 22, 36),
    thing('sprout', 'seedling', 52, 70),
    thing('tree', 'tree', 80, 34, { scale: 2.3 }),
  ]),
  level('longpress', 'warm', { kind: 'long_press', targetId: 'egg', min_ms: 1200 }, [
    thing('flake', 'snowflake', 18, 22, { scale: 0.8, dim: true, anim: true }),
    thing('drift', 'snowflake', 82, 34, { scale: 0.8, dim: true, anim: true }),
    large('egg', 'egg', 50, 56, { w: 50, h: 50 }),
  ]),
  level('shake', 'peach', { kind: 'shake', count: 3 }, [
    large('tree', 'tree', 50, 50, { scale: 4.6, w: 70, h: 90 }),
    thing('left', 'peach', 37, 34, { scale: 0.9, anim: true }),
    thing('top', 'peach', 54, 22, { scale: 0.9, anim: true }),
    thing('right', 'peach', 64, 42, { scale: 0.9, anim: true }),
  ]),
  level('swipe', 'cloud', { kind: 'swipe', id: 'cloud', dir: 'right' }, [
    large('sun', 'sun', 50, 44),
    large('cloud', 'cloud', 48, 54, { scale: 3, w: 46, h: 40, draggable: true }),
  ]),
  level('swipe', 'rocket', { kind: 'swipe_from', id: 'rocket', dir: 'up' }, [
    thing('star', 'star', 22, 20, { scale: 0.8, dim: true }),
    thing('moon', 'full_moon', 80, 22, { dim: true }),
    large('rocket', 'rocket', 50, 66, { rotate: -45, draggable: true }),
  ]),
  level(
    'drag',
    'homes',
    {
      kind: 'drag_drop_all',
      pairs: [
        { id: 'fish', targetId: 'water' },
        { id: 'bird', targetId: 'nest' },
        { id: 'bee', targetId: 'flower' },
      ],
    },
    [
      thing('nest', 'nest', 20, 28, { scale: 1.9, w: 28, h: 32 }),
      thing('flower', 'sunflower', 50, 28, { scale: 1.9, w: 28, h: 32 }),
      thing('water', 'wave', 80, 28, { scale: 1.9, w: 28, h: 32 }),
      thing('fish', 'tropical_fish', 20, 76, { scale: 1.3, draggable: true }),
      thing('bird', 'eagle', 50, 76, { scale: 1.3, draggable: true }),
      thing('bee', 'honeybee', 80, 76, { scale: 1.3, draggable: true }),
    ],
  ),
  level('multi', 'bothButtons', { kind: 'multi_touch', count: 2, ids: ['left', 'right'] }, [
    large('door', 'door', 50, 32),
    brainButton('left', 'red_circle', 22, 76, { scale: 1.6 }),
    brainButton('right', 'red_circle', 78, 76, { scale: 1.6 }),
  ]),
  level('multi', 'tooSmall', { kind: 'multi_spread', count: 2 }, [thing('picture', 'frame', 50, 50, { scale: 0.5 })]),
  level('input', 'fathers', { kind: 'input', accept: THREE_PEOPLE }, [
    thing('first', 'egg', 22, 50),
    thing('second', 'egg', 50, 50),
    thing('third', 'egg', 78, 50),
  ]),
  level('wait', 'asleep', { kind: 'wait', seconds: 5 }, [
    brainBlank(),
    large('duck', 'sleep', 50, 50, { scale: 3.4, w: 60, h: 60, anim: true }),
  ]),
  level('wait', 'oven', { kind: 'tap_after', targetId: 'cake', after_seconds: 5 }, [
    large('fire', 'fire', 50, 76, { scale: 1.8, anim: true }),
    large('cake', 'cake', 50, 42, { scale: 2.6, w: 44, h: 44 }),
  ]),
  level('slider', 'share', { kind: 'slider', targetId: 'knife', value: 50, tolerance: 6 }, [
    thing('dog', 'zodiac_dog', 22, 32, { scale: 1.8 }),
    thing('bread', 'bread', 50, 32),
    thing('panda', 'panda', 78, 32, { scale: 1.8 }),
    brainSlider('knife', 14, 50, 74, { w: 80, h: 26 }),
  ]),
  level('combo', 'hotFire', { kind: 'slider_then_tap', sliderId: 'heat', value: 0, tolerance: 8, targetId: 'corn' }, [
    large('corn', 'corn', 50, 34, { scale: 2 }),
    brainSlider('heat', 85, 50, 76, { w: 80, h: 26, icon: 'fire' }),
  ]),
  level('combo', 'shakeFirst', { kind: 'shake_then_tap', shake_count: 3, targetId: 'present' }, [
    large('present', 'gift', 50, 52, { scale: 3, w: 50, h: 50 }),
  ]),
  level('hold', 'holdOn', { kind: 'hold', min_ms: 2500 }, [
    brainBlank(),
    large('finger', 'point_up', 50, 54, { scale: 2.6, w: 40, h: 50 }),
  ]),
  level('count', 'sevenTaps', { kind: 'tap_count', targetId: 'egg', count: 7, exact: true }, [
    large('egg', 'egg', 50, 52, { scale: 3, w: 50, h: 60 }),
  ]),
  level('count', 'drum', { kind: 'tap_count', targetId: 'drum', count: 10, within_seconds: 12 }, [
    large('drum', 'drum', 50, 52, { scale: 3.2, w: 60, h: 60 }),
  ]),
  level(
    'toggle',
    'neighbours',
    { kind: 'toggle_all', ids: ['first', 'second', 'third', 'fourth'] },
    [brainSwitch('first', false, 14), brainSwitch('second', false, 38), brainSwitch('third', false, 62), brainSwitch('fourth', false, 86)],
    { flipNeighbors: true },
  ),
  level('count', 'tickle', { kind: 'tap_count', targetId: '兔子', count: 3, inline: true }, [
    thing('fox', 'fox', 24, 30, { scale: 1.8 }),
    thing('panda', 'panda', 74, 34, { scale: 1.8 }),
    thing('monkey', 'zodiac_monkey', 46, 74, { scale: 1.8 }),
  ]),
  level('drag', 'smallest', { kind: 'drag_drop', id: 'three', targetId: 'box' }, [
    large('box', 'box', 50, 74),
    number('seven', '7', 14),
    number('zero', '0', 38),
    number('three', '−3', 62),
    number('twelve', '12', 86),
  ]),
  level('order', 'race', { kind: 'tap_sequence', ids: ['turtle', 'rabbit', 'horse'] }, [
    thing('horse', 'zodiac_horse', 22, 46, { scale: 1.9 }),
    thing('turtle', 'turtle', 52, 64, { scale: 1.9 }),
    thing('rabbit', 'zodiac_rabbit', 80, 40, { scale: 1.9 }),
  ]),
  level('dragout', 'question', { kind: 'drag_out', id: 'question' }, [
    thing('left', 'confetti', 16, 24, { dim: true }),
    thing('right', 'confetti', 84, 24, { dim: true }),
    large('question', 'question', 50, 54, { draggable: true }),
  ]),
].map((row, index) => ({ id: index + 1, ...row }))

/** Whatever else is asked for is no level. */
export const brainLevelOf = (id: number): BrainLevel | undefined => BRAIN_LEVELS.find((level) => level.id === id)
