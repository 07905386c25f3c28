/**
 * Judges what a member does in a level: each kind of answer has a rule, which says how an event strikes it.
 *   const { state, matched, win, failed, feedback } = brainJudge(level, state, { type: 'tap', id: 'whale' })
 * The state that it is given stays as it was.
 */
import type { TextKey } from '@/utils/i18n'
import { BRAIN_ELEMENT_KINDS, type BrainAnswerKind, type BrainElement, type BRAIN_LEVEL_TYPES } from './vocabulary'

export type BrainWay = 'left' | 'right' | 'up' | 'down'

/**
 * One flat shape serves all kinds. A rule reads the fields that it knows and sets its own
 * defaults, so a field that its kind does not use has no effect.
 */
export interface BrainAnswer {
  kind: BrainAnswerKind
  /** The target is a marked word of the prompt, nothing in the scene. */
  inline?: boolean
  /**
   * What must be tapped, pressed or slid, or the thing on which another is dropped.
   */
  targetId?: string
  /**
   * The thing that is dragged or swiped. A swipe rule without it takes a swipe on anything.
   */
  id?: string
  /**
   * Their order matters to `tap_sequence`; the other rules treat them as a set.
   */
  ids?: string[]
  pairs?: { id: string; targetId: string }[]
  dir?: BrainWay
  count?: number
  /** One tap more than `count` fails the level. */
  exact?: boolean
  /**
   * Measured against the `elapsed` of the level, so the clock starts with the level and not with
   * the first tap.
   */
  within_seconds?: number
  after_seconds?: number
  seconds?: number
  /**
   * In milliseconds, unlike the other times here.
   */
  min_ms?: number
  shake_count?: number
  sliderId?: string
  /**
   * On the slider's scale from 0 to 100; 0 if left out.
   */
  value?: number
  tolerance?: number
  /** What may be typed. */
  accept?: string[]
  /** How the switches must stand. */
  on?: boolean
}

export interface BrainLevel {
  /** Its place, from 1 on. */
  id: number
  /**
   * Says nothing to the judge, which picks its rule by `answer.kind`.
   */
  type: (typeof BRAIN_LEVEL_TYPES)[keyof typeof BRAIN_LEVEL_TYPES]
  promptKey: TextKey
  hintKey: TextKey
  /** The marked words of the prompt, as answers name them in each language. */
  words: string[]
  scene: {
    /** Later ones lie on top. */
    items: BrainElement[]
    /** A switch turns those beside it as well. */
    flipNeighbors?: boolean
  }
  answer: BrainAnswer
}

/**
 * Everything that an attempt has gathered so far. Rules share these fields, and each uses the few
 * it needs. A new field that holds an array or an object must also be copied in `brainJudge`, or
 * rules would write into the caller's state.
 */
export interface BrainLevelState {
  levelId: number
  /** The seconds that were counted in this level. */
  elapsed: number
  /**
   * Taps on the right target; others do not raise it.
   */
  count: number
  done: string[]
  /**
   * The index in `ids` of the tap that is due next.
   */
  seqIndex: number
  shakeCount: number
  /**
   * Null until a slider has moved. This keeps a wanted value of 0 from counting as met before
   * anyone touches it.
   */
  value: number | null
  /**
   * By the id of the item; true is on.
   */
  switches: Record<string, boolean>
  /** On what each thing was dropped. */
  drops: Record<string, string>
  failed: boolean
  win: boolean
  /**
   * Counts the feedback 'wrong' and 'early'. 'need_more' and 'over' do not raise it.
   */
  wrong: number
}

/**
 * The `seconds` of a tick and the `count` of a shake are totals so far, not steps: the judge keeps
 * the largest that it has seen, so one that comes twice or late does no harm.
 */
export type BrainEvent =
  | { type: 'tap'; id: string }
  | { type: 'longpress' | 'hold'; id: string; ms: number }
  | { type: 'drop'; id: string; targetId?: string; outside: boolean }
  | { type: 'swipe'; id: string; dir: BrainWay }
  | { type: 'shake'; count: number }
  | { type: 'multi'; count: number; ids: string[] }
  | { type: 'multi_spread'; count?: number }
  | { type: 'input'; value: string }
  | { type: 'set_value'; id: string; value: number }
  | { type: 'tick'; seconds: number }
  /** No tap has come for a moment. */
  | { type: 'settle' }

/**
 * 'need_more' is a right start that fell short, 'early' the right tap too soon, 'over' the tap
 * that went past an exact count. 'failed' is also the reply to whatever follows a fail.
 */
export type BrainFeedback = 'win' | 'progress' | 'wrong' | 'need_more' | 'early' | 'over' | 'failed'

/**
 * Starts a level afresh. Switches take their position from the scene, and one without `on` starts
 * off.
 */
export function brainNewLevelState({ id, scene }: BrainLevel): BrainLevelState {
  const switches = scene.items.filter(({ kind }) => kind === BRAIN_ELEMENT_KINDS.SWITCH).map((item) => [item.id, item.on === true] as const)
  return {
    levelId: id,
    elapsed: 0,
    count: 0,
    done: [],
    seqIndex: 0,
    shakeCount: 0,
    value: null,
    switches: Object.fromEntries(switches),
    drops: {},
    failed: false,
    win: false,
    wrong: 0,
  }
}

/** Writes into its state, and says how the event struck the answer; an event that means nothing to it gets no answer. */
type Rule = (state: BrainLevelState, answer: BrainAnswer, event: BrainEvent) => BrainFeedback | undefined

const winIf = (isRight: boolean, otherwise: BrainFeedback = 'wrong'): BrainFeedback => (isRight ? 'win' : otherwise)
/**
 * The edge counts: for a value of 50 with a tolerance of 6, both 44 and 56 are right.
 */
const within = (value: number | null, { value: wantedValue = 0, tolerance = 0 }: BrainAnswer) =>
  value !== null && Math.abs(value - wantedValue) <= tolerance
/**
 * Keeps a thumb that was pulled past the end on the scale, so -3 becomes 0.
 */
const clamped = (value: number) => Math.min(100, Math.max(0, value))
/**
 * Drops spaces inside the text too, so '3 ducks' and '3ducks ' compare as equal. Upper and lower
 * case still differ.
 */
const plain = (text: string) => text.replace(/\s/g, '')

const swiped: Rule = (_, { id, dir }, event) => (event.type === 'swipe' ? winIf(event.dir === dir && (!id || event.id === id)) : undefined)

/**
 * The record is typed by kind, so a new kind does not compile until it has a rule. When a rule
 * runs, `brainJudge` has already copied the state, taken over the time and turned the switches.
 */
const RULES: Record<BrainAnswerKind, Rule> = {
  tap: (_, { targetId }, event) => (event.type === 'tap' ? winIf(event.id === targetId) : undefined),

  tap_count(state, { targetId, count = 1, exact, within_seconds }, event) {
    // An exact count can't win on the tap itself, as one more might follow. It waits for the
    // pause, and before the count is reached a pause is mere progress.
    if (event.type === 'settle') return exact ? winIf(state.count === count, 'progress') : undefined
    // Time is up once `elapsed` is greater than the limit: with 12 seconds, a tick at 12 passes
    // and one at 13 fails. The rule returns nothing here, and `brainJudge` turns the fail into
    // feedback.
    if (event.type === 'tick') state.failed = !!within_seconds && state.count < count && state.elapsed > within_seconds
    if (event.type !== 'tap') return undefined
    if (event.id !== targetId) return 'wrong'
    state.count++
    if (!exact) return winIf(state.count >= count, 'progress')
    state.failed = state.count > count
    return state.failed ? 'over' : 'progress'
  },

  tap_all(state, { ids = [] }, event) {
    if (event.type !== 'tap') return undefined
    if (!ids.includes(event.id)) return 'wrong'
    // A second tap on the same thing is no mistake, but is not stored twice.
    if (!state.done.includes(event.id)) state.done.push(event.id)
    return winIf(
      ids.every((id) => state.done.includes(id)),
      'progress',
    )
  },

  tap_sequence(state, { ids = [] }, event) {
    if (event.type !== 'tap') return undefined
    const isNext = event.id === ids[state.seqIndex]
    // A wrong tap starts the row over, but a tap on the first thing is itself the first step. With
    // a, b, c: after a, b the index is 2; a second a is wrong and sets it to 1, so b, c still
    // finish the row.
    state.seqIndex = isNext ? state.seqIndex + 1 : event.id === ids[0] ? 1 : 0
    return isNext ? winIf(state.seqIndex >= ids.length, 'progress') : 'wrong'
  },

  long_press(_, { targetId, min_ms = 0 }, event) {
    if (event.type !== 'longpress') return undefined
    // Without a `targetId` a press on anything will do, and its length alone decides.
    return targetId && event.id !== targetId ? 'wrong' : winIf(event.ms >= min_ms, 'need_more')
  },
  hold: (_, { min_ms = 0 }, event) => (event.type === 'hold' ? winIf(event.ms >= min_ms, 'need_more') : undefined),

  drag_drop: (_, { id, targetId }, event) =>
    event.type === 'drop' ? winIf(event.id === id && event.targetId === targetId && !event.outside) : undefined,
  drag_drop_all(state, { pairs = [] }, event) {
    if (event.type !== 'drop') return undefined
    // Looks for the pair as a whole, so a right thing on another's target is wrong.
    const pair = pairs.find(({ id, targetId }) => id === event.id && targetId === event.targetId)
    if (!pair || event.outside) return 'wrong'
    // Stays noted through later wrong drops, so pairs may be completed in any order.
    state.drops[pair.id] = pair.targetId
    return winIf(
      pairs.every(({ id, targetId }) => state.drops[id] === targetId),
      'progress',
    )
  },
  drag_out: (_, { id }, event) => (event.type === 'drop' ? winIf(event.id === id && event.outside) : undefined),

  swipe: swiped,
  swipe_from: swiped,

  shake(state, { count = 1 }, event) {
    if (event.type !== 'shake') return undefined
    // Takes the larger total, so the count never falls.
    state.shakeCount = Math.max(state.shakeCount, event.count)
    return winIf(state.shakeCount >= count, 'progress')
  },
  shake_then_tap(state, { shake_count = 1, targetId }, event) {
    if (event.type === 'shake') {
      // However many shakes there are, they do not win; the tap has to come after them.
      state.shakeCount = Math.max(state.shakeCount, event.count)
      return 'progress'
    }
    if (event.type !== 'tap') return undefined
    return state.shakeCount < shake_count ? 'need_more' : winIf(event.id === targetId)
  },

  // Further fingers do no harm. With no `ids`, the number of fingers alone decides.
  multi_touch: (_, { count = 2, ids = [] }, event) =>
    event.type === 'multi' ? winIf(event.count >= count && ids.every((id) => event.ids.includes(id)), 'need_more') : undefined,
  multi_spread: (_, { count = 2 }, event) => (event.type === 'multi_spread' ? winIf((event.count ?? 2) >= count, 'need_more') : undefined),

  input(_, { accept = [] }, event) {
    if (event.type !== 'input') return undefined
    const typed = plain(event.value)
    // An empty entry is refused before the comparison, so it is wrong whatever `accept` holds.
    return winIf(!!typed && accept.some((text) => plain(text) === typed))
  },

  wait(state, { seconds = 5 }, event) {
    // Time that passes is what wins here. A touch is wrong but does not set the clock back: after
    // a tick at 4 and a tap, the tick at 5 still wins.
    if (event.type === 'tick') return winIf(state.elapsed >= seconds, 'progress')
    return ['tap', 'longpress', 'hold', 'drop', 'swipe'].includes(event.type) ? 'wrong' : undefined
  },
  tap_after(state, { targetId, after_seconds = 3 }, event) {
    if (event.type === 'tick') return 'progress'
    if (event.type !== 'tap') return undefined
    // The right target too soon is 'early', which counts as a wrong try just like a tap elsewhere.
    // The threshold itself is late enough.
    return event.id === targetId ? winIf(state.elapsed >= after_seconds, 'early') : 'wrong'
  },

  slider(state, answer, event) {
    if (event.type !== 'set_value') return undefined
    state.value = clamped(event.value)
    // Each reported value is judged at once, so one outside the tolerance counts as a wrong try.
    return winIf(event.id === answer.targetId && within(state.value, answer))
  },
  slider_then_tap(state, answer, event) {
    if (event.type === 'set_value') {
      // Moving the slider is never wrong here, as the tap is what settles the matter.
      state.value = clamped(event.value)
      return 'progress'
    }
    if (event.type !== 'tap') return undefined
    // Before the slider stands right, even a tap on the right target gets 'need_more'.
    return within(state.value, answer) ? winIf(event.id === answer.targetId) : 'need_more'
  },

  toggle_all(state, { ids = [], on = true }, event) {
    if (event.type !== 'tap') return undefined
    // The tapped switch has turned by now, so this sees the new positions. A switch outside `ids`
    // is a wrong tap, though it turns all the same.
    return ids.includes(event.id)
      ? winIf(
          ids.every((id) => state.switches[id] === on),
          'progress',
        )
      : 'wrong'
  },
}

/** Turns a switch, and in some levels those on both sides of it. */
function turnSwitch({ switches }: BrainLevelState, { items, flipNeighbors }: BrainLevel['scene'], id: string) {
  // Neighbours go by `x`, not by their order in the scene. `filter` makes a new array, so the sort
  // leaves the stacking order of `items` alone.
  const row = items.filter(({ kind }) => kind === BRAIN_ELEMENT_KINDS.SWITCH).sort((one, other) => one.x - other.x)
  const place = row.findIndex((item) => item.id === id)
  if (place < 0) return
  // At the left end `place - 1` is -1, which `slice` would count from the back; `Math.max`
  // prevents that, and index 0 gives the first two. Past the right end `slice` simply stops.
  const turned = flipNeighbors ? row.slice(Math.max(0, place - 1), place + 2) : [row[place]!]
  for (const item of turned) switches[item.id] = !switches[item.id]
}

export interface BrainVerdict {
  state: BrainLevelState
  /** The answer reacted to the event. */
  matched: boolean
  /**
   * True for the winning event alone. A later event gets false while `state.win` stays true, so a
   * caller can't count one win twice.
   */
  win: boolean
  failed: boolean
  feedback: BrainFeedback | ''
}

/**
 * Works on a copy of the state, lets the rule for the answer's kind write into it, and then sets
 * the outcome. With any argument missing, the last state comes back as it is.
 */
export function brainJudge(level?: BrainLevel, last?: BrainLevelState, event?: BrainEvent): BrainVerdict {
  if (!level || !last || !event) return { state: last!, matched: false, win: false, failed: false, feedback: '' }
  // A spread copies one level deep, so the array and the two records that rules write into need
  // copies of their own.
  const state: BrainLevelState = { ...last, done: [...last.done], switches: { ...last.switches }, drops: { ...last.drops } }
  const { failed, win } = state
  // A finished level takes no more events: nothing is counted or turned, and the old outcome is
  // repeated as feedback.
  if (win || failed) return { state, matched: false, win: false, failed, feedback: failed ? 'failed' : 'win' }

  // Must come before the rule, which compares `elapsed` with its limits. A late tick with a
  // smaller number can't turn the time back.
  if (event.type === 'tick') state.elapsed = Math.max(state.elapsed, event.seconds)
  // Also before the rule, since `toggle_all` judges the positions after the tap. An id that is no
  // switch changes nothing.
  if (event.type === 'tap') turnSwitch(state, level.scene, event.id)
  const feedback = RULES[level.answer.kind](state, level.answer, event)
  state.win = feedback === 'win'
  if (!state.failed && (feedback === 'wrong' || feedback === 'early')) state.wrong++
  // A rule can fail a level without feedback, as `tap_count` does when time runs out; `failed` is
  // then the feedback, while `matched` stays false.
  return { state, matched: !!feedback, win: state.win, failed: state.failed, feedback: feedback ?? (state.failed ? 'failed' : '') }
}
