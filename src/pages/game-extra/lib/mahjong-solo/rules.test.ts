/*
 * Checks the rules without a page or a clock, from single hands up to the score. Hands are written
 * in a short notation that read turns into sorted tiles. The tests of play lay such hands over a
 * round dealt from seed 0, take a step or two, and compare the round that comes back. Steps leave
 * the round they are given unchanged, so one round can serve several expectations.
 */
import { expect, it } from 'vitest'
import { chooseDiscard } from './computer'
import { LEVELS } from './levels'
import {
  answerClaim,
  canWinByDraw,
  countTurns,
  createRound,
  discardOwn,
  drawOwn,
  endRound,
  playComputer,
  winByDraw,
  type MahjongRound,
} from './rules'
import { scoreOf } from './score'
import { sortTiles, type Tile } from './tiles'
import { isWinningHand, listWaits, readReady, readWin } from './wins'

/** "123m 55p 7z": characters (m), bamboos (s), dots (p) and honours (z). */
const read = (text: string): Tile[] =>
  sortTiles(text.split(' ').flatMap((part) => [...part.slice(0, -1)].map((rank) => 'mspz'.indexOf(part.at(-1)!) * 9 + Number(rank) - 1)))

// The order of the checks decides where a hand fits twice: 11223344556677m is one suit and would
// also split into runs, but seven pairs are looked for first. 1111m there counts as two pairs.
it.each([
  ['123m 456s 789p 111z 55z', 'ping_hu', 1],
  ['111m 222s 333p 444z 55z', 'peng_peng', 2],
  ['111222333444m 55m', 'qing_yi_se', 4],
  ['112233m 445566s 77p', 'qi_dui', 4],
  ['11223344556677m', 'qi_dui', 4],
  ['1111m 2244s 335577p', 'qi_dui', 4],
  // The triplet that seems to be there would leave a hole.
  ['11123m 456s 789p 555z', 'ping_hu', 1],
])('reads %s as %s', (hand, type, fan) => {
  expect(readWin(read(hand))).toMatchObject({ type, fan })
})

// In turn: no tiles, 13 tiles instead of 14, a run of winds, a run from 8m over 9m to 1s, whose
// numbers 7, 8, 9 do follow each other, and fours that leave two tiles over once a pair is taken.
it.each(['', '123m 456s 789p 111z 5z', '123m 456s 789p 123z 55z', '89m 1s 456s 789p 111z 55z', '1111m 4444s 333p 666z'])(
  'sees that "%s" wins nothing',
  (hand) => expect(isWinningHand(hand ? read(hand) : [])).toBe(false),
)

it('knows what a hand waits for, but for no fifth tile, and which discard waits for most', () => {
  expect(listWaits(read('23456m 456s 789p 55z'))).toEqual(read('147m'))
  // Only a fifth 1m would complete this hand, as 111m and the pair 11m, so it waits for nothing.
  expect(listWaits(read('1111m 456s 789p 555z'))).toEqual([])
  const hand = read('23456m 456s 789p 55z 9m')
  expect(readReady(hand)).toEqual({ discard: read('9m')[0], waits: read('147m') })
  // Nobody errs who can be ready.
  expect(chooseDiscard(hand, 1, () => 0)).toBe(read('9m')[0])
  // Without mistakes the random source is not asked at all, so 0 and 0.99 must lead to the same
  // tile.
  expect(chooseDiscard(read('123m 456s 78p 11z 1379s'), 0, () => 0)).toBe(chooseDiscard(read('123m 456s 78p 11z 1379s'), 0, () => 0.99))
})

/**
 * What a test does not set stays as dealt from seed 0: the member is to throw, and nothing has
 * been thrown. The tiles need not add up to a full set, as the rules don't count them.
 */
const table = (hands: string[], more: Partial<MahjongRound> = {}): MahjongRound => ({
  ...createRound('novice', 0),
  hands: hands.map(read),
  ...more,
})
const READY = '23456m 456s 789p 55z'
/**
 * Thirteen tiles without a pair, a run or a triplet, so no single tile can complete them.
 */
const POOR = '147m 258s 369p 1234z'

it('deals and plays the same for the same seed, also for 0', () => {
  const round = createRound('novice', 0)
  // The level is only noted in the round and must not change the deal.
  expect({ ...createRound('master', 0), levelId: 'novice' }).toEqual(round)
  // Of 136 tiles 52 are dealt, which leaves 84. The member's first draw is already done, hence 14
  // in hand and 83 in the wall.
  expect([round.hands.map(({ length }) => length), round.wall.length, countTurns(round)]).toEqual([[14, 13, 13, 13], 83, 0])
  expect(sortTiles([...round.wall, ...round.hands.flat()])).toEqual(Array.from({ length: 136 }, (_, i) => Math.floor(i / 4)))
  expect(createRound('novice', 1).wall).not.toEqual(round.wall)
  const next = discardOwn(round, round.drawn!)!
  expect(playComputer(next)).toEqual(playComputer(next))
  // The random state travels inside the round, so repeating a step gives the same result, while
  // the round after it starts from a new state.
  expect(playComputer(next)!.chance).not.toBe(next.chance)
})

it('lets the member win by their own draw, and by a tile that a computer player throws', () => {
  const ownDraw = drawOwn(table([READY, POOR, POOR, POOR], { phase: 'draw', wall: read('7m') }))!
  expect([canWinByDraw(ownDraw), winByDraw(ownDraw)]).toEqual([true, expect.objectContaining({ result: 'win' })])
  expect(winByDraw(ownDraw)!.win).toMatchObject({ seat: 0, tile: read('7m')[0], fan: 1 })

  // The third of them can only throw what the member waits for.
  const claim = playComputer(table([READY, POOR, POOR, '7777m'], { phase: 'draw', turn: 3, wall: read('5z 1z 7m') }))!
  expect(claim).toMatchObject({ phase: 'claim', turn: 0, last: { seat: 3, tile: read('7m')[0] } })
  // While the claim is open the member can't throw, though the turn is theirs.
  expect(discardOwn(claim, claim.hands[0]![0]!)).toBeUndefined()
  expect(answerClaim(claim, true)).toMatchObject({ result: 'ron', win: { seat: 0, from: 3 } })
  const passed = answerClaim(claim, false)!
  // The wall was sorted by read into 7m, 1z, 5z and is drawn from its end: the computer player
  // took 5z, so 1z is next. After seat 3 the turn is the member's.
  expect(drawOwn(passed)).toMatchObject({ phase: 'discard', drawn: read('1z')[0] })
})

it('lets the first computer player win whom a tile completes, and nobody when the wall is empty', () => {
  const round = table([`${POOR} 7m`, POOR, READY, READY])
  // Seats 2 and 3 both wait for 7m; the search starts at seat 1, so seat 2 wins.
  expect(discardOwn(round, read('7m')[0]!)).toMatchObject({ result: 'lose', win: { seat: 2, from: 0, type: 'ping_hu' } })
  expect(discardOwn(round, read('9s')[0]!)).toBeUndefined()
  const next = discardOwn(round, read('4z')[0]!)!
  // 4z is tile 30: the honours begin at 27, and it is the fourth of them.
  expect(next).toMatchObject({ turn: 1, phase: 'draw', discards: [[30], [], [], []] })
  const drawn = playComputer({ ...next, wall: [] })!
  // A round that is over keeps its first result, even when the clock runs out later, and allows no
  // further step.
  expect([drawn.result, drawn.win, endRound(drawn, 'timeout'), playComputer(drawn)]).toEqual(['draw', undefined, drawn, undefined])
})

it('scores by fan, time and turns', () => {
  const [novice, skilled] = LEVELS as [(typeof LEVELS)[0], (typeof LEVELS)[0]]
  const over = (turns: number, win?: object) =>
    ({ ...createRound('novice', 1), discards: [Array.from({ length: turns }, () => 0), [], [], []], win }) as unknown as MahjongRound
  // The first: 320 for one fan, 90 for the own draw, 200 for 100 seconds left and 60 for ten turns
  // make 670. By another's tile it is 50 less. A computer player's win pays the member the same as
  // no win.
  expect([
    scoreOf(over(10, { seat: 0, fan: 1 }), novice, novice.limit - 100),
    scoreOf(over(10, { seat: 0, fan: 1, from: 2 }), novice, novice.limit - 100),
    scoreOf(over(0, { seat: 0, fan: 4 }), skilled, skilled.limit),
    scoreOf(over(24, { seat: 1, fan: 4 }), novice, 60),
    scoreOf(over(24), novice, 60),
  ]).toEqual([670, 620, 1690, 152, 152])
})
