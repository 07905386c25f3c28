/** Buying something for a friend, who finds it behind a card and says where it goes. */
import { randomBytes } from 'node:crypto'
import type { Database } from '../family'
import type { Shown } from './order-price'
import type { Order } from './order'
import { placeOrders, type OrderLine } from './placing'

export interface GiftCard {
  cover: string
  blessing: string
  sender_name: string
  /** Whom it is meant for, where the app has told them. */
  receiver_id?: number
  sent_at?: number
}

/** Whoever knows the token may open the card. Belongs into a transaction. */
export function wrapGift(
  db: Database,
  memberId: number,
  line: OrderLine,
  card: GiftCard,
  now: number,
  shown: Pick<Shown, 'usePoints' | 'shownCash'> = {},
): { order: Order; token: string } {
  const [order] = placeOrders(db, memberId, [line], { gift: true, ...shown }, now)
  const token = randomBytes(16).toString('hex')
  db.insert('gift', { order_id: order!.id, token, ...card })
  return { order: order!, token }
}
