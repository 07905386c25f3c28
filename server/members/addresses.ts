/** Where parcels go. */
import { plainPhone } from '@/utils/phone'
import { defineFamily, type Database, type RowOf, type Values } from '../family'
import { sampleAddress, SAMPLE_MEMBERS } from '../samples/members'

export type Address = RowOf<typeof TABLES, 'address'>

export const addressOf = (db: Database, memberId: number, id: number) =>
  db.one<Address>('SELECT * FROM address WHERE id = :id AND member_id = :memberId', { id, memberId })

/** The default one, else the newest. */
export const usualAddress = (db: Database, memberId: number) =>
  db.one<Address>('SELECT * FROM address WHERE member_id = :memberId ORDER BY is_default DESC, id DESC LIMIT 1', { memberId })

/** Pages read the name and the street under two names each. */
export const addressRecord = ({ id, consignee, phone, province, city, district, detail, is_default }: Omit<Address, 'member_id'>) => ({
  id,
  name: consignee,
  consignee,
  phone,
  province,
  city,
  district,
  detail,
  detail_address: detail,
  full_address: `${province}${city === province ? '' : city}${district}${detail}`,
  is_default,
})

/** One number or address, however it was written down. */
const plain = (words: string) =>
  plainPhone(
    words
      .normalize('NFKC')
      .toLowerCase()
      .replace(/[^\p{L}\p{N}]/gu, ''),
  )

/**
 * For what is given once to each receiver, as one person may have many accounts: whether it went to this number or address before.
 * `receivers` is SQL for the `phone` and `place` of those who have it.
 */
export function hasReceived(db: Database, receivers: string, values: Values, receiver: Record<'phone' | 'place', string>): boolean {
  const [phone, place] = [plain(receiver.phone), plain(receiver.place)]
  return db
    .all<Record<'phone' | 'place', string | null>>(receivers, values)
    .some((other) => (!!phone && plain(other.phone ?? '') === phone) || (!!place && plain(other.place ?? '') === place))
}

const TABLES = `
  CREATE TABLE address (
    id INTEGER PRIMARY KEY AUTOINCREMENT, member_id INTEGER NOT NULL, consignee TEXT NOT NULL, phone TEXT NOT NULL, province TEXT NOT NULL,
    city TEXT NOT NULL, district TEXT NOT NULL, detail TEXT NOT NULL, is_default INTEGER NOT NULL DEFAULT 0);
  CREATE INDEX address_member ON address (member_id);
`

export default defineFamily({
  tables: TABLES,
  personal: { address: 'delete' },
  firstData: () => ({
    address: [
      ...SAMPLE_MEMBERS.slice(0, 11).map(({ id }) => ({ id, member_id: id, ...sampleAddress(id), is_default: 1 })),
      {
        ...sampleAddress(1),
        id: 12,
        member_id: 1,
        consignee: '林小满（公司）',
        district: '西湖区',
        detail: '学院路 77 号 A 座 1203',
        is_default: 0,
      },
    ],
  }),
})
