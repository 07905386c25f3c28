/** The computer players. All that they do follows from the round, its seed and their level. */
import {
  applyBid,
  applyPass,
  applyPlay,
  bidOptions,
  comboToBeat,
  handValue,
  seatToAct,
  type BidChoice,
  type DoudizhuRun,
} from '@/game-kit/rules/doudizhu/round'
import { hashText } from '@/game-kit/rules/random'
import { fewestElsewhere, listBeats, playCost, type PlayView } from './moves'
import { tierById } from './tiers'

/** A fraction from 0 up to 1 that is always the same for the same values. */
export function hashUnit(...values: (string | number)[]): number {
  let hash = hashText(values.join('#'))
  hash = Math.imul(hash ^ (hash >>> 13), 1540483477)
  return ((hash ^ (hash >>> 15)) >>> 0) / 2 ** 32
}

export function chooseBid(run: DoudizhuRun, seat: number): BidChoice {
  const { canGrab } = bidOptions(run, seat)
  const isWorth = handValue(run.hands[seat]!) >= tierById(run.tierId).bid_threshold + (canGrab ? 2 : 0)
  if (!isWorth) return 'pass'
  return canGrab ? 'grab' : 'call'
}

type Reason = 'empty' | 'no_beat' | 'no_lead' | 'finish' | 'support_partner' | 'blunder' | 'follow' | 'hold'

/** The cards to lay, or none to pass, and why. */
export function choosePlay(view: PlayView, seat: number, tierId: string): { cards: string[]; reason: Reason } {
  const pass = (reason: Reason) => ({ cards: [], reason })
  const tier = tierById(tierId)
  const hand = view.hands[seat]!
  const previous = comboToBeat(view, seat)
  if (!hand.length) return pass('empty')
  const candidates = listBeats(hand, previous)
  if (!candidates.length) return pass(previous ? 'no_beat' : 'no_lead')
  const last = candidates.find(({ size }) => size === hand.length)
  if (last) return { cards: last.cards, reason: 'finish' }

  const { landlord, lastPlay } = view
  const isPartners = previous && seat !== landlord && lastPlay!.seat !== landlord
  if (isPartners && view.hands[landlord]!.length > 2) return pass('support_partner')

  const ranked = candidates
    .map((combo) => ({ combo, cost: playCost(combo, hand, view, seat) }))
    .sort((a, b) => a.cost - b.cost || b.combo.size - a.combo.size || a.combo.main - b.combo.main)
  const [best, ...others] = ranked
  const draw = (...more: string[]) => hashUnit(view.seed, view.ply, seat, ...more)
  if (others.length && draw(tier.id) < tier.blunder)
    return { cards: others[Math.floor(draw('alt') * others.length)]!.combo.cards, reason: 'blunder' }

  // High cards wait until somebody is about to go out.
  const fewest = fewestElsewhere(view, seat)
  const limit = fewest <= 2 ? 200 : fewest <= 4 ? 16 : 9
  return previous && best!.cost > limit ? pass('hold') : { cards: best!.combo.cards, reason: 'follow' }
}

/** The round after the computer player has acted whose turn it is. */
export function computerTurnStep(run: DoudizhuRun): DoudizhuRun {
  const seat = seatToAct(run)
  if (seat <= 0) return run
  if (run.phase === 'bid') return applyBid(run, seat, chooseBid(run, seat)).run
  const { cards } = choosePlay(run, seat, run.tierId)
  const played = cards.length ? applyPlay(run, seat, cards) : undefined
  return played?.ok ? played.run : applyPass(run, seat).run
}
