/** Doudizhu cards, such as "S8", "HT" (a ten), "bj" and "rj" (the jokers), and what can be played of them together. */

export type ComboType =
  | 'single'
  | 'pair'
  | 'trio'
  | 'trio_single'
  | 'trio_pair'
  | 'straight'
  | 'straight_pair'
  | 'plane'
  | 'plane_single'
  | 'plane_pair'
  | 'four_two_single'
  | 'four_two_pair'
  | 'bomb'
  | 'rocket'

/** One way to read some cards. */
export interface DoudizhuCombo {
  type: ComboType
  /** Decides which of two is higher. */
  main: number
  size: number
  cards: string[]
  /** The same for the same cards read in the same way. */
  key: string
  /** The ranks of a straight, a run of pairs or a plane. */
  chainRanks: string[]
}

/** The cards of each rank. */
export type RankGroups = Record<string, string[]>

const RANKS = [...'3456789TJQKA2', 'BJ', 'RJ']
/** The two and the jokers are in no chain. */
export const HIGHEST_IN_CHAIN = 14

const buildDeck = (): string[] => [...[...'SHDC'].flatMap((suit) => RANKS.slice(0, 13).map((rank) => suit + rank)), 'bj', 'rj']
export const DECK: readonly string[] = buildDeck()

export const isJoker = (card: string): boolean => card === 'bj' || card === 'rj'
export const rankOf = (card: string): string => (isJoker(card) ? card.toUpperCase() : card.slice(1))

const ORDERS = new Map(RANKS.map((rank, i) => [rank, i + 3]))
for (const card of DECK) ORDERS.set(card, ORDERS.get(rankOf(card))!)
/** How high a rank or a card is: 3 to 17, or 0 for any other text. */
export const orderOf = (text: string): number => ORDERS.get(text) ?? 0

const byCode = (a: string, b: string) => (a < b ? -1 : a > b ? 1 : 0)
export const sortHandDesc = (cards: readonly string[]): string[] => [...cards].sort((a, b) => orderOf(b) - orderOf(a) || byCode(a, b))
export const cardsKey = (cards: readonly string[]): string => [...cards].sort(byCode).join('|')

export function groupByRank(cards: readonly string[]): RankGroups {
  const groups: RankGroups = {}
  for (const card of [...cards].sort(byCode)) (groups[rankOf(card)] ??= []).push(card)
  return groups
}
/** From the lowest to the highest. */
export const ranksIn = (groups: RankGroups): string[] => Object.keys(groups).sort((a, b) => orderOf(a) - orderOf(b))
export const takeOfRank = (groups: RankGroups, rank: string, n: number): string[] => groups[rank]?.slice(0, n) ?? []

export const makeCombo = (type: ComboType, main: number, cards: string[], chainRanks: string[] = []): DoudizhuCombo => ({
  type,
  main,
  size: cards.length,
  cards,
  key: `${type}#${cardsKey(cards)}`,
  chainRanks,
})

/** Each combo once; of two that read the same, the first stays. */
export function withoutRepeats(combos: DoudizhuCombo[]): DoudizhuCombo[] {
  const seen = new Set<string>()
  return combos.filter(({ key }) => !seen.has(key) && seen.add(key))
}

/** Ranks that follow one another, in runs as long as they go. Only those with so many cards count. */
export function chainsOf(groups: RankGroups, cardsEach: number): string[][] {
  const runs: string[][] = []
  for (const rank of ranksIn(groups)) {
    const last = runs.at(-1)
    if (groups[rank]!.length < cardsEach || orderOf(rank) > HIGHEST_IN_CHAIN) continue
    if (last && orderOf(last.at(-1)!) === orderOf(rank) - 1) last.push(rank)
    else runs.push([rank])
  }
  return runs
}

/** All pieces of that length, from the lowest. */
export const windowsOf = <T,>(run: readonly T[], length: number): T[][] =>
  Array.from({ length: Math.max(0, run.length - length + 1) }, (_, i) => run.slice(i, i + length))

/** Trios that follow one another, alone or with a card or a pair for each. */
function planesIn(cards: string[], groups: RankGroups): DoudizhuCombo[] {
  const found: DoudizhuCombo[] = []
  for (const run of chainsOf(groups, 3))
    for (let length = 2; length <= Math.min(run.length, 6); length++)
      for (const ranks of windowsOf(run, length)) {
        const body = new Set(ranks.flatMap((rank) => takeOfRank(groups, rank, 3)))
        const rest = cards.filter((card) => !body.has(card))
        const plane = (type: ComboType) => found.push(makeCombo(type, orderOf(ranks.at(-1)!), cards, ranks))
        if (!rest.length) plane('plane')
        if (rest.length === length) plane('plane_single')
        if (rest.length === 2 * length && arePairs(rest, length)) plane('plane_pair')
      }
  return found
}
function arePairs(cards: string[], count: number): boolean {
  const groups = Object.values(groupByRank(cards))
  return groups.length === count && groups.every(({ length }) => length === 2)
}

/** Every way to read exactly these cards. */
export function classifyCombo(cards: string[]): DoudizhuCombo[] {
  const groups = groupByRank(cards)
  const ranks = ranksIn(groups)
  const size = cards.length
  const rankWith = (count: number) => ranks.filter((rank) => groups[rank]!.length === count)
  const read = (type: ComboType, rank: string, chain?: string[]) => makeCombo(type, orderOf(rank), cards, chain)

  if (!size) return []
  if (size === 2 && ranks.join() === 'BJ,RJ') return [read('rocket', 'RJ')]
  if (size <= 4) {
    if (ranks.length === 1) return [read((['single', 'pair', 'trio', 'bomb'] as const)[size - 1]!, ranks[0]!)]
    const [trio] = rankWith(3)
    return trio ? [read('trio_single', trio)] : []
  }

  const found: DoudizhuCombo[] = []
  const [trio] = rankWith(3)
  if (size === 5 && ranks.length === 2 && trio) found.push(read('trio_pair', trio))
  const top = ranks.at(-1)!
  const isChain = orderOf(top) <= HIGHEST_IN_CHAIN && orderOf(top) - orderOf(ranks[0]!) === ranks.length - 1
  if (isChain && size === ranks.length) found.push(read('straight', top, ranks))
  if (isChain && ranks.length >= 3 && rankWith(2).length === ranks.length) found.push(read('straight_pair', top, ranks))
  found.push(...planesIn(cards, groups))
  const fours = rankWith(4)
  if (fours.length === 1) {
    const others = cards.filter((card) => rankOf(card) !== fours[0])
    if (size === 6) found.push(read('four_two_single', fours[0]!))
    if (size === 8 && arePairs(others, 2)) found.push(read('four_two_pair', fours[0]!))
  }
  return withoutRepeats(found)
}

/** Whether it may be played on the last one. On an empty table, anything may. */
export function beatsCombo(candidate: DoudizhuCombo, previous?: DoudizhuCombo): boolean {
  if (!previous || candidate.type === 'rocket') return true
  if (previous.type === 'rocket') return false
  if (candidate.type === 'bomb' && previous.type !== 'bomb') return true
  return candidate.type === previous.type && candidate.size === previous.size && candidate.main > previous.main
}

/** What some cards are best called. */
export function bestComboOf(cards: string[]): DoudizhuCombo | undefined {
  const weight = ({ type, size, chainRanks }: DoudizhuCombo) =>
    type === 'rocket' ? 1000 : type === 'bomb' ? 900 : 10 * size + chainRanks.length
  return classifyCombo(cards).reduce<DoudizhuCombo | undefined>(
    (best, combo) => (best && weight(best) >= weight(combo) ? best : combo),
    undefined,
  )
}
