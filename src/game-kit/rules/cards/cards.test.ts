/*
 * Checks how loosely written cards are read, and how they are numbered and named for the screen.
 * The first table feeds numbers, texts and objects to one parser and compares what comes out as a
 * short text. The tests after it go the other way, from rank and suit to a number, a picture or a
 * label, and pin what unknown input gives.
 */
import { expect, it } from 'vitest'
import {
  cardRankFromNumber,
  cardRankIconName,
  cardRankLabel,
  cardSuitIconName,
  makeJokerCard,
  normalizeCardRank,
  normalizeCardSuit,
  parsePlayingCard,
  playingCardIndex,
} from '.'

it.each([
  [0, 'spade A'],
  [12, 'spade K'],
  [13, 'heart A'],
  [51, 'club K'],
  [-1, 'club K'],
  [52, 'spade A'],
  [Number.NaN, ''],
  [null, ''],
  ['', ''],
  ['S10', 'spade 10'],
  ['spade-10', 'spade 10'],
  ['heart K', 'heart K'],
  ['H_Q', 'heart Q'],
  ['10', '10'],
  ['a', 'A'],
  ['AS', ''],
  ['big joker', 'big'],
  ['JOKER大', 'big'],
  ['joker', 'small'],
  [{ rank: 'ace', suit: 'S' }, 'spade A'],
  [{ r: 1, s: 'H' }, 'heart A'],
  [{ rank: null, value: 'JOKER_BIG' }, 'big'],
  [{ jokerType: 'small' }, 'small'],
])('reads the card %j', (written, card) => {
  // Empty fields drop out, so a joker shows as its kind alone and no card at all as an empty text.
  const { suit, rank, joker } = parsePlayingCard(written)
  expect([suit, rank, joker].filter(Boolean).join(' ')).toBe(card)
})

it('numbers the cards, and knows ranks and suits by their other names', () => {
  // Suit 5 goes round to row 1, so the queen is 13 + 11 = 24; suit -1 is row 3, so the ace is 39.
  expect([
    playingCardIndex(1, 0),
    playingCardIndex(13, 3),
    playingCardIndex('Q', 5),
    playingCardIndex(14, 0),
    playingCardIndex(1, -1),
  ]).toEqual([0, 51, 24, -1, 39])
  expect([cardRankFromNumber(1), cardRankFromNumber(12.7), cardRankFromNumber(0), cardRankFromNumber('king')]).toEqual(['A', 'Q', '', 'K'])
  expect(['flower', ' Tile ', 'constructor', ''].map(normalizeCardSuit)).toEqual(['club', 'diamond', '', ''])
  expect(['t', 11, 0, 'JOKER'].map(normalizeCardRank)).toEqual(['10', '', '', ''])
  expect(makeJokerCard('BIG')).toEqual({ suit: '', rank: '', joker: 'big' })
})

it('names pictures and labels', () => {
  expect([cardRankIconName('jack'), cardRankIconName('card_joker_big'), cardRankIconName('11')]).toEqual([
    'card_rank_J',
    'card_joker_big',
    '',
  ])
  expect([cardSuitIconName('H'), cardSuitIconName('stars')]).toEqual(['heart_egg', ''])
  expect([cardRankLabel('card_joker_big'), cardRankLabel('ace'), cardRankLabel(11)]).toEqual(['★', 'A', ''])
})
