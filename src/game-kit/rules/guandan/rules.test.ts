import { describe, expect, it } from 'vitest'
import { parseCards, sortHand, type LevelRank } from './cards'
import { checkPlay, classifyPlay, isBomb, listPlays, playBeats } from './plays'
import { createRound, layCards, passTurn, placesOf } from './round'

const read = (cards: string, level: LevelRank = '2') => classifyPlay(parseCards(cards), level)
const called = (cards: string, level?: LevelRank) => {
  const play = read(cards, level)
  return play && `${play.type} ${play.rank}`
}

describe('cards together', () => {
  it.each<[cards: string, called: string | undefined, level?: LevelRank]>([
    ['H-2', 'single 15'],
    ['H-2', 'single 2', '3'],
    ['H-2 S-K', 'pair 13'],
    ['S-2 H-2', 'pair 15'],
    ['X-BJ X-BJ', 'pair 16'],
    ['X-BJ X-RJ', undefined],
    ['X-BJ X-BJ H-2', undefined],
    ['S-7 C-7 D-7 H-2 H-2', 'bomb 7'],
    ['S-7 S-7 C-7 C-7 D-7 D-7 H-7 H-7', 'bomb 7'],
    ['S-7 S-7 C-7 C-7 D-7 D-7 H-7 H-7 H-2', undefined],
    ['S-A D-2 C-3 D-4 S-5', 'straight 5'],
    ['S-10 D-J C-Q D-K S-A', 'straight 14'],
    ['S-Q S-K S-A S-2 S-3', undefined],
    ['S-3 H-4 C-5 D-6 S-7', 'straight 7', '5'],
    ['S-3 H-4 C-5 D-6 H-2', 'straight 7'],
    ['S-3 S-4 H-2 S-6 S-7', 'straight_flush 7'],
    ['S-A H-A C-2 D-2', undefined],
    ['S-K H-K C-A D-A', 'pair_run 14'],
    ['S-3 H-3 C-4 D-4 S-5 H-2', 'pair_run 5'],
    ['S-3 H-3 C-3 D-4 S-4 H-2', 'triple_run 4'],
    ['S-7 C-7 S-9 C-9 H-2', 'full_house 9'],
    ['S-7 C-7 D-7 S-9 C-9', 'full_house 7'],
    ['X-RJ X-RJ X-BJ X-BJ H-2', 'full_house 17'],
    ['X-RJ X-RJ X-BJ X-BJ', 'joker_bomb 17'],
    ['S-3 S-3 S-4', undefined],
  ])('%s: %s', (cards, name, level) => expect(called(cards, level)).toBe(name))

  it('are stronger from one bomb to the next', () => {
    const ladder = [
      'S-A H-A',
      'S-9 H-9 C-9 D-9',
      'S-2 C-2 D-2 H-2',
      'S-3 H-3 C-3 D-3 S-3',
      'S-5 S-6 S-7 S-8 S-9',
      'S-3 H-3 C-3 D-3 S-3 C-3',
      'S-3 H-3 C-3 D-3 S-3 C-3 D-3',
      'S-3 H-3 C-3 D-3 S-3 C-3 D-3 H-3',
      'X-RJ X-RJ X-BJ X-BJ',
    ].map((cards) => read(cards)!)
    for (const [i, higher] of ladder.entries()) for (const [j, lower] of ladder.entries()) expect(playBeats(higher, lower)).toBe(i > j)
    expect(playBeats(read('S-5 H-5 C-6 D-6 S-7 H-7')!, read('S-3 H-3 C-4 D-4')!)).toBe(false)
  })

  it('are refused with the reason', () => {
    const top = read('S-9')
    expect(['S-8', 'S-8 S-9', 'S-10'].map((cards) => checkPlay(parseCards(cards), top, '2').reason)).toEqual(['too_small', 'pattern', ''])
  })

  it('are all found in a hand, each kind once, with the bombs at the end', () => {
    const hand = sortHand(parseCards('S-9 C-9 S-K D-K S-A C-A H-2 S-5 C-5 D-5 H-5'), '2')
    const plays = listPlays(hand, undefined, '2')
    const names = plays.map(({ type, cards, rank }) => `${type} ${cards.length} ${rank}`)
    expect(new Set(names).size).toBe(names.length)
    expect(names).toEqual(expect.arrayContaining(['pair_run 4 14', 'triple 3 13', 'full_house 5 5', 'bomb 5 5', 'single 1 15']))
    expect(plays.map(isBomb).lastIndexOf(false)).toBeLessThan(plays.findIndex(isBomb))
    expect(listPlays(hand, read('X-RJ'), '2').every(isBomb)).toBe(true)
    // High cards and wild ones stay in the hand.
    const house = listPlays(parseCards('S-9 C-9 D-9 S-A C-A S-4 C-4 S-3 H-2'), undefined, '2').find(
      ({ type, rank }) => type === 'full_house' && rank === 9,
    )
    expect(house!.cards.map(({ rank }) => rank).join('')).toBe('99944')
  })
})

describe('a round', () => {
  const hands = (...cards: string[]) => cards.map(parseCards)

  it('deals the same cards for a seed, the level rank between jokers and aces', () => {
    const round = createRound({ seed: 7, levelRank: '5' })
    expect(createRound({ seed: 7, levelRank: '5' }).hands).toEqual(round.hands)
    expect(round.hands.map(({ length }) => length)).toEqual([27, 27, 27, 27])
    expect(sortHand(parseCards('S-A D-5 X-BJ H-K'), '5').map(({ rank }) => rank)).toEqual(['BJ', '5', 'A', 'K'])
  })

  it('gives the lead to the next seat when nobody beats the last cards of one that is out', () => {
    let round = createRound({ hands: hands('S-K', 'S-3 S-4', 'S-5 S-6', 'S-7 S-8') })
    const act = (seat: number, cards = '') => {
      const step = cards ? layCards(round, seat, parseCards(cards)) : passTurn(round, seat)
      round = step.round
      return step.reason
    }
    expect(act(0)).toBe('must_play')
    expect(act(1, 'S-3')).toBe('not_turn')
    expect(act(0, 'S-3')).toBe('not_owner')
    expect([act(0, 'S-K'), act(1), act(2), act(3)]).toEqual(['', '', '', ''])
    expect([round.turn, round.trick.top, round.finishOrder]).toEqual([1, undefined, [0]])
    // Seat 0 is waited for no more.
    expect([act(1, 'S-4'), act(2, 'S-5'), act(3), act(1), round.turn]).toEqual(['', '', '', '', 2])
    expect(act(2, 'S-6')).toBe('')
    expect([round.phase, round.winnerTeam, placesOf(round, 0), act(3)]).toEqual(['over', 0, [1, 2], 'not_playing'])
  })

  it('ends without a winner at its limit', () => {
    const { round } = layCards(createRound({ maxActions: 1 }), 0, createRound({}).hands[0]!.slice(0, 1))
    expect([round.phase, round.winnerTeam]).toEqual(['over', undefined])
  })
})
