/** Birthday gifts as the page shows them. */
import type { BirthdayGiftRecord, BirthdayReceiptRecord } from '@/api/modules/activity'
import { countOf } from '@/utils/fields'
import { t } from '@/utils/i18n'
import { prizeSymbol, type PrizeSymbol } from '@/game-kit/prize-symbols'
import { monthWord } from '@/utils/say-time'

export const BIRTHDAY_GIFT_CATEGORIES = [
  ['all', 'catAll'],
  ['virtual', 'catVirtual'],
  ['physical', 'catPhysical'],
  ['coupon', 'catCoupon'],
  ['membership', 'catMembership'],
] as const

/** The colour behind a gift, see pk-still. */
const GROUNDS: Record<string, string> = { virtual: 'plum', physical: 'pond', coupon: 'clay', membership: 'sand' }

export interface BirthdayGiftItem {
  id: number
  name: string
  symbol: PrizeSymbol
  points: number
  category: string
  ground: string
  badge?: 'hot' | 'new'
}

export interface BirthdayGiftReceipt {
  id: number
  giftName: string
  symbol: PrizeSymbol
  fromName: string
  wish: string
  /** Opens what comes by post. */
  token?: string
}

export function birthdayGift(record: BirthdayGiftRecord): BirthdayGiftItem {
  const category = record.category || 'virtual'
  return {
    id: record.id,
    name: record.name,
    symbol: prizeSymbol(record.icon),
    points: countOf(record.points, record.price),
    category,
    ground: GROUNDS[category] ?? 'sky',
    badge: Number(record.is_hot) ? 'hot' : Number(record.is_new) ? 'new' : undefined,
  }
}

export const birthdayReceipt = ({
  id,
  gift_name,
  gift_icon,
  from_name,
  wish = '',
  gift_token,
}: BirthdayReceiptRecord): BirthdayGiftReceipt => ({
  id,
  giftName: gift_name,
  symbol: prizeSymbol(gift_icon),
  fromName: from_name || t('birthdayGiftPage.friendDefault'),
  wish,
  token: gift_token,
})

/** "1998-05-21", also with a time behind it, or "05-21", without the year. */
export function sayBirthday(day = ''): string {
  const [, month, date] = (/(\d{1,2})-(\d{1,2})(?=$|[ T])/.exec(day) ?? []).map(Number)
  return month && date ? t('common.monthDay', { m: monthWord(month), d: date }) : ''
}
