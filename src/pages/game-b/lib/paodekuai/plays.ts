/** What can be laid in a paodekuai endgame, and what beats what. Cards are texts such as "S3" and "H10", the 2 is the highest. */

const SUITS = 'SHDC'
const RANKS = ['3', '4', '5', '6', '7', '8', '9', '10', 'J', 'Q', 'K', 'A', '2']
const [THREE, ACE] = [3, 14]

export type PlayType = 'single' | 'pair' | 'triple' | 'triple_one' | 'straight' | 'straight_pair' | 'bomb'

export interface Play {
  type: PlayType
  /** Of a straight its highest rank, of a triple with a card that of the triple. */
  rank: number
  /** Always in the order of a hand. */
  cards: string[]
}

/** Why some cards are no play. */
export type Flaw = 'empty' | 'unknown' | 'two_in_straight' | 'not_consecutive' | 'rank_mismatch' | 'too_short'

/** From 3 to 15. */
export const rankOf = (card: string): number => RANKS.indexOf(card.slice(1)) + THREE

export const sortCards = (cards: readonly string[]): string[] =>
  [...cards].sort((one, other) => rankOf(one) - rankOf(other) || SUITS.indexOf(one[0]!) - SUITS.indexOf(other[0]!))

/** "S3 H4" as two cards. */
export const cardsIn = (text: string): string[] => sortCards(text.split(' ').filter(Boolean))

/** The cards of each rank, from the lowest. */
function groupsOf(hand: readonly string[]): [rank: number, cards: string[]][] {
  const groups = new Map<number, string[]>()
  for (const card of sortCards(hand)) groups.set(rankOf(card), [...(groups.get(rankOf(card)) ?? []), card])
  return [...groups]
}

const isRow = (ranks: readonly number[]) => ranks.every((rank, i) => !i || rank === ranks[i - 1]! + 1)

export function classify(givenCards: readonly string[]): { play?: Play; reason?: Flaw } {
  const cards = sortCards(givenCards)
  const groups = groupsOf(cards)
  const ranks = groups.map(([rank]) => rank)
  const each = groups[0]?.[1].length ?? 0
  const isEven = groups.every(([, same]) => same.length === each)
  const ok = (type: PlayType, rank = ranks.at(-1)!) => ({ play: { type, rank, cards } })

  if (!cards.length) return { reason: 'empty' }
  if (groups.length === 1) return ok((['single', 'pair', 'triple', 'bomb'] as const)[each - 1]!)
  if (isEven && each < 3 && groups.length > 2) {
    if (!isRow(ranks)) return { reason: 'not_consecutive' }
    return ranks.at(-1)! > ACE ? { reason: 'two_in_straight' } : ok(each === 1 ? 'straight' : 'straight_pair')
  }
  if (cards.length > 4) return { reason: 'unknown' }
  const triple = groups.find(([, same]) => same.length === 3)
  if (triple) return ok('triple_one', triple[0])
  return { reason: cards.length === 4 && isEven ? 'too_short' : 'rank_mismatch' }
}

export function beats(play: Play, target?: Play): boolean {
  if (!target) return true
  if (play.type === 'bomb' && target.type !== 'bomb') return true
  return play.type === target.type && play.cards.length === target.cards.length && play.rank > target.rank
}

/** All that a hand can lay on a play, or lead with. Of equal cards the first ones are taken. */
export function listPlays(hand: readonly string[], target?: Play): Play[] {
  const groups = groupsOf(hand)
  const plays: Play[] = []
  for (const [rank, same] of groups)
    (['single', 'pair', 'triple', 'bomb'] as const)
      .slice(0, same.length)
      .forEach((type, i) => plays.push({ type, rank, cards: same.slice(0, i + 1) }))
  for (const [rank, same] of groups.filter(([, { length }]) => length > 2))
    for (const [other, [card]] of groups)
      if (other !== rank) plays.push({ type: 'triple_one', rank, cards: sortCards([...same.slice(0, 3), card!]) })
  for (const [type, each] of [
    ['straight', 1],
    ['straight_pair', 2],
  ] as const) {
    const fit = groups.filter(([rank, { length }]) => rank <= ACE && length >= each)
    for (let size = 3; size <= fit.length; size++)
      for (let from = 0; from + size <= fit.length; from++) {
        const row = fit.slice(from, from + size)
        if (isRow(row.map(([rank]) => rank)))
          plays.push({ type, rank: row.at(-1)![0], cards: row.flatMap(([, same]) => same.slice(0, each)) })
      }
  }
  return plays.filter((play) => beats(play, target))
}
