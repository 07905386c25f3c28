/** A store as all pages read it: one name for each fact, whichever of its names the server uses. */
import type { StoreRecord } from '@/api/modules/brand'
import { pausedWords } from './opening-hours'
import { countIn, figureIn, flagIn, recordOf, textIn, type Foreign } from '@/utils/fields'

export function storeOf(record: Foreign<StoreRecord> | undefined) {
  const hours = textIn(record, 'business_hours', 'businessHours')
  const gift = recordOf(record?.table_gift)
  return {
    id: countIn(record, 'id', 'store_id'),
    brandId: countIn(record, 'merchant_id', 'brand_id'),
    homepageId: countIn(record, 'homepage_id'),
    name: textIn(record, 'name', 'store_name'),
    /** Where its brand is known already. */
    shortName: textIn(record, 'short_name', 'store_name', 'name'),
    /** Among the stores of other brands. */
    fullName: textIn(record, 'store_name', 'name'),
    logo: textIn(record, 'logo', 'brand_logo'),
    address: textIn(record, 'address', 'store_address', 'full_address'),
    phone: textIn(record, 'phone', 'contact_phone', 'phone_hotline', 'mobile', 'store_phone'),
    hours,
    /** What to say of it while it takes nobody, in place of open or closed. */
    paused: pausedWords(hours),
    latitude: countIn(record, 'latitude', 'lat'),
    longitude: countIn(record, 'longitude', 'lng'),
    /** Its place is none to measure from. */
    isGuess: flagIn(record, 'is_guess'),
    /** From the member, in metres and as the server says it. */
    metres: countIn(record, 'distance_m'),
    distance: textIn(record, 'distance'),
    hasQueue: flagIn(record, 'queue_enabled'),
    /** Tables, where anybody counts them. */
    waiting: figureIn(record, 'queue_waiting'),
    hasMemberDishes: flagIn(record, 'has_member_dishes'),
    /** Its guests order here; others send theirs elsewhere. */
    hasMenu: flagIn(record, 'has_menu'),
    /** For whoever sits down at one of its tables. */
    gift: {
      title: textIn(gift, 'title') || textIn(record, 'table_gift_title'),
      desc: textIn(gift, 'desc') || textIn(record, 'table_gift_desc'),
    },
  }
}
export type Store = ReturnType<typeof storeOf>
