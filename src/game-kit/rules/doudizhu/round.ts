/**
 * A round of doudizhu: dealing, bidding for the landlord, laying cards and passing. Seat 0 is the member, 1 and 2 follow in turn.
 * Each step takes a round and answers a new one, or why it can't be done.
 */
import { hashText, seededRandom, shuffleList } from '../random'
import {
  beatsCombo,
  bestComboOf,
  chainsOf,
  classifyCombo,
  DECK,
  groupByRank,
  sortHandDesc,
  type ComboType,
  type DoudizhuCombo,
} from './combos'

export type BidChoice = 'call' | 'grab' | 'pass'
export type Refusal =
  | 'not_bidding'
  | 'not_playing'
  | 'not_your_turn'
  | 'cannot_call'
  | 'cannot_grab'
  | 'bad_shape'
  | 'not_owned'
  | 'too_small'
  | 'must_play'
  | 'empty'

export type RunAction =
  | { seat: number; type: 'bid'; choice: BidChoice }
  | { seat: number; type: 'play'; cards: string[]; combo_type: ComboType; size: number }
  | { seat: number; type: 'pass' }

/**
 * Steps build a new round by spreading the old one, so both share the parts that did not change.
 * Changing an array in place would alter earlier rounds as well.
 */
export interface DoudizhuRun {
  /** Dealt and bid for, or with hands that are given. */
  mode: 'full' | 'endgame'
  tierId: string
  seed: number
  levelId: number
  phase: 'bid' | 'playing' | 'over'
  /**
   * Stands at 0 during the bidding, before anybody is landlord; read it once the phase is
   * 'playing'.
   */
  landlord: number
  /** Who is to lay cards; -1 while nobody is. */
  turn: number
  /** Each from the highest card to the lowest. */
  hands: string[][]
  /**
   * The three cards left over from dealing; empty in a round with given hands.
   */
  bottom: string[]
  /** The landlord has taken the bottom cards, and all have seen them. */
  bottomRevealed: boolean
  /**
   * Missing while the seat in turn is free to lead.
   */
  lastPlay?: { seat: number; cards: string[]; combo: DoudizhuCombo }
  /**
   * 0 or 1: the second pass in a row ends the trick and sets it back to 0.
   */
  passStreak: number
  /** How many steps there were. */
  ply: number
  actions: RunAction[]
  /** How often each seat has laid cards. */
  playCount: number[]
  /**
   * -1 until a hand is empty.
   */
  winnerSeat: number
  /** How often cards were dealt again because nobody bid. */
  redealCount: number
  /**
   * `index` counts the bids made in this deal and points at the next seat in `order`; `callerSeat`
   * is the last one to call or grab, or -1.
   */
  bid: { order: number[]; index: number; callerSeat: number; log: { seat: number; choice: BidChoice }[] }
}

/** The hands of a round that begins in its middle. */
export interface FixedDeal {
  id: number
  landlord: number
  seed: number
  hands: string[][]
}

/**
 * When `ok` is false, `run` is the very round that was given, so a caller may go on with it either
 * way.
 */
export type Step = { run: DoudizhuRun; ok: boolean; reason: Refusal | '' }

const SEATS = [0, 1, 2]
const DEFAULT_SEED = 20260929
const MOST_REDEALS = 3

export const nextSeat = (seat: number): number => (seat + 1) % 3
export const isFarmer = ({ landlord }: DoudizhuRun, seat: number): boolean => seat !== landlord
/**
 * Two different seats are on one side when both are farmers.
 */
export const sameSide = (run: DoudizhuRun, a: number, b: number): boolean => a === b || (isFarmer(run, a) && isFarmer(run, b))
export const sideOf = (run: DoudizhuRun, seat: number) => (isFarmer(run, seat) ? 'farmer' : 'landlord')
export const actionCount = ({ actions }: DoudizhuRun): number => actions.length

const refuse = (run: DoudizhuRun, reason: Refusal): Step => ({ run, ok: false, reason })
const accept = (run: DoudizhuRun): Step => ({ run, ok: true, reason: '' })

/** The same seed and index always give the same cards. */
export function dealHands(seed: number, index: number) {
  // The index is part of the hashed text, so a new deal from the same seed gets its own shuffle.
  const cards = shuffleList(DECK, seededRandom(hashText(`${seed}#${index}`), 1))
  // Three hands of 17 take places 0 to 50, and the last three cards are the bottom.
  return { hands: SEATS.map((seat) => sortHandDesc(cards.slice(seat * 17, seat * 17 + 17))), bottom: cards.slice(51) }
}

interface RunOptions {
  mode?: string
  tierId?: string
  seed?: number
  bidStartSeat?: number
  level?: FixedDeal
  landlord?: number
}

/**
 * A function and not a constant, so that rounds don't start out sharing the same arrays.
 */
const emptyRun = (tierId = 'novice'): DoudizhuRun => ({
  mode: 'endgame',
  tierId,
  seed: DEFAULT_SEED,
  levelId: 0,
  phase: 'playing',
  landlord: 0,
  turn: -1,
  hands: [[], [], []],
  bottom: [],
  bottomRevealed: false,
  passStreak: 0,
  ply: 0,
  actions: [],
  playCount: [0, 0, 0],
  winnerSeat: -1,
  redealCount: 0,
  bid: { order: [], index: 0, callerSeat: -1, log: [] },
})

export function createFullRun({ tierId, seed: givenSeed, bidStartSeat }: RunOptions): DoudizhuRun {
  // A seed of 0 counts as none.
  const seed = givenSeed || DEFAULT_SEED
  const first = bidStartSeat || seed % 3
  return {
    ...emptyRun(tierId),
    mode: 'full',
    seed,
    phase: 'bid',
    ...dealHands(seed, 0),
    bid: { order: [first, nextSeat(first), nextSeat(nextSeat(first))], index: 0, callerSeat: -1, log: [] },
  }
}

/**
 * Skips the bidding: the phase is 'playing' from the start, and the landlord leads.
 */
export function createEndgameRun(level: FixedDeal | undefined, { tierId, seed, landlord }: RunOptions = {}): DoudizhuRun {
  if (!level) throw new Error('createEndgameRun 需要 level')
  // A landlord from the options goes before the level's, and seat 0 counts as given.
  const leader = landlord ?? level.landlord
  return {
    ...emptyRun(tierId),
    seed: seed || level.seed,
    levelId: level.id,
    hands: level.hands.map(sortHandDesc),
    landlord: leader,
    turn: leader,
  }
}

/**
 * Whatever is not 'full' is played from a level, and throws without one.
 */
export const createRun = (options: RunOptions): DoudizhuRun =>
  options.mode === 'full' ? createFullRun(options) : createEndgameRun(options.level, options)

/**
 * -1 means that nobody can act, as after the end.
 */
export function seatToAct({ phase, bid, turn }: DoudizhuRun): number {
  if (phase === 'bid') return bid.order[bid.index] ?? -1
  return phase === 'playing' ? turn : -1
}

/** What a seat has to beat; nothing where it leads. */
export const comboToBeat = ({ lastPlay }: Pick<DoudizhuRun, 'lastPlay'>, seat: number): DoudizhuCombo | undefined =>
  lastPlay && lastPlay.seat !== seat ? lastPlay.combo : undefined

// ── bidding ──

export const bidOptions = ({ bid: { callerSeat } }: DoudizhuRun, seat: number) => ({
  canCall: callerSeat < 0,
  canGrab: callerSeat >= 0 && callerSeat !== seat,
  canPass: true,
})

/** How much a hand is worth to whoever bids. */
export function handValue(hand: readonly string[]): number {
  // Points for one card of the rank; ranks that are not listed add nothing by themselves.
  const worth: Record<string, number> = { RJ: 6, BJ: 4, 2: 3, A: 1.5, K: 0.6, Q: 0.3 }
  const groups = groupByRank(hand)
  // The 0 is there for an empty hand, where the maximum of nothing would be -Infinity.
  const longest = Math.max(0, ...chainsOf(groups, 1).map(({ length }) => length))
  // Four of a rank add 7 on top of their cards. The longest run adds 0.8 for five ranks, 1.6 for
  // six and so on.
  const sum = Object.entries(groups).reduce(
    (total, [rank, cards]) => total + (worth[rank] ?? 0) * cards.length + (cards.length === 4 ? 7 : 0),
    longest >= 5 ? 0.8 * (longest - 4) : 0,
  )
  // One decimal is kept, which also removes the small errors of adding fractions, so that equal
  // hands compare as equal.
  return Math.round(sum * 10) / 10
}

/** One round of three bids: whoever called or grabbed last is the landlord. */
export function applyBid(run: DoudizhuRun, seat: number, wish: string): Step {
  if (run.phase !== 'bid') return refuse(run, 'not_bidding')
  if (seat !== seatToAct(run)) return refuse(run, 'not_your_turn')
  // Any other word counts as a pass, so an unknown wish still uses up the seat's bid.
  const choice: BidChoice = wish === 'grab' || wish === 'call' ? wish : 'pass'
  // Somebody has to call before others can grab, and after the first call there is no second one.
  const { canCall, canGrab } = bidOptions(run, seat)
  if (choice === 'grab' && !canGrab) return refuse(run, 'cannot_grab')
  if (choice === 'call' && !canCall) return refuse(run, 'cannot_call')

  // A pass leaves the caller as it was: after call, pass, pass the first seat is still the one.
  const bid = {
    ...run.bid,
    index: run.bid.index + 1,
    callerSeat: choice === 'pass' ? run.bid.callerSeat : seat,
    log: [...run.bid.log, { seat, choice }],
  }
  const next = { ...run, bid, ply: run.ply + 1, actions: [...run.actions, { seat, type: 'bid' as const, choice }] }
  // The third bid closes the bidding, even when the last seat has just grabbed.
  return accept(bid.index < 3 ? next : endBidding(next))
}

function endBidding(run: DoudizhuRun): DoudizhuRun {
  const { bid, seed, hands } = run
  if (bid.callerSeat >= 0) return crown(run, bid.callerSeat)
  // Reached when all three passed. The count so far also picks the next deal: index 0 was the
  // first one, 1 to 3 are the new ones.
  if (run.redealCount < MOST_REDEALS) {
    const redealCount = run.redealCount + 1
    // The order of bidding stays, and so do `ply` and `actions`, which run on over the deals.
    // `callerSeat` is still -1 here and needs no reset.
    return { ...run, redealCount, ...dealHands(seed, redealCount), bid: { ...bid, index: 0, log: [] } }
  }
  const values = hands.map(handValue)
  // Of equally strong hands, the lowest seat gets it.
  return crown(run, values.indexOf(Math.max(...values)))
}

/**
 * The bottom cards are sorted into the landlord's hand, because hands are kept from high to low.
 * `bottom` itself stays filled, so it can still be shown.
 */
const crown = (run: DoudizhuRun, landlord: number): DoudizhuRun => ({
  ...run,
  landlord,
  hands: run.hands.map((hand, seat) => (seat === landlord ? sortHandDesc([...hand, ...run.bottom]) : hand)),
  bottomRevealed: true,
  phase: 'playing',
  turn: landlord,
})

// ── laying cards ──

const holds = (hand: readonly string[], cards: readonly string[]) =>
  new Set(cards).size === cards.length && cards.every((card) => hand.includes(card))

export function applyPlay(run: DoudizhuRun, seat: number, cards: string[]): Step {
  if (run.phase !== 'playing') return refuse(run, 'not_playing')
  if (seat !== run.turn) return refuse(run, 'not_your_turn')
  // The shape is judged before the hand, so cards that are neither a combo nor owned answer
  // 'bad_shape'.
  const readings = classifyCombo(cards)
  if (!readings.length) return refuse(run, 'bad_shape')
  // Also refuses a card named twice, which would otherwise read as a pair.
  if (!holds(run.hands[seat]!, cards)) return refuse(run, 'not_owned')
  // The same cards may read in several ways, and one reading may fail where a later one beats the
  // last play. With nothing to beat, the first reading is taken.
  const combo = readings.find((reading) => beatsCombo(reading, comboToBeat(run, seat)))
  if (!combo) return refuse(run, 'too_small')

  const hands = run.hands.map((hand, i) => (i === seat ? hand.filter((card) => !cards.includes(card)) : hand))
  // An empty hand ends the round at once; the turn of -1 and the new phase make later plays and
  // passes fail.
  const isOver = !hands[seat]!.length
  // The given `cards` array itself is kept in `lastPlay` and in `actions`, so the caller must not
  // change it afterwards.
  return accept({
    ...run,
    hands,
    lastPlay: { seat, cards, combo },
    passStreak: 0,
    ply: run.ply + 1,
    actions: [...run.actions, { seat, type: 'play', cards, combo_type: combo.type, size: combo.size }],
    playCount: run.playCount.map((count, i) => (i === seat ? count + 1 : count)),
    ...(isOver ? { phase: 'over', winnerSeat: seat, turn: -1 } : { turn: nextSeat(seat) }),
  })
}

export function applyPass(run: DoudizhuRun, seat: number): Step {
  if (run.phase !== 'playing') return refuse(run, 'not_playing')
  if (seat !== run.turn) return refuse(run, 'not_your_turn')
  // Whoever leads has to lay something. This also makes sure that there is a last play to go back
  // to below.
  if (!comboToBeat(run, seat)) return refuse(run, 'must_play')

  // Shared by both outcomes. After seat 1 lays, a pass by 2 gives the turn to 0, and a pass by 0
  // gives it back to 1 with an empty table.
  const next: DoudizhuRun = { ...run, ply: run.ply + 1, actions: [...run.actions, { seat, type: 'pass' }] }
  // Nobody beat it: whoever laid it begins anew.
  if (run.passStreak === 1) return accept({ ...next, turn: run.lastPlay!.seat, lastPlay: undefined, passStreak: 0 })
  return accept({ ...next, turn: nextSeat(seat), passStreak: 1 })
}

/** Whether the member may lay these cards now, and what they are called. */
export function checkPlayerPlay(run: DoudizhuRun, cards: string[]): { ok: boolean; reason: Refusal | ''; combo?: DoudizhuCombo } {
  const no = (reason: Refusal) => ({ ok: false, reason })
  if (run.phase !== 'playing') return no('not_playing')
  if (run.turn !== 0) return no('not_your_turn')
  if (!cards.length) return no('empty')
  // Unlike in applyPlay, the hand is checked before the shape, so foreign cards answer 'not_owned'
  // even if they form no combo.
  if (!holds(run.hands[0]!, cards)) return no('not_owned')
  const readings = classifyCombo(cards)
  if (!readings.length) return no('bad_shape')
  // One reading that beats the last play is enough.
  if (!readings.some((reading) => beatsCombo(reading, comboToBeat(run, 0)))) return no('too_small')
  // The name is that of the heaviest reading, which can differ from the one applyPlay lays: four
  // trios from 3 to 6 are called a plane here, but led as a plane with singles.
  return { ok: true, reason: '', combo: bestComboOf(cards) }
}
