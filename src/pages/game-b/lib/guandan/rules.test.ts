import { describe, expect, it } from 'vitest'
import { parseCards } from '@/game-kit/rules/guandan/cards'
import { classifyPlay, listPlays, orderPlays, cheapestPlay, isBomb } from '@/game-kit/rules/guandan/plays'
import { createRound, layCards, passTurn, type GuandanRound } from '@/game-kit/rules/guandan/round'
import { choosePlay, computerTurn, type Manner } from './computer'
import { judgePuzzle, openPuzzle, PUZZLE_LEVEL, PUZZLES, ratePuzzle, type GuandanPuzzle } from './puzzles'
import { settlementOf, summarizeRound } from './score'

/** What a seat with that hand lays, when the others hold so many cards. */
function answer(hand: string, top: [seat: number, cards: string] | undefined, cardsLeft: number, manner: Manner = {}, chance = 0.9) {
  const others = ['S-3 S-4 S-5', 'C-3 C-4 C-5', 'D-3 D-4 D-5'].map((cards) => parseCards(cards).slice(0, cardsLeft))
  const round = createRound({ hands: [parseCards(hand), ...others], starter: 0, top: top && { seat: top[0], cards: parseCards(top[1]) } })
  const play = choosePlay(round, 0, manner, () => chance)
  return play && `${play.type} ${play.rank}`
}

describe('the computer', () => {
  it.each<[name: string, did: string | undefined, expected: string | undefined]>([
    ['lays all cards at once', answer('S-9 H-9 C-9 D-9', undefined, 3), 'bomb 9'],
    ['leads with many low cards', answer('S-9 H-9 C-4 D-4 S-K', undefined, 3), 'pair 4'],
    ['leads with a bomb when greedy', answer('S-9 H-9 C-9 D-9 S-4', undefined, 3, { policy: 'greedy' }), 'bomb 9'],
    ["leaves its partner's queens", answer('S-K H-K S-4', [2, 'S-Q H-Q'], 1), undefined],
    ["leaves its partner's fives", answer('S-K H-K S-4', [2, 'S-5 H-5'], 3), undefined],
    ['takes them when a rival is nearly out', answer('S-K H-K S-4', [2, 'S-5 H-5'], 2), 'pair 13'],
    ['never does when cautious', answer('S-K H-K S-4', [2, 'S-5 H-5'], 2, { policy: 'cautious' }), undefined],
    ['keeps its bomb', answer('S-9 H-9 C-9 D-9 S-4', [1, 'S-K'], 3), undefined],
    ['bombs now and then', answer('S-9 H-9 C-9 D-9 S-4', [1, 'S-K'], 3, {}, 0.2), 'bomb 9'],
    ['bombs in danger', answer('S-9 H-9 C-9 D-9 S-4', [1, 'S-K'], 2), 'bomb 9'],
    ['does not bomb when cautious', answer('S-9 H-9 C-9 D-9 S-4', [1, 'S-K'], 2, { policy: 'cautious' }), undefined],
    ['slips nine times in ten at most', answer('S-K S-4', [1, 'S-3'], 3, { mistakes: 2 }, 0.9), 'single 4'],
  ])('%s', (_, did, expected) => expect(did).toBe(expected))

  it('lays cards also when chance would pass, but it leads', () => {
    const round = createRound({ hands: ['', 'S-3 S-4', 'S-5', 'S-6'].map(parseCards), starter: 1, seed: 12 })
    const acts = Array.from({ length: 30 }, (_, i) => computerTurn({ ...round, random: { state: i } }, { policy: 'random', mistakes: 0 }))
    expect(acts.every(({ play, reason }) => play && !reason)).toBe(true)
  })
})

it('a round scores by the places of the side that won', () => {
  const play = classifyPlay(parseCards('S-9 H-9 C-9 D-9'), '2')!
  const single = classifyPlay(parseCards('S-9'), '2')!
  const round: GuandanRound = {
    ...createRound({ hands: [[], parseCards('S-3'), [], []] }),
    phase: 'over',
    winnerTeam: 0,
    finishOrder: [0, 2],
    plays: [{ seat: 0, play }, ...Array.from({ length: 11 }, (_, i) => ({ seat: i % 4, play: single }))],
  }
  expect(summarizeRound(round)).toMatchObject({ score: 1000 + 2 * 10 + 40, tier: { id: 'double_down' } })
  expect(summarizeRound({ ...round, plays: round.plays.slice(0, 5) }).score).toBe(1000)
  expect(summarizeRound({ ...round, finishOrder: [1, 0, 2] }).tier?.id).toBe('second_third')
  const lost = { ...round, winnerTeam: 1, hands: ['S-3 S-4', '', 'S-5', ''].map(parseCards) }
  expect(settlementOf(lost, 9)).toMatchObject({ result: 'lose', score: 120 + 2 * 10 + 40 - 4 * 3, team_cards_played: [10, 5], bombs: 1 })
})

describe('puzzles', () => {
  const MOST_POSITIONS = 20_000

  /** The first plays that solve it against the computer, found by trying all. */
  function solve(puzzle: GuandanPuzzle): string[] | undefined {
    let positions = 0
    const visit = (round: GuandanRound, laid: string[]): string[] | undefined => {
      const top = round.trick.top?.play
      if (++positions > MOST_POSITIONS) throw new Error(`${puzzle.id} is too long`)
      const verdict = judgePuzzle(round, puzzle)
      if (verdict !== undefined || laid.length >= puzzle.target) return verdict ? laid : undefined
      const plays = listPlays(round.hands[0]!, top, PUZZLE_LEVEL)
      for (const { cards, type } of orderPlays(plays, (play) => [Number(isBomb(play)), -play.cards.length, play.rank])) {
        const found = visit(goOn(layCards(round, 0, cards).round), [...laid, type])
        if (found) return found
      }
      return top && puzzle.goal !== 'beat' ? visit(goOn(passTurn(round, 0).round), laid) : undefined
    }
    const goOn = (round: GuandanRound): GuandanRound =>
      round.turn === 0 || judgePuzzle(round, puzzle) !== undefined ? round : goOn(computerTurn(round, { mistakes: 0 }).round)
    return visit(openPuzzle(puzzle), [])
  }

  it.each(PUZZLES.map((puzzle) => [puzzle.id, puzzle] as const))('%s can be solved', (_, puzzle) => {
    // Two packs hold all of its cards.
    expect(parseCards([...puzzle.hands, puzzle.top ?? ''].join(' ')).length).toBeGreaterThan(0)
    expect(solve(puzzle)).toBeTruthy()
    if (!puzzle.answer) return
    const { hands, trick } = openPuzzle(puzzle)
    expect(cheapestPlay(listPlays(hands[0]!, trick.top!.play, PUZZLE_LEVEL))?.type).toBe(puzzle.answer)
  })

  it.each<GuandanPuzzle>([
    { id: 'five nines', goal: 'beat', target: 1, top: 'S-9 H-9 C-9 D-9 S-9', hands: ['S-5 H-5 C-5 D-5', 'H-4 C-J', 'D-10 S-Q', 'C-2 D-3'] },
    { id: 'three singles', goal: 'block', target: 1, hands: ['S-3 H-5 C-7', 'X-RJ', 'D-4 S-9 H-J', 'H-9 D-10 C-J'] },
    {
      id: 'all jokers',
      goal: 'beat',
      target: 1,
      top: 'X-BJ X-BJ X-RJ X-RJ',
      hands: ['S-7 H-7 C-7 D-7 S-7 H-7', 'H-4 C-J', 'D-10 S-Q', 'C-2 D-3'],
    },
  ])('$id cannot be beaten', (puzzle) => expect(solve(puzzle)).toBeUndefined())

  it('cost a star for each play too many, and fail when a rival is out', () => {
    const puzzle = PUZZLES.find(({ id }) => id === 'P20')!
    const opened = openPuzzle(puzzle)
    const after = (plays: number) => ({ ...opened, plays: Array.from({ length: plays }, () => ({ seat: 0, play: {} as never })) })
    expect([2, 3, 4].map((plays) => ratePuzzle(puzzle, after(plays)).score)).toEqual([170, 130, 90])
    const without = (seat: number) => ({ ...opened, hands: opened.hands.map((hand, i) => (i === seat ? [] : hand)) })
    expect([0, 1, 2, 3].map((seat) => judgePuzzle(without(seat), puzzle))).toEqual([true, false, undefined, false])
  })
})
