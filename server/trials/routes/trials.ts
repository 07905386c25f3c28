/** Finding something to try: at home, by the platform or a brand, or a sample out of a machine. */
import type { homeApi } from '@/api/modules/home'
import type { trialApi } from '@/api/modules/trial'
import { defineBrandActivities } from '../../brands/brand-activities'
import { brandTag, type Brand } from '../../brands/brands'
import { sampleOffers } from '../../devices/device-goods'
import { isFollowing } from '../../friends/follows'
import { detailFields } from '../../products/product-details'
import { buyerOf } from '../../products/product-record'
import { offeredBy, productById, type Product } from '../../products/products'
import { plainWords } from '../../shared/plain-words'
import { canApplyFrom, hasApplied, isOwnTrial } from '../trial-applications'
import { trialReviews } from '../trial-reports'
import { cashOf, isOver, NEARBY, specsOf, TRIAL_CATEGORIES, trialById, type Trial } from '../trials'
import { answers, defineFamily, listPage, pageFrom, type Call, type Database } from '../../family'
import { yuan } from '@/utils/money'
import { startOfDay, timeText } from '../../time'

/** What is open says it in a number of its own. */
const STATUS = { brand: { open: 1, over: 0 }, platform: { open: 4, over: 5 } }

/** In yuan and eggs. */
function priceText(cash: number, points: number): string {
  const parts = [cash && `¥${cash.toFixed(2).replace('.00', '')}`, points && `${points} 枚金蛋`].filter(Boolean)
  return parts.join(' + ') || '免费试用'
}

/** Under all the names by which the app's prices are read: nobody's level changes this one. */
const priceFields = (cash: number, points: number) => ({
  cash_price: cash,
  integral_price: points,
  price_cash_payable: cash,
  price_points_payable: points,
  price_text: priceText(cash, points),
})

const brandOf = (db: Database, product: Product) => db.one<Brand>('SELECT * FROM brand WHERE id = :id', { id: product.brand_id })

/** Everybody who applied counts, and up to twice where few places are left. */
const heatOf = ({ applied, stock }: Trial) => Math.round(applied * (1 + applied / stock))

type Asked = Pick<Call, 'db' | 'now' | 'visitorId'>

function record({ db, now, visitorId }: Asked, trial: Trial) {
  const product = productById(db, trial.product_id)
  const tags = JSON.parse(trial.tags) as string[]
  const isOpen = !isOver(trial, now)
  const isOffered = isOpen && !isOwnTrial(db, visitorId, trial)
  return {
    id: trial.id,
    type: 'online',
    source: trial.source,
    source_label: trial.source === 'brand' ? '品牌试用' : '平台试用',
    name: product.name,
    description: plainWords(product.subtitle),
    image: product.image,
    images: [product.image],
    category_id: trial.category_id,
    ...(trial.source === 'brand' && brandTag(brandOf(db, product))),
    ...priceFields(yuan(cashOf(trial)), trial.points),
    original_price: yuan(product.worth),
    reward_integral: trial.reward,
    // A part of the price.
    shipping_fee: yuan(trial.cash && trial.shipping),
    applied_count: trial.applied,
    apply_count: trial.applied,
    received_count: trial.applied,
    score: heatOf(trial),
    total_stock: trial.stock,
    available_stock: Math.max(0, trial.stock - trial.applied),
    trial_days: trial.days,
    end_time: timeText(trial.ends_at),
    has_applied: Number(hasApplied(db, visitorId, trial.id)),
    is_available: Number(isOffered),
    // A brand's own people still see that theirs runs.
    status: STATUS[trial.source][(trial.source === 'brand' ? isOpen : isOffered) ? 'open' : 'over'],
    is_hot: Number(tags.includes('hot')),
    is_new: Number(tags.includes('new')),
    is_recommend: Number(tags.includes('recommend')),
    recommend: Number(tags.includes('recommend')),
  }
}

function detail(call: Asked, trial: Trial) {
  const { db, visitorId, now } = call
  const pause = visitorId && cashOf(trial) ? canApplyFrom(db, visitorId, trial.id, now) : undefined
  const product = productById(db, trial.product_id)
  const brand = trial.source === 'brand' ? brandOf(db, product) : undefined
  const { images, detail_html } = detailFields(db, product)
  return {
    ...record(call, trial),
    can_apply_from: pause ? timeText(pause) : '',
    images,
    detail_html,
    ...trialReviews(db, trial.id, visitorId),
    specifications: specsOf(db, trial.id).map(({ id, name, stock }) => ({
      id,
      name,
      stock,
      trial_price: { cash: yuan(cashOf(trial)), points: trial.points },
    })),
    trial_rules: [
      '同一件东西每人申请一次，每个电话和地址只寄一份',
      '审核没有通过，付过的金蛋和现金都会退回',
      `收到后用 ${trial.days} 天，再写一份试用报告`,
      `报告通过后送 ${trial.reward} 枚金蛋`,
    ],
    trialSteps: [
      { title: '申请试用', desc: '选好收货地址' },
      { title: '审核通过', desc: '结果会在消息里告诉你' },
      { title: '收到商品', desc: '包裹走到哪里，在“我的试用”里看' },
      { title: '提交报告', desc: '好的不好的都可以写，配上照片' },
      { title: '试用完成', desc: `${trial.reward} 枚金蛋到账` },
    ],
    ...(brand && {
      merchant_name: brand.name,
      merchant_product_count: offeredBy(db, brand.id),
      merchant_follower_count: brand.fans,
      is_followed: Number(isFollowing(db, visitorId, 'brand', brand.id)),
    }),
  }
}

interface Wish {
  order?: string
  category?: number
  source?: string
  /** Those marked as "hot", "new" or "recommend". */
  tag?: string
}

/** What is over stands last, whatever the order; without one what has no place left follows the rest. */
const onlineTrials = (
  call: Asked,
  { order = "applied >= stock, tags LIKE '%hot%' DESC, id", category = 0, source = 'all', tag = '' }: Wish = {},
) =>
  call.db
    .all<Trial>(
      `SELECT * FROM trial WHERE :category IN (0, category_id) AND :source IN ('', 'all', source) AND instr(tags, :tag) ORDER BY ends_at <= :now, ${order}`,
      { category, source, tag: tag && `"${tag}"`, now: call.now },
    )
    .map((trial) => record(call, trial))

const samples = ({ db, visitorId, input }: Call) =>
  sampleOffers(db, buyerOf(db, visitorId), input.place('lat', 'lng')).map((offer) => ({
    ...offer,
    ...priceFields(offer.cash_price, offer.integral_price),
    category_id: NEARBY,
    received_count: offer.applied_count,
  }))

const ORDERS: Record<string, string> = {
  hot: 'applied * (stock + applied) / stock DESC, id',
  new: "tags LIKE '%new%' DESC, id DESC",
  apply: 'applied DESC, id',
  sales: 'applied DESC, id',
}
const TAGS: Record<string, string> = { recommend: 'recommend', hot: 'hot', new: 'new' }

const wishOf = ({ input }: Call): Wish => ({
  order: input.pick('sort', ORDERS),
  category: input.integer('category_id', 0, 0),
  source: input.text('source', 'all'),
  tag: input.pick('filter', TAGS),
})

function part<Row>(call: Call, rows: Row[]) {
  return pageFrom(rows, call.input.page())
}

/** Also what lies in machines; `type` asks for one of the two. */
function everything(call: Call, wish: Wish) {
  const type = call.input.text('type', '')
  const isNear = !wish.category || wish.category === NEARBY
  return part(call, [
    ...(type === 'device' ? [] : onlineTrials(call, wish)),
    ...(type === 'online' || !isNear || wish.tag ? [] : samples(call)),
  ])
}

function figures({ db, now }: Call) {
  const { total_trials, user_count } = db.one<{ total_trials: number; user_count: number }>(
    'SELECT SUM(ends_at > :now AND applied < stock) AS total_trials, SUM(applied) AS user_count FROM trial',
    { now },
  )!
  const { today, decided, approved } = db.one<{ today: number; decided: number; approved: number }>(
    `SELECT COALESCE(SUM(created_at >= :today AND state <> 'ended'), 0) AS today,
      COALESCE(SUM(state NOT IN ('unpaid', 'pending', 'ended')), 0) AS decided,
      COALESCE(SUM(approved_at IS NOT NULL), 0) AS approved FROM trial_application`,
    { today: startOfDay(now) },
  )!
  return { total_trials, today_trials: today, success_rate: decided ? Math.round((100 * approved) / decided) : 0, user_count }
}

defineBrandActivities('trial', '试用', '/pages/trial/online/detail?source=brand&id=', (db, brandId, now) =>
  db
    .all<Trial>(
      "SELECT t.* FROM trial t JOIN product p ON p.id = t.product_id WHERE p.brand_id = :brandId AND t.source = 'brand' ORDER BY t.id DESC",
      { brandId },
    )
    .map((trial) => {
      const { id, name, image, price_text, applied_count, total_stock, is_available, available_stock } = record(
        { db, now, visitorId: undefined },
        trial,
      )
      const isFull = !!is_available && !available_stock
      return {
        id,
        title: name,
        image,
        price_text,
        extra_text: `共 ${total_stock} 份`,
        status: Number(is_available && !isFull),
        status_key: isFull ? 'full' : is_available ? 'ongoing' : 'ended',
        status_text: isFull ? '名额已满' : is_available ? '进行中' : '已结束',
        participant_count: applied_count,
        participant_text: `${applied_count} 人申请`,
      }
    }),
)

export default defineFamily({
  spoken: {
    '/trials': 'list.distance_formatted',
    '/trials/categories': 'name',
    '/trial/product/detail': 'trial_rules trialSteps.title trialSteps.desc',
  },
  routes: {
    'GET /trials/online': answers<typeof trialApi.getOnlineTrials>((call) => part(call, onlineTrials(call, wishOf(call)))),
    'GET /trials/products': answers<typeof trialApi.getTrialProducts>((call) => part(call, onlineTrials(call, wishOf(call)))),
    'GET /trials/hot-products': answers<typeof trialApi.getHotProducts>((call) => everything(call, { order: ORDERS.hot })),
    'GET /trials/category-products': answers<typeof trialApi.getCategoryProducts>((call) => everything(call, wishOf(call))),
    'GET /home/hot-trials': answers<typeof homeApi.getHotTrials>((call) => part(call, onlineTrials(call, { order: ORDERS.hot }))),
    'GET /trials/categories': answers<typeof trialApi.getTrialCategories>((call) => {
      const all = [...onlineTrials(call), ...samples(call)]
      return TRIAL_CATEGORIES.map((category) => ({
        ...category,
        product_count: all.filter(({ category_id }) => category_id === category.id).length,
      })).filter(({ product_count }) => product_count)
    }),
    'GET /trials/brands': answers<typeof trialApi.getTrialBrands>(({ db, input, now, visitorId }) =>
      listPage(
        db,
        `SELECT b.id, b.name, b.logo, COUNT(*) AS product_count FROM trial t JOIN product p ON p.id = t.product_id JOIN brand b ON b.id = p.brand_id
          WHERE t.source = 'brand' AND t.ends_at > :now GROUP BY b.id ORDER BY product_count DESC, b.fans DESC`,
        { now },
        input.page(),
        (brand: { id: number; name: string; logo: string; product_count: number }) => ({
          ...brand,
          followed: isFollowing(db, visitorId, 'brand', brand.id),
        }),
      ),
    ),
    'GET /trials/stats': answers<typeof trialApi.getTrialStats>(figures),
    'GET /trial/product/detail': answers<typeof trialApi.getTrialProductDetail>((call) =>
      detail(call, trialById(call.db, call.input.id('product_id'))),
    ),
  },
})
