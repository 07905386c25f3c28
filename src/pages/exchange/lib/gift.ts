/** What all pages about gifts to friends share: covers, the time left to claim one, its variants, what a shared card says. */
import { GIFT_STATUS } from '@/api/codes/exchange'
import type { GiftParcel, GiftRecord, ProductRecord } from '@/api/modules/exchange'
import type { Step } from '@/components/common/StepList.vue'
import { hasOwn, isPlainObject, type Foreign } from '@/utils/fields'
import { t, textsOf } from '@/utils/i18n'
import { pageUrl } from '@/utils/navigation'
import { sayMoment } from '@/utils/say-time'
import { resolveImageUrl } from '@/utils/server-address'
import { parseSpecGroups, type SpecGroup } from './specs/groups'

const say = textsOf('giftDetailPage')

export { formatCount as formatThousands } from '@/utils/gold-eggs'

export interface GiftCover {
  id: string
  name: string
  bg: string
}

export const GIFT_COVER_GRADIENTS: Record<string, readonly [from: string, to: string]> = {
  cv1: ['#FFD08A', '#F0850B'],
  cv2: ['#A7D8FF', '#4B7BE5'],
  cv3: ['#FFC6D3', '#E05B84'],
  cv4: ['#BFE9D2', '#2E9E72'],
}
/** Readable on all of them, in dark mode too. */
export const COVER_INK = '#171717'

/** A cover that the app does not know is painted in its own colour. */
export function giftCoverBackground({ id = '', bg = '' }: Partial<GiftCover>): string {
  const ownColours = /^#[\da-f]{6}$/i.test(bg) ? [`${bg}CC`, bg] : GIFT_COVER_GRADIENTS.cv1!
  const [from, to] = hasOwn(GIFT_COVER_GRADIENTS, id) ? GIFT_COVER_GRADIENTS[id]! : ownColours
  return `linear-gradient(150deg, ${from}, ${to})`
}

/** 86400 → "24:00:00"; hours go on counting. */
export function formatGiftCountdown(seconds: number): string {
  const secondsLeft = Math.max(0, seconds)
  return [Math.floor(secondsLeft / 3600), Math.floor(secondsLeft / 60) % 60, secondsLeft % 60]
    .map((part) => String(part).padStart(2, '0'))
    .join(':')
}

/** The server names the groups of a product in a list; older records hold them by name, their values in one text. What comes as one text is read as on the product's page. */
export function readSpecGroups(product: object): SpecGroup[] {
  const { spec_groups, specs }: Foreign<ProductRecord> = product
  const groupList = Array.isArray(spec_groups) && !spec_groups.length ? undefined : spec_groups
  const source = groupList || (typeof specs === 'string' ? parseSpecGroups(specs) : specs)
  const groups = Array.isArray(source)
    ? source.filter(isPlainObject).map(({ name, key, values }) => ({
        name: String(name || key || ''),
        values: Array.isArray(values) ? values.filter(Boolean).map(String) : [],
      }))
    : Object.entries(isPlainObject(source) ? source : {}).map(([name, values]) => ({
        name,
        values: Array.isArray(values)
          ? values.map(String)
          : String(values ?? '')
              .split(/[,，/]/)
              .map((value) => value.trim())
              .filter(Boolean),
      }))
  return groups.filter(({ name, values }) => name && values.length).map((group) => ({ ...group, key: group.name }))
}

export type SpecSelection = Record<string, string>

/** One value of each group: those of the variant that is named, elsewhere the first. */
export function chooseValues(groups: SpecGroup[], named?: string | null): SpecSelection {
  const wantedValues = (named ?? '').split(' / ')
  return Object.fromEntries(
    groups.map(({ key, values }, index) => [
      key,
      values.includes(wantedValues[index]!) ? wantedValues[index]! : (values.find((value) => wantedValues.includes(value)) ?? values[0]!),
    ]),
  )
}

/** The chosen variant as orders name it; a group without a choice is left out. */
export const specText = (groups: SpecGroup[], selection: SpecSelection) =>
  groups
    .map(({ key }) => selection[key])
    .filter(Boolean)
    .join(' / ')

export const parcelWords = ({ latest_status, company, tracking_number }: GiftParcel) => `${latest_status} · ${company} ${tracking_number}`

export function giftSharePayload({ sender_name, product }: Partial<GiftRecord>, token: string) {
  return {
    title: t('giftPage.shareTitle', { name: sender_name || t('giftPage.friend') }),
    path: `/pages/exchange/gift/receive?token=${encodeURIComponent(token)}`,
    imageUrl: resolveImageUrl(product?.image),
  }
}

/** Whoever has paid there goes on to the card, to send it. */
export const giftPaymentPage = ({ order_id, order_type, gift_token }: { order_id?: number; order_type?: string; gift_token?: string }) =>
  pageUrl('/pages/trade/payment/confirm', {
    order_id,
    order_type: order_type === 'merchant' && order_type,
    gift_token,
    gift_sent: 1,
  })

/** How far a gift has come, for both sides. An unpaid one stands at its first step, one that nobody took ends at the third, and the last is done once the parcel has left. */
export function giftProgress(
  { status, status_text, paid_at, claimed_at, parcel, is_receiver, is_undone }: Partial<GiftRecord>,
  time: string,
): { steps: Step[]; current: number } {
  const at = Number(status) || 0
  const taken = parcel && !is_undone ? 4 : 3
  const undone = is_undone && { title: status_text ?? '', note: say('undoneNote'), failed: true }
  if (is_receiver)
    return {
      steps: [
        { title: say('friendPaid'), note: sayMoment(paid_at) },
        { title: say('friendSent') },
        { title: say('youTook'), note: sayMoment(claimed_at) },
        undone || { title: say('shopSends'), note: parcel ? parcelWords(parcel) : status_text },
      ],
      current: taken,
    }
  const isReturned = at === GIFT_STATUS.returned
  const waiting = [say('toPay'), say('waitingNote', { time }), say('taken'), say('returnedNote')]
  return {
    steps: [
      {
        title: say(at === GIFT_STATUS.unpaid ? 'toPay' : 'paid'),
        note: sayMoment(paid_at) || say('paidNote'),
      },
      { title: say('sent'), note: say('sentNote') },
      {
        title: say(isReturned ? 'returned' : 'waiting'),
        note: waiting[at] ?? say('taken'),
        failed: isReturned,
      },
      undone || {
        title: say('shipping'),
        note: parcel ? parcelWords(parcel) : claimed_at ? say('claimedAt', { time: sayMoment(claimed_at) }) : say('shippingNote'),
      },
    ],
    current: at === GIFT_STATUS.unpaid ? 0 : at === GIFT_STATUS.waiting || isReturned ? 2 : taken,
  }
}
