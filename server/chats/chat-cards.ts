/**
 * Things that people show each other in a conversation. A message keeps what kind of thing it is and its number; name,
 * picture and price are read from the thing's own rows, for whoever looks, so that nobody can make them up.
 */
import { REFUSED } from '@/api/codes'
import type { ChatCard } from '@/api/modules/private-chat'
import { allFamilies, refuse, type Database } from '../family'
import type { CardKind, CardThing, Showing } from '../messages/card-kind'

export const cardKind = (kind: string): CardKind | undefined =>
  allFamilies().find(({ cards = {} }) => Object.hasOwn(cards, kind))?.cards![kind]

/** A thing that is gone has its number left. */
export const readCard = (db: Database, kind: CardKind, thing: Partial<CardThing>, showing: Showing): ChatCard => ({
  ...(thing.id && kind.read(db, { ...thing, id: thing.id }, showing)),
  id: thing.id ?? 0,
})

/** Takes only the number of the thing from what the app sent, and refuses what the sender can't see. */
export function thingOf(db: Database, type: string, sent: Record<string, unknown>, showing: Showing): CardThing {
  const kind = cardKind(type)
  const id = Number(sent.id || (kind && sent[kind.number]))
  const thing = { id, ...(typeof sent.activity_type === 'string' && { activity_type: sent.activity_type }) }
  if (!kind || !Number.isSafeInteger(id) || !kind.read(db, thing, showing)) refuse(REFUSED.notThere, '没有找到要发的东西')
  return thing
}

export const cardsOf = (db: Database, kind: CardKind, showing: Showing): ChatCard[] =>
  kind.own(db, showing).map((thing) => readCard(db, kind, thing, showing))
