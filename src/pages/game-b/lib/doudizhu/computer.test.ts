/*
 * Pins exact results for move lists, costs, bids, computer choices, endgame pars and scores. Hands
 * are written as strings of cards, split up, and put into a view or a run that goes through the
 * real rules. Computer play follows from seed and position, so single choices can be expected
 * exactly and whole endgames can be searched. A change to the hash, the costs or the limits can
 * therefore upset the pars as well as the direct expectations.
 */
import { expect, it } from 'vitest'
import { bestComboOf } from '@/game-kit/rules/doudizhu/combos'
import { applyPass, applyPlay, comboToBeat, createRun, type DoudizhuRun } from '@/game-kit/rules/doudizhu/round'
import { chooseBid, choosePlay, computerTurnStep, hashUnit } from './computer'
import { LEVELS, nextLevelOf, type DoudizhuLevel } from './levels'
import { hintFor, listBeats, listLeads, playCost, type PlayView } from './moves'
import { clampScore, scoreExit, scoreRound } from './score'

const cardsOf = (text: string) => text.split(' ')
/** A table on which the second hand answers the first, unless it leads. */
function view(hands: string[], { led = '', landlord = 0, ply = 1 } = {}): PlayView {
  const cards = cardsOf(led)
  // Seat 0 is the one who led, and the led cards are not taken out of its hand, so they still
  // count in its length. Without `led` there is no `lastPlay`.
  return { hands: hands.map(cardsOf), landlord, ply, seed: 1, ...(led && { lastPlay: { seat: 0, cards, combo: bestComboOf(cards)! } }) }
}
const names = (combos: { type: string; main: number }[]) => combos.map(({ type, main }) => `${type} ${main}`)

it('lists what a hand can lead with, and what beats a play', () => {
  // The trio takes either the 3 or the fourth nine as its single, hence two entries.
  expect(names(listLeads(cardsOf('S9 H9 D9 C9 S3')))).toEqual([
    'single 3',
    'single 9',
    'pair 9',
    'trio 9',
    'trio_single 9',
    'trio_single 9',
    'bomb 9',
  ])
  const straight = bestComboOf(cardsOf('S3 S4 S5 S6 S7'))
  // Size sorts first, so the rocket of two cards precedes the bomb of four and the straights of
  // five.
  expect(names(listBeats(cardsOf('D4 D5 D6 D7 D8 D9 bj rj SK HK DK CK'), straight))).toEqual([
    'rocket 17',
    'bomb 13',
    'straight 8',
    'straight 9',
  ])
  expect(listBeats(cardsOf('S9 H9 D9 C9'), bestComboOf(cardsOf('bj rj')))).toEqual([])
  const trios = 'S3 H3 D3 S4 H4 D4'
  expect(names(listLeads(cardsOf(trios)))).toContain('plane 4')
  // With two cards to spare, a bare plane is no lead, yet the next expectation accepts one as an
  // answer.
  expect(names(listLeads(cardsOf(`${trios} S8 SK`)))).not.toContain('plane 4')
  expect(names(listBeats(cardsOf('S7 H7 D7 S8 H8 D8 SK'), bestComboOf(cardsOf(trios))))).toEqual(['plane 8'])
})

it('prices what a play breaks, and how near the others are to the end', () => {
  const cost = (hand: string, other = 'S3 S4 S5 S6 S7') =>
    playCost(bestComboOf(['S6'])!, cardsOf(hand), view([hand, other, 'H3 H4 H5 H7 H8']), 0)
  // One six costs 1.2 * 6 - 2 = 5.2; breaking a pair adds 3, breaking a four adds 8, and an
  // opponent with two cards takes off 18.
  const alone = cost('S6 SK HA')
  expect(cost('S6 H6 SK')).toBeCloseTo(alone + 3)
  expect(cost('S6 H6 D6 C6 SK')).toBeCloseTo(alone + 8)
  expect(cost('S6 SK HA', 'S3 S4')).toBeCloseTo(alone - 18)
  expect(hintFor(view(['S3 H3 D3 S4 H4 D4', 'S9', 'ST']))?.type).toBe('plane')
})

it('draws chance from the position alone', () => {
  // A different fraction here means that the computer players draw different chances in every
  // position.
  expect(hashUnit(20260929, 0, 1, 'novice')).toBeCloseTo(0.2035626743454486, 15)
  expect(hashUnit('abc')).toBeCloseTo(0.9444910779129714, 15)
})

// In the first case the ten costs 1.2 * 10 - 2 = 10, above the limit of 9 while the others hold
// five or more. In the second, seat 0 has two cards, so the limit is 200. Going out is tested
// before sparing a partner, which is why the fourth case finishes.
it.each([
  ['keeps a ten for later', ['S8 S3 S4 S5 S6 S7', 'ST SJ SQ SK SA', 'H3 H4 H5 H6 H7'], { led: 'S8' }, 'hold'],
  ['answers with all it has near the end', ['S8 S3', 'ST SJ SQ SK SA', 'H3 H4 H5 H6 H7'], { led: 'S8' }, 'follow'],
  ['spares a partner', ['S8 S3 S4', 'S9 SJ', 'H3 H4 H5'], { led: 'S8', landlord: 2 }, 'support_partner'],
  ['goes out before all else', ['S8 S3 S4', 'S9', 'H3 H4 H5'], { led: 'S8', landlord: 2 }, 'finish'],
  ['passes what it cannot beat', ['S2 S3 S4', 'S9 SJ', 'H3 H4 H5'], { led: 'S2' }, 'no_beat'],
])('%s', (_, hands, table, reason) => {
  // Chance that keeps a master from slipping.
  const ply = Array.from({ length: 20 }, (_unused, i) => i).find((at) => hashUnit(1, at, 1, 'master') > 0.06)!
  expect(choosePlay(view(hands, { ...table, ply }), 1, 'master').reason).toBe(reason)
})

it('bids for what its hand is worth, and more to grab', () => {
  const run = { ...createRun({ mode: 'full', seed: 1000 }), hands: [[], cardsOf('rj S2 S4 S6'), []] }
  const called = { ...run, bid: { ...run.bid, callerSeat: 2 } }
  // The hand suffices for a call, but not for the 2 points more that a grab needs, nor for the
  // master's threshold.
  expect([chooseBid(run, 1), chooseBid(called, 1), chooseBid({ ...run, tierId: 'master' }, 1)]).toEqual(['call', 'pass', 'pass'])
})

/** Whether some way to win takes the member so many plays at most. */
function canWin(startRun: DoudizhuRun, plays: number, lost = new Set<string>()): boolean {
  // Computer seats have one fixed answer to each position, so only the member's choices branch.
  let run = startRun
  while (run.turn > 0) run = computerTurnStep(run)
  if (run.phase === 'over') return run.winnerSeat === 0
  const key = [plays, run.ply, run.passStreak, run.lastPlay?.combo.key, ...run.hands].join()
  if (lost.has(key)) return false
  // Marked before the search below: a success ends the whole search, so a position met again has
  // already failed. The plays left belong to the key, because more of them might still win.
  lost.add(key)
  const toBeat = comboToBeat(run, 0)
  return (
    (plays > 0 && listBeats(run.hands[0]!, toBeat).some(({ cards }) => canWin(applyPlay(run, 0, cards).run, plays - 1, lost))) ||
    (!!toBeat && canWin(applyPass(run, 0).run, plays, lost))
  )
}
it('tells the fewest plays that win each endgame, against the players of its own list', () => {
  const isFewest = (level: DoudizhuLevel) => {
    // Both halves matter: `par` plays must suffice and one fewer must not.
    const run = createRun({ level, tierId: level.tier })
    return canWin(run, level.par) && !canWin(run, level.par - 1)
  }
  expect(LEVELS.filter((level) => !isFewest(level)).map(({ id }) => id)).toEqual([])
  // Level 12 closes its tier and 36 closes the list, so neither has a next one.
  expect([5, 12, 24, 36, 99].map((id) => nextLevelOf(id)?.id)).toEqual([6, undefined, undefined, undefined, undefined])
})

it('scores what the losers still hold, and little for a loss', () => {
  // Hands repeat one card, since the cases set only how many each seat holds.
  const over = (mode: 'endgame' | 'full', landlord: number, winnerSeat: number, cards: number[], actions = 20): DoudizhuRun => ({
    ...createRun({ level: LEVELS[0] }),
    mode,
    landlord,
    winnerSeat,
    phase: 'over',
    hands: cards.map((count) => Array<string>(count).fill('S3')),
    actions: Array<{ seat: number; type: 'pass' }>(actions).fill({ seat: 0, type: 'pass' }),
    playCount: [2, 0, 0],
  })
  const score = (run: DoudizhuRun, tier: string) => scoreRound(run, tier).score
  expect(score(over('endgame', 0, 0, [0, 3, 2]), 'novice')).toBe(185)
  expect(score(over('endgame', 0, 0, [0, 3, 2]), 'master')).toBe(333)
  expect(score(over('full', 0, 0, [0, 17, 15]), 'master')).toBe(1494)
  expect(score(over('full', 0, 0, [0, 17, 15], 7), 'master')).toBe(1400)
  // The member still holds 5 cards but wins with its partner in seat 1; the 4 remaining are the
  // landlord's.
  expect(scoreRound(over('full', 2, 1, [5, 0, 4]), 'novice')).toEqual({ score: 130, result: 'win', won: true, remaining: 4 })
  expect(scoreRound(over('full', 1, 1, [6, 0, 4]), 'advanced')).toMatchObject({ score: 42, result: 'lose' })
  expect(scoreExit(over('endgame', 0, -1, [3, 3, 3], 7), 'novice')).toMatchObject({ score: 10, result: 'exit' })
  expect(clampScore(5000, 50)).toBe(2000)
})
