/** What a family says of a thing that people can show each other in a conversation. */
import type { ChatCard } from '@/api/modules/private-chat'
import type { Database } from '../database'

/** Who shows it, to whom, and where. */
export interface Showing {
  senderId: number
  viewerId: number
  /** 0 between two members. */
  brandId: number
  /** In the name of the brand: its own coupons, not those that the sender holds. */
  asBrand: boolean
  now: number
}

/** Which thing it is, the one fact that a message keeps of it. */
export interface CardThing {
  id: number
  /** Of an activity: brands have several kinds, each with numbers of its own. */
  activity_type?: string
}

export interface CardKind {
  /** Stands in the list of conversations. */
  name: string
  /** The field in which the app sends its number, besides "id". */
  number: string
  /** Else it is only shown to brands, and by them. */
  betweenMembers?: boolean
  /** Nothing when the thing is gone, or the sender can't see it. */
  read: (db: Database, thing: CardThing, showing: Showing) => Omit<ChatCard, 'id'> | undefined
  /** What the sender can choose from. */
  own: (db: Database, showing: Showing) => CardThing[]
}

export const MOST_CARDS = 50
