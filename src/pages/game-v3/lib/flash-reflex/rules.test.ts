import { expect, it } from 'vitest'
import { linearRandom } from '@/game-kit/rules/random'
import { answerTask, missTask, openFlash, type FlashRound } from './rules'

const random = linearRandom(11)
const right = (round: FlashRound, elapsed = 0) => answerTask(round, round.task!.correct, elapsed, random)

it.each([
  [0.3, 60],
  [0.5, 48],
  [0.8, 40],
])('pays a quick answer more: after %d of its time', (share, points) => {
  const round = openFlash('easy', random)
  expect(right(round, share * round.task!.limit)[1]).toMatchObject({ type: 'hit', points })
})

it('goes from colours to directions to taps, whatever is answered', () => {
  let round = openFlash('hard', random)
  const types = []
  for (let i = 0; i < 4; i++) {
    types.push(round.task!.type)
    expect(round.task!.options).toContain(round.task!.correct)
    ;[round] = i % 2 ? missTask(round, 'timeout', random) : answerTask(round, 'elsewhere', 0, random)
  }
  expect(types).toEqual(['color', 'direction', 'tap', 'color'])
  expect([round.task, round.misses, round.score]).toEqual([undefined, 4, 0])
  expect(answerTask(round, 'red', 0, random)).toEqual([round, { type: 'ignored' }])
})

it('counts taps one by one, and an answer after its time as a mistake', () => {
  let [round] = right(right(openFlash('easy', random))[0])
  const { required } = round.task!
  for (let taps = 1; taps < required; taps++) {
    const [next, event] = right(round)
    expect(event).toEqual({ type: 'progress', taps, required })
    expect(next.score - round.score).toBe(6)
    round = next
  }
  expect(right(round)[1]).toMatchObject({ type: 'hit', combo: 3 })
  const late = right(round, round.task!.limit + 1)
  expect(late).toMatchObject([
    { combo: 0, score: round.score, bestCombo: 2 },
    { reason: 'timeout', isOver: false },
  ])
})
