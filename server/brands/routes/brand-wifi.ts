/** The guest Wi-Fi of a brand's stores, and the eggs for joining it. */
import { REFUSED } from '@/api/codes'
import type { brandApi } from '@/api/modules/brand'
import { namedBrand, isClosed } from '../brands'
import { book, isBooked } from '../../eggs/ledger'
import { isReturning } from '../../members/former-logins'
import { answers, defineFamily, refuse, type Database } from '../../family'

const GIFT = 10

const networkOf = (db: Database, brandId: number) =>
  (!isClosed(db, brandId) && db.value<string>('SELECT name FROM brand_wifi WHERE brand_id = :brandId', { brandId })) || ''
const giftSource = (brandId: number, memberId: number) => `brand-wifi:${brandId}:${memberId}`

/** What the camera of a phone reads to join an open network; these signs have a meaning of their own there. */
const joinCode = (network: string) => `WIFI:T:nopass;S:${network.replace(/[\\;,:"]/g, '\\$&')};;`

export default defineFamily({
  tables: 'CREATE TABLE brand_wifi (brand_id INTEGER PRIMARY KEY, name TEXT NOT NULL);',
  firstData: () => ({
    brand_wifi: [
      { brand_id: 1, name: 'Pembrik-Guest-01' },
      { brand_id: 7, name: 'Pembrik-Guest-07' },
      { brand_id: 13, name: 'Pembrik-Guest-13' },
    ],
  }),
  routes: {
    'GET /brand/wifi-join': answers<typeof brandApi.getWifiJoin>((call) => {
      const { id, name } = namedBrand(call)
      const network = networkOf(call.db, id)
      return {
        brand_name: name,
        wifi_name: network,
        qr_url: network && `/api/v1/qrcode/generate?size=480&code=${encodeURIComponent(joinCode(network))}`,
        gift_points: network && !(call.visitorId && isReturning(call.db, call.visitorId)) ? GIFT : 0,
        claimed: !!call.visitorId && isBooked(call.db, giftSource(id, call.visitorId)),
      }
    }),
    'POST /brand/wifi-join/claim': answers<typeof brandApi.claimWifiGift>((call) => {
      const { db, memberId, now } = call
      const { id } = namedBrand(call)
      if (!networkOf(db, id)) refuse(REFUSED.notThere, '这个品牌还没有 Wi-Fi')
      const source = giftSource(id, memberId)
      return db.transaction(() => {
        // Nobody can tell whether they are in the store: these eggs buy things, and are not paid out.
        if (isBooked(db, source) || isReturning(db, memberId)) return { points: 0, already_claimed: true }
        book(db, { memberId, amount: GIFT, kind: 'activity', title: '连接门店 Wi-Fi', source, brandId: id, bound: true }, now)
        return { points: GIFT, already_claimed: false }
      })
    }),
  },
})
