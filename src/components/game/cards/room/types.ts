import type { CardTable } from '@/api/modules/game-room'
import type { RoomOutcome } from '@/composables/useGameRoom'
import type { Figure } from '../../types'
import type { CardRival, TableCard } from '../types'
import type { TurnedTable } from './turn-table'

type NameOf = (seat: number) => string

/** What rooms need to know of a game of cards. `Round` is what its own rules work with, with the member on seat 0. */
export interface CardRoomGame<Table extends CardTable, Round> {
  /** By which the server knows it. */
  code: string
  name: () => string
  seats: number
  /** What a seat is called where its member has no name. */
  seatName: (seat: number) => string
  /** A card as the game's rules write it, whichever way a server does. */
  spell?: (card: string) => string
  /** Of other hands, only the number of cards is true. */
  read: (table: Table, turned: TurnedTable) => Round
  look: (round: Round, nameOf: NameOf) => RoomLook
  /** What chosen cards are called, and whether they may be laid now. It is advice: what the server takes is up to the server. */
  judge: (round: Round, cards: string[]) => { name: string; isHigher: boolean } | undefined
  /** Cards that these rules have no name for aren't sent at all. */
  knowsAll?: boolean
  /** Nothing in the member's hand beats what lies there. */
  isStuck: (round: Round) => boolean
  /** Whether another seat is on the member's side. */
  isPartner?: (round: Round, seat: number) => boolean
  /** How it went for the member, as far as the table tells. */
  outcomeAt: (table: Table) => RoomOutcome | undefined
  /** Who was out first, once it is over; nothing where that is unknown. */
  tell: (round: Round, nameOf: NameOf, result: string) => string | undefined
  figures?: (round: Round) => Figure[]
}

export interface RoomLook {
  hand: TableCard[]
  rivals: CardRival[]
  beat: { words: string; cards?: TableCard[] }
  /** The member's own, with a crown where they play alone. */
  role?: string
  crowned?: boolean
}
