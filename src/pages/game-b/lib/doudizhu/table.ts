/** A round as the table shows it. */
import type { CardKey, CardRival } from '@/components/game/cards/types'
import { bidOptions, isFarmer, seatToAct, type DoudizhuRun } from '@/game-kit/rules/doudizhu/round'
import { textsOf } from '@/utils/i18n'
import { sayCards, seatName, tableCard } from './words'
import './texts'

const say = textsOf('doudizhuPage')
/**
 * Indexed by seat; seat 0 is the member, whom rivalsIn leaves out, so its face stays blank.
 */
const FACES = ['', 'panda', 'fox']
const BIDS = { call: 'bidCall', grab: 'bidGrab', pass: 'bidPass' } as const

/**
 * Empty during the bidding, when no role is settled yet.
 */
export const roleIn = (run: DoudizhuRun, seat: number): string =>
  run.phase === 'bid' ? '' : say(isFarmer(run, seat) ? 'roleFarmer' : 'roleLandlord')

/** What a seat did last. Of whoever is to act, or has the play on the table, nothing need be said. */
function didLast({ phase, bid, actions, lastPlay }: DoudizhuRun, seat: number): string {
  if (phase === 'bid') {
    const ownBid = bid.log.find((entry) => entry.seat === seat)
    return ownBid ? say(BIDS[ownBid.choice]) : ''
  }
  // A seat whose play still lies on the table gets no text, since beatIn already shows it.
  const last = lastPlay?.seat === seat ? undefined : actions.filter((action) => action.seat === seat).at(-1)
  if (last?.type === 'pass') return say('passTag')
  return last?.type === 'play' ? sayCards(last.cards) : ''
}

/**
 * Seat 2 comes first because it sits on the left and seat 1 on the right, as seatName has it.
 */
export const rivalsIn = (run: DoudizhuRun): CardRival[] =>
  [2, 1].map((seat) => {
    const lit = seatToAct(run) === seat
    return {
      id: seat,
      name: seatName(seat),
      icon: FACES[seat],
      left: run.hands[seat]!.length,
      role: roleIn(run, seat),
      crowned: run.landlord === seat,
      did: lit ? '' : didLast(run, seat),
      lit,
    }
  })

/**
 * The room passes its own nameOf to show members' names; rounds against the computer can do with
 * the seat names. Without a last play the table is said to be empty.
 */
export function beatIn({ phase, lastPlay }: DoudizhuRun, nameOf = seatName) {
  if (phase === 'bid') return { words: say('bidTitle') }
  if (!lastPlay) return { words: say('tableEmpty') }
  return { words: say('tablePlayFmt', { name: nameOf(lastPlay.seat) }), cards: lastPlay.cards.map(tableCard) }
}

/** While the landlord is sought, the keys bid. */
export function bidKeys(run: DoudizhuRun): CardKey[] {
  const off = seatToAct(run) !== 0
  // The wish serves both as the key's id and as the index into BIDS, so a new choice needs an
  // entry there too.
  const wish = bidOptions(run, 0).canGrab ? 'grab' : 'call'
  return [
    { id: 'none', name: say('bidPass'), off },
    { id: wish, name: say(BIDS[wish]), off, gold: true },
  ]
}
