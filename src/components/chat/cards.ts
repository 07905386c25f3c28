/** What a member can show in a conversation: things of their own, and what the brand has going on. */
import { TRIAL_STATUS } from '@/api/codes/trial'
import { extractList } from '@/api/helpers'
import { brandApi } from '@/api/modules/brand'
import { couponApi } from '@/api/modules/coupon'
import type { ServiceTarget } from '@/api/modules/customer-service'
import { exchangeApi } from '@/api/modules/exchange'
import { trialApi } from '@/api/modules/trial'
import { activityPage } from '@/subjects/brands/activity-page'
import { couponOf } from '@/subjects/sales/coupon'
import { percentOffOf } from '@/subjects/sales/percent-off'
import { toOrder } from '@/subjects/orders/order'
import { taskOf } from '@/subjects/tasks/task'
import { filledIn, numberIn, numberOf, recordOf, rowsOf, textIn, type PlainRecord } from '@/utils/fields'
import { sayIfKnown, t } from '@/utils/i18n'
import { pageUrl } from '@/utils/navigation'
import './texts'

const MOST = 20

/** Each kind is read as on its own pages; where a record has a figure under two names, another one may go first here. */
interface Source {
  load: (target: ServiceTarget) => Promise<unknown>
  /** As it is sent, and comes back with the message. */
  card: (row: PlainRecord) => PlainRecord
}

const pictureIn = (row: PlainRecord) => textIn(row, 'cover_image', 'cover', 'image')

/** How far an application for a trial is. A code is said in words, words of the server's own stand as they are. */
function standingOf(status: unknown): string {
  if ((status ?? '') === '') return ''
  const code = Object.entries(TRIAL_STATUS).find(([, number]) => number === Number(status))?.[0] ?? String(status)
  return sayIfKnown(`chatPage.trial_${code}`, code)
}

const SOURCES: Record<string, Source> = {
  coupon: {
    load: () => couponApi.getMyCouponList({ status: 'unused', limit: MOST }),
    card(row) {
      const { id, name, kind, amount, least, until } = couponOf(row)
      const desc =
        kind === 'discount'
          ? t('chatPage.percentOff', { n: amount, p: percentOffOf(String(amount)) })
          : kind === 'free'
            ? t('chatPage.freeThing')
            : ''
      return {
        coupon_id: id,
        name,
        amount: kind === 'discount' ? amount : numberOf(row.amount, row.discount_amount, amount),
        min_amount: least,
        expire_time: filledIn(row, 'expire_time') ?? until ?? '',
        ...(desc && { desc }),
      }
    },
  },
  activity: {
    // Things of the mall name their brand alone.
    load: ({ merchant_id, brand_id, homepage_id }) =>
      brandApi.getBrandActivities({ ...(merchant_id ? { merchant_id } : { brand_id, homepage_id }), page: 1, limit: MOST }),
    card(row) {
      const type_label = textIn(row, 'type_label', 'type_name', 'activity_type', 'type')
      return {
        activity_id: numberIn(row, 'id', 'activity_id'),
        title: textIn(row, 'name', 'title'),
        cover: pictureIn(row),
        activity_type: textIn(row, 'activity_type', 'type'),
        type_label,
        // Of one without a kind it says when it begins.
        ...(!type_label && { desc: textIn(row, 'start_time') }),
      }
    },
  },
  trial: {
    load: () => trialApi.getMyApplications({ limit: MOST }),
    card(row) {
      const thing: PlainRecord = { ...recordOf<unknown>(row.product), ...row }
      return {
        trial_id: numberIn(row, 'id'),
        name: textIn(thing, 'name', 'title', 'product_title', 'product_name', 'goods_name'),
        cover: pictureIn(thing) || textIn(row, 'product_image'),
        desc: textIn(row, 'status_text') || standingOf(row.status) || textIn(row, 'apply_time'),
      }
    },
  },
  task: {
    async load({ brand_id, merchant_id, homepage_id }) {
      const brand = brand_id || merchant_id
      return brand ? brandApi.getBrandTasks({ brand_id: brand, homepage_id, page: 1, page_size: MOST }) : []
    },
    card(row) {
      const { id, title, reward_integral } = taskOf(row)
      return { task_id: id, name: title, reward_points: numberOf(row.reward_points, reward_integral) }
    },
  },
  activity_goods: {
    load: ({ merchant_id }) => brandApi.getBrandProducts({ brand_id: merchant_id, page: 1, page_size: MOST }),
    card: (row) => ({
      product_id: numberIn(row, 'id', 'product_id'),
      name: textIn(row, 'name', 'title', 'product_name'),
      image: textIn(row, 'image', 'cover_image', 'cover'),
      integral: numberIn(row, 'integral_price', 'integral', 'points'),
      cash_price: textIn(row, 'cash_price', 'price'),
      ...(row.source === 'merchant' && { source: 'merchant' }),
    }),
  },
  exchange: {
    load: () => exchangeApi.getMyOrders({ page: 1, limit: MOST }),
    card(row) {
      const { id, order_no, product_name, product_image, integral_amount, cash_amount, status, status_text, created_at } = toOrder(row)
      return {
        order_id: id,
        order_no,
        product_name: product_name || textIn(row, 'name'),
        product_image,
        // Of all its pieces: a list names the price of one.
        points: numberOf(row.points, row.total_points, integral_amount),
        cash_price: numberOf(row.total_cash, cash_amount),
        status: status_text || status,
        created_at,
      }
    },
  },
}

/** Where a card leads that brings no address of its own. */
const PAGES: Record<string, [number: string, page: `/pages/${string}`]> = {
  product: ['product_id', '/pages/exchange/detail'],
  activity_goods: ['product_id', '/pages/exchange/detail'],
  activity: ['activity_id', '/pages/activity/detail'],
  task: ['task_id', '/pages/task/detail'],
}
/** Things of a brand's shop are numbered apart from those of the mall. */
const GOODS = ['product', 'activity_goods']
export function pageOfCard(kind: string, record: PlainRecord): string {
  // Group buys, trials … stand among a brand's activities, each kind with numbers and a page of its own.
  const ownPage = kind === 'activity' && activityPage({ type: textIn(record, 'activity_type'), id: numberIn(record, 'activity_id') }, 0)
  if (ownPage) return ownPage
  const [number, page] = PAGES[kind] ?? []
  const id = number && numberOf(record[number])
  return id ? pageUrl(page!, { id, source: GOODS.includes(kind) && record.source === 'merchant' && 'merchant' }) : ''
}

export async function cardsToShow(kind: string, target: ServiceTarget): Promise<PlainRecord[]> {
  const { load, card } = SOURCES[kind]!
  const answer = await load(target)
  const rows = extractList<PlainRecord>(answer)
  return (rows.length ? rows : rowsOf<unknown>((recordOf(answer) as PlainRecord).rows)).map(card)
}
