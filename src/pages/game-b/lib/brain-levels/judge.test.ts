/*
 * Feeds events to the judge one after another and compares its feedback with what is expected,
 * then checks the stars and points of a run, the real levels and the validator. Small helpers
 * build a level around an answer and shorten the events; each verdict's state goes into the next
 * call, as it must in play. The later tests work on the real level list, so they also guard its
 * order, its ids and its marked words.
 */
import { expect, it } from 'vitest'
import { brainValidateLevels } from './check'
import { brainJudge, brainNewLevelState, type BrainAnswer, type BrainEvent, type BrainLevel } from './judge'
import { LEVEL_TEXTS, markedIn } from './level-texts'
import { BRAIN_LEVELS } from './levels'
import { brainClearLevel, brainNewRun, brainRunScore, brainTickRun, brainTotalStars, brainUseHint } from './run'
import { brainPromptSegments } from './show'
import { BRAIN_ANSWER_KINDS, brainSwitch, brainToken } from './vocabulary'

/**
 * Borrows all but the scene and the answer from the first real level, so its id is 1. An empty
 * scene will do for most rules, as they compare the ids in events with those in the answer;
 * `toggle_all` needs real switches.
 */
const levelFor = (answer: BrainAnswer, scene?: Partial<BrainLevel['scene']>): BrainLevel => ({
  ...BRAIN_LEVELS[0]!,
  scene: { items: [], ...scene },
  answer,
})
/**
 * Plays the events in order and returns the last verdict, with all feedback joined in `said`.
 */
function play(level: BrainLevel, ...events: BrainEvent[]) {
  // A call without an event hands the state back untouched, so there is a verdict to start from.
  let verdict = brainJudge(level, brainNewLevelState(level))
  const feedbacks = events.map((event) => {
    // The next event must get the new state: the judge leaves the one it was given as it was, so
    // without this no count would ever grow.
    verdict = brainJudge(level, verdict.state, event)
    return verdict.feedback
  })
  // An event without feedback adds an empty text, which shows as two spaces in a row.
  return { ...verdict, said: feedbacks.join(' ') }
}
const tap = (id: string): BrainEvent => ({ type: 'tap', id })
/**
 * `seconds` is the time since the level began, not the time since the last tick.
 */
const tick = (seconds: number): BrainEvent => ({ type: 'tick', seconds })
/**
 * `count` is a running total as well: `shake(1)` and then `shake(2)` make two shakes, not three.
 */
const shake = (count: number): BrainEvent => ({ type: 'shake', count })
/**
 * A drop that names no target counts as one outside the picture.
 */
const drop = (id: string, targetId?: string): BrainEvent => ({ type: 'drop', id, targetId, outside: !targetId })
const slide = (id: string, value: number): BrainEvent => ({ type: 'set_value', id, value })

// Each row holds an answer, the events and the expected feedback, one word for each event. In the
// row with `within_seconds: 5`, the tick at 5 is still in time and says nothing, which gives the
// double space; the tick at 6 fails the level, and the tap after it hears 'failed' again.
it.each<[BrainAnswer, BrainEvent[], string]>([
  [{ kind: 'tap_count', targetId: 'a', count: 2 }, [tap('a'), tap('b'), tap('a')], 'progress wrong win'],
  // The exact count wins only when nothing follows; one more breaks it, and nothing counts after that.
  [
    { kind: 'tap_count', targetId: 'a', count: 1, exact: true },
    [{ type: 'settle' }, tap('a'), { type: 'settle' }],
    'progress progress win',
  ],
  [{ kind: 'tap_count', targetId: 'a', count: 1, exact: true }, [tap('a'), tap('a'), { type: 'settle' }], 'progress over failed'],
  [{ kind: 'tap_count', targetId: 'a', count: 2, within_seconds: 5 }, [tap('a'), tick(5), tick(6), tap('a')], 'progress  failed failed'],
  [{ kind: 'tap_all', ids: ['a', 'b'] }, [tap('a'), tap('a'), tap('b')], 'progress progress win'],
  // A wrong tap on the first one has begun the row anew.
  [
    { kind: 'tap_sequence', ids: ['a', 'b', 'c'] },
    [tap('a'), tap('b'), tap('a'), tap('b'), tap('c')],
    'progress progress wrong progress win',
  ],
  [{ kind: 'tap_sequence', ids: ['a', 'b'] }, [tap('a'), tap('x'), tap('b')], 'progress wrong wrong'],
  [{ kind: 'drag_out', id: 'a' }, [drop('a', 'b'), drop('a')], 'wrong win'],
  [
    {
      kind: 'drag_drop_all',
      pairs: [
        { id: 'a', targetId: 'x' },
        { id: 'b', targetId: 'y' },
      ],
    },
    [drop('b', 'y'), drop('a', 'y'), drop('a', 'x')],
    'progress wrong win',
  ],
  [
    { kind: 'shake_then_tap', shake_count: 2, targetId: 'a' },
    [shake(1), tap('a'), shake(2), tap('b'), tap('a')],
    'progress need_more progress wrong win',
  ],
  [
    { kind: 'multi_touch', ids: ['a', 'b'] },
    [
      { type: 'multi', count: 2, ids: ['a'] },
      { type: 'multi', count: 2, ids: ['b', 'a'] },
    ],
    'need_more win',
  ],
  [
    { kind: 'input', accept: ['3 ducks'] },
    [
      { type: 'input', value: ' ' },
      { type: 'input', value: '3ducks ' },
    ],
    'wrong win',
  ],
  [{ kind: 'wait' }, [tick(4), tap('a'), tick(5)], 'progress wrong win'],
  [{ kind: 'tap_after', targetId: 'a' }, [tick(2), tap('a'), tick(3), tap('a')], 'progress early progress win'],
  [
    { kind: 'slider_then_tap', sliderId: 's', value: 0, tolerance: 5, targetId: 'a' },
    [tap('a'), slide('s', 40), tap('a'), slide('s', -3), tap('a')],
    'need_more progress need_more progress win',
  ],
])('%j', (answer, events, feedback) => {
  expect(play(levelFor(answer), ...events).said).toBe(feedback)
})

// The switches are listed out of order on purpose of the check: by `x` they stand a, b, c, and
// neighbours go by that.
it('turns a tapped switch in every level, where a level says so with those beside it, and never the state that it is given', () => {
  const items = [brainSwitch('c', false, 80), brainSwitch('a', false, 20), brainSwitch('b', true, 50), brainToken('x', 'egg', 50, 90)]
  const level = levelFor({ kind: 'toggle_all', ids: ['a', 'b'] }, { items, flipNeighbors: true })
  const before = brainNewLevelState(level)
  // A tap on a, at the left end, turns a and b: a goes on, b goes off and c stays. With b off the
  // answer is not yet met.
  expect(brainJudge(level, before, tap('a'))).toMatchObject({ feedback: 'progress', state: { switches: { a: true, b: false, c: false } } })
  // The first state must not change, although the verdict shows two switches turned.
  expect(before.switches).toEqual({ a: false, b: true, c: false })
  // c is not in the answer, so the tap is wrong, yet it turns b and c. The tap on a then turns a
  // and b, which leaves both on and wins.
  expect(play(level, tap('c'), tap('a'))).toMatchObject({ win: true, said: 'wrong win', state: { wrong: 1, switches: { c: true } } })
  // Without `flipNeighbors` only a turns, and it does so even though the answer is about a token.
  expect(play(levelFor({ kind: 'tap', targetId: 'x' }, { items }), tap('a')).state.switches).toEqual({ a: true, b: true, c: false })
})

it('gives stars for few wrong tries and no hint, and points for these and for the time that a won run left', () => {
  // Clears a level with a given number of wrong tries, without playing it. Levels are numbered
  // from 1 and the list from 0, hence `id - 1`.
  const clear = (id: number, wrong: number, run = brainNewRun()) =>
    brainClearLevel(run, id, { ...brainNewLevelState(BRAIN_LEVELS[id - 1]!), wrong })
  // Up to one wrong try keeps 3 stars, two or three leave 2, and four leave 1.
  expect([0, 1, 2, 3, 4].map((wrong) => clear(1, wrong).stars[1])).toEqual([3, 3, 2, 2, 1])
  // Three requests over two levels use up the hints, so one for level 3 is refused. Level 1,
  // cleared without a wrong try but with a hint, gets 2 stars.
  const hinted = brainUseHint(brainUseHint(brainUseHint(brainNewRun(), 1).run, 1).run, 2)
  expect([hinted.hintsLeft, clear(1, 0, hinted.run).stars[1], brainUseHint(hinted.run, 3).ok]).toEqual([0, 2, false])

  // Clears every level in list order, passing the run along, until the last one wins it.
  const won = BRAIN_LEVELS.reduce((run, { id }) => clear(id, 0, run), brainNewRun())
  // Clearing level 2 again with nine wrong tries must not change a run that is over.
  expect([won.result, won.levelId, clear(2, 9, won)]).toEqual(['win', BRAIN_LEVELS.length, won])
  // The expected values are given for each level and multiplied at the end. With 30 levels that is
  // 90 stars, then 35 * 30 = 1050 points for a win with all the time left, and 750 both with the
  // time all but gone and for a run that is not won.
  expect([
    brainTotalStars(won),
    brainRunScore(won, true),
    brainRunScore({ ...won, elapsed: 899 }, true),
    brainRunScore(won, false),
  ]).toEqual([3, 25 + 300 / BRAIN_LEVELS.length, 25, 25].map((each) => each * BRAIN_LEVELS.length))
  // The limit is reached at 900 seconds exactly: 899 leaves the run open, 900 loses it, and a won
  // run stays won.
  expect([brainTickRun(brainNewRun(), 899).result, brainTickRun(brainNewRun(), 900).result, brainTickRun(won, 900)]).toEqual([
    null,
    'lose',
    won,
  ])
})

it('has a level for each kind of answer, whose marked words can be tapped in both languages', () => {
  // Comparing sets works both ways: each kind needs a level, and no level may use a kind outside
  // the list.
  expect(new Set(BRAIN_LEVELS.map(({ answer }) => answer.kind))).toEqual(new Set(BRAIN_ANSWER_KINDS))
  // Marked words are matched by their place, so a language with one mark less would leave a word
  // without its id.
  for (const { ask } of Object.values(LEVEL_TEXTS)) expect(markedIn(ask[1])).toHaveLength(markedIn(ask[0]).length)
  // The words come from the first language, so an inline target must be spelled as it is there.
  for (const { answer, words } of BRAIN_LEVELS.filter((level) => level.answer.inline)) expect(words).toContain(answer.targetId)
  // The shown word is 'moon' while its id is '月亮', so one answer serves both languages. A mark
  // that is never closed stays plain text.
  expect(brainPromptSegments('Tap the [[moon]] [[now', ['月亮'])).toEqual([
    { text: 'Tap the ' },
    { text: 'moon', id: '月亮' },
    { text: ' [[now' },
  ])
})

// The real levels must pass without even a warning; the made-up ones must give exactly the listed
// messages, in this order.
it('has levels that can be won, and finds those that can not', () => {
  expect(brainValidateLevels(BRAIN_LEVELS)).toEqual({ ok: true, errors: [], warnings: [] })
  expect(brainValidateLevels([]).errors).toEqual(['关卡列表为空'])
  // Holds several faults at once: a kind that may not be inline, an item of an unknown kind, and
  // an `x` of 101, just past the edge.
  const level = levelFor(
    { kind: 'slider', targetId: 'a', inline: true },
    { items: [{ ...brainToken('b', 'egg', 101, 50), kind: 'egg' as 'token' }] },
  )
  // The second level is inline, so its missing target 'a' is not reported; the third is not, so
  // 'c' is. Their ids are 2 and 3 to match their places, which keeps an id fault out of the list.
  expect(brainValidateLevels([null, { ...level, id: 2 }, { ...level, id: 3, answer: { kind: 'tap', targetId: 'c' } }])).toMatchObject({
    errors: [
      '#1 关卡不是对象',
      '#2 元素 b kind 非法：egg',
      '#2 元素 b 坐标越界（101,50）',
      '#2 answer.inline 只允许用于 tap/tap_count/tap_after',
      '#3 元素 b kind 非法：egg',
      '#3 元素 b 坐标越界（101,50）',
      '#3 answer 引用的元素不存在：c',
    ],
    warnings: ['#2 slider 关卡没有滑块元素'],
  })
})
