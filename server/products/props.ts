/** What dresses up profiles and chats: who has which, and what is worn. A member has a prop as long as its order stands. */
import { REFUSED } from '@/api/codes'
import { ORDER } from '@/api/codes/order'
import type { WornLooks } from '@/subjects/eggs/prop-kinds'
import { defineFamily, refuse, type Database } from '../family'
import { PROP_LOOKS, PROP_TYPES, PROPS_CATEGORY } from '../samples/products'
import { hasTag, type Product } from './products'

type PropType = (typeof PROP_TYPES)[number]

export interface HeldProp extends Pick<Product, 'id' | 'name' | 'tags'> {
  type: PropType
  quantity: number
  acquired_at: number
  worn: number
}

export const propsOf = (db: Database, memberId: number): HeldProp[] =>
  db
    .all<Omit<HeldProp, 'type'>>(
      `
    SELECT p.id, p.name, p.tags, SUM(o.quantity) AS quantity, MAX(o.paid_at) AS acquired_at,
      EXISTS (SELECT 1 FROM worn_prop w WHERE w.member_id = :memberId AND w.product_id = p.id) AS worn
    FROM purchase o JOIN product p ON p.id = o.product_id
    WHERE o.member_id = :memberId AND p.category_id = ${PROPS_CATEGORY} AND o.status IN (${ORDER.paid}, ${ORDER.shipped}, ${ORDER.completed})
    GROUP BY p.id ORDER BY acquired_at DESC, p.id`,
      { memberId },
    )
    .map((prop) => ({ ...prop, type: PROP_TYPES.find((type) => hasTag(prop, type))! }))

/** What others see of it. Most members wear nothing, and need no look at their orders. */
export const looksWorn = (db: Database, memberId: number): WornLooks =>
  db.has('SELECT 1 FROM worn_prop WHERE member_id = :memberId', { memberId })
    ? Object.fromEntries(propsOf(db, memberId).flatMap(({ id, type, worn }) => (worn ? [[type, PROP_LOOKS[id]]] : [])))
    : {}

/** One of a kind at a time: a second frame takes the place of the first. */
export function wearProp(db: Database, memberId: number, id: number, isWorn: boolean): void {
  db.transaction(() => {
    const { type } = propsOf(db, memberId).find((prop) => prop.id === id) ?? refuse(REFUSED.notThere, '你还没有这件道具')
    if (isWorn) db.run('INSERT OR REPLACE INTO worn_prop VALUES (:memberId, :type, :id)', { memberId, type, id })
    else db.run('DELETE FROM worn_prop WHERE member_id = :memberId AND product_id = :id', { memberId, id })
  })
}

export default defineFamily({
  tables:
    'CREATE TABLE worn_prop (member_id INTEGER NOT NULL, type TEXT NOT NULL, product_id INTEGER NOT NULL, PRIMARY KEY (member_id, type))',
  personal: { worn_prop: 'delete' },
  firstData: () => ({ worn_prop: [{ member_id: 1, type: 'nameplate', product_id: 43 }] }),
})
