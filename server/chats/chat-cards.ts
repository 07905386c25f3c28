/**
 * Things that people show each other in a conversation. A message keeps what kind of thing it is and its number; name,
 * picture and price are read from the thing's own rows, for whoever looks, so that nobody can make them up.
 */
import { REFUSED } from '@/api/codes'
import type { ChatCard } from '@/api/modules/private-chat'
import { allFamilies, refuse, type Database } from '../family'
import type { CardKind, CardName, Showing } from '../messages/card-kind'

export const cardKind = (kind: string): CardKind | undefined =>
  allFamilies().find(({ cards = {} }) => Object.hasOwn(cards, kind))?.cards![kind]

/** A thing that is gone has its number left. */
export const readCard = (db: Database, kind: CardKind, name: Partial<CardName>, showing: Showing): ChatCard => ({
  ...(name.id && kind.read(db, { ...name, id: name.id }, showing)),
  id: name.id ?? 0,
})

/** Takes only the name of the thing from what the app sent, and refuses what the sender can't see. */
export function cardNamed(db: Database, type: string, sent: Record<string, unknown>, showing: Showing): CardName {
  const kind = cardKind(type)
  const id = Number(sent.id || (kind && sent[kind.number]))
  const name = { id, ...(typeof sent.activity_type === 'string' && { activity_type: sent.activity_type }) }
  if (!kind || !Number.isSafeInteger(id) || !kind.read(db, name, showing)) refuse(REFUSED.notThere, '没有找到要发的东西')
  return name
}

export const cardsOf = (db: Database, kind: CardKind, showing: Showing): ChatCard[] =>
  kind.own(db, showing).map((name) => readCard(db, kind, name, showing))
