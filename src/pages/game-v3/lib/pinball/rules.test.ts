import { expect, it } from 'vitest'
import { advancePinball, createPinballRound, summarizePinball, type PinballBall, type PinballRound } from './rules'
import { CORE, GATE, LANE, SPRING } from './table'

const STEP = 1 / 60
function play(round: PinballRound, seconds: number, hands?: (round: PinballRound) => void) {
  const events = []
  for (let i = 0; i < Math.round(seconds / STEP) && round.status === 'playing'; i++) {
    hands?.(round)
    events.push(...advancePinball(round, STEP))
  }
  return events
}
const put = (round: PinballRound, ...balls: Partial<PinballBall>[]) => {
  round.balls = balls.map((ball) => ({ ...round.balls[0]!, isLocked: false, isInLane: false, ...ball }))
}

/** Lets the spring go after half a second, and flips whatever comes near a paddle. */
function flip({ balls, input, spring }: PinballRound) {
  const isNear = (from: number, to: number) =>
    balls.some(({ x, y, vy, isInLane }) => !isInLane && x > from && x < to && y > 488 && y < 560 && vy > -50)
  input.spring = balls.some(({ isLocked }) => isLocked) && spring.compression < 40
  input.left = isNear(85, 182)
  input.right = isNear(178, 275)
}

it('sends the ball off by the spring, and closes the lane behind it', () => {
  const round = createPinballRound('hard', 3)
  round.input.spring = true
  play(round, 0.4)
  expect(round.spring.compression).toBeCloseTo(47.2)
  round.input.spring = false
  expect(play(round, 1)[0]).toMatchObject({ type: 'launch' })
  expect(round).toMatchObject({ launches: 1, spring: { isReady: false, compression: 0 } })
  // Even a tap brings it out.
  const weak = createPinballRound('expert', 3)
  weak.input.spring = true
  play(weak, STEP)
  weak.input.spring = false
  play(weak, 1)
  expect(weak.balls[0]).toMatchObject({ isInLane: false })
  // From above nothing falls in.
  put(weak, { x: SPRING.x, y: GATE[0].y - 60, vx: 0, vy: 100 })
  play(weak, 1.5)
  expect(weak.balls[0]!.x).toBeLessThan(LANE.x)
})

it('adds a ball when the star is full, or points when there are enough', () => {
  const round = createPinballRound('easy', 1)
  round.mechanismCharge = 3
  const above = { x: CORE.x, y: CORE.y - 27, vy: 60 }
  put(round, above)
  expect(play(round, STEP).map(({ type }) => type)).toEqual(['score', 'multiball'])
  expect(round).toMatchObject({ mechanismCharge: 0, mechanismCycles: 1, multiballCount: 1, balls: { length: 2 } })
  round.mechanismCharge = 3
  round.core.cooldown = 0
  put(round, above, { x: 40, y: 60 }, { x: 40, y: 100 })
  const before = round.score
  expect(play(round, STEP)).toMatchObject([{ type: 'score' }, { type: 'score' }, { type: 'multiball', spawned: false }])
  expect([round.balls.length, round.score - before]).toEqual([3, Math.round(85 * 1.1) + 240])
})

it('ends a combo with a swing that meets nothing', () => {
  const round = createPinballRound('easy', 1)
  const swing = (ball: Partial<PinballBall>) => {
    put(round, ball)
    Object.assign(round, { combo: 4, comboTimer: 2 })
    for (const isLeft of [true, false]) {
      round.input.left = isLeft
      play(round, 0.1)
    }
    return round.combo > 0
  }
  expect([swing({ x: 130, y: 525, vy: 60 }), swing({ x: 180, y: 300 })]).toEqual([true, false])
})

it('is won by whoever watches the ball, and not by hammering', () => {
  const hammer = ({ input, elapsed }: PinballRound) => {
    input.spring = elapsed % 1 < 0.5
    input.left = elapsed % 0.2 < 0.1
    input.right = !input.left
  }
  const wins = [flip, hammer].map((hands) => {
    const rounds = [1, 2, 3, 4, 5, 6].map((seed) => createPinballRound('easy', seed))
    for (const round of rounds) play(round, 100, hands)
    return rounds.filter(({ status }) => status === 'won').length
  })
  expect(wins[0]).toBeGreaterThan(3)
  expect(wins[1]).toBe(0)
})

it('takes a life only with the last ball, and gives the next one', () => {
  const round = createPinballRound('medium', 1)
  put(round, { x: 180, y: 660 }, { x: 180, y: 300 })
  expect(play(round, STEP)).toEqual([])
  put(round, { x: 180, y: 660 })
  expect(play(round, STEP)).toEqual([{ type: 'drain', livesLeft: 2 }])
  expect(round.balls).toMatchObject([{ isLocked: true, x: SPRING.x }])
  round.lives = 1
  put(round, { x: 180, y: 660 })
  play(round, STEP)
  expect([round.status, round.reason]).toEqual(['lost', 'no_lives'])
})

it('lasts a minute in steady hands, and hardly ever loses a ball beside the paddles', () => {
  let [seconds, beside, lost] = [0, 0, 0]
  for (let seed = 1; seed <= 6; seed++) {
    const round = createPinballRound('medium', seed)
    let x = 0
    play(round, 120, (now) => {
      flip(now)
      const free = now.balls.find(({ isLocked }) => !isLocked)
      if (free) x = free.x
      else if (now.lives < 3 && x) {
        lost++
        if (x < 79 || x > 281) beside++
        x = 0
      }
    })
    seconds += round.elapsed / 6
    expect(summarizePinball(round).score).toBeLessThan(10_000)
  }
  expect(seconds).toBeGreaterThan(60)
  expect(beside).toBeLessThanOrEqual(lost / 4)
})
