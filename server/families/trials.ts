/** Products that members may try before they exchange them. */
import type { trialApi } from '@/api/modules/trial'
import { answers, defineFamily, listPage, type Call } from '../family'
import { defineBrandActivities } from '../domain/brand-activities'
import { brandTag, type Brand } from '../domain/brands'
import { productById } from '../domain/products'
import { trialById, type Trial } from '../domain/trials'
import { yuan } from '../money'

/**
 * Puts an answer together from three rows: name, picture and worth come from the product, price,
 * shipping and stock from the trial, and the tag from the brand. It asks for no more than `db`, so
 * the list of a brand's activities can use it without a whole call. With a stock of 5 and 7
 * applications, `available_stock` is 0 rather than -2, and `is_available` is false.
 */
function record({ db }: Pick<Call, 'db'>, trial: Trial) {
  const product = productById(db, trial.product_id)
  const brand = db.one<Brand>('SELECT * FROM brand WHERE id = :id', { id: product.brand_id })
  // The column holds a JSON list as text. The app gets it as three flags of 0 or 1.
  const tags = JSON.parse(trial.tags) as string[]
  return {
    id: trial.id,
    type: 'online',
    source: trial.source,
    source_label: trial.source === 'brand' ? '品牌试用' : '平台试用',
    name: product.name,
    description: product.subtitle,
    image: product.image,
    images: [product.image],
    category_id: trial.category_id,
    ...brandTag(brand),
    cash_price: yuan(trial.cash),
    integral_price: trial.points,
    original_price: yuan(product.worth),
    reward_integral: trial.reward,
    shipping_fee: yuan(trial.shipping),
    price_text: trial.shipping ? `运费 ¥${yuan(trial.shipping)}` : '免费试用',
    applied_count: trial.applied,
    received_count: trial.applied,
    total_stock: trial.stock,
    available_stock: Math.max(0, trial.stock - trial.applied),
    is_available: trial.applied < trial.stock,
    is_hot: Number(tags.includes('hot')),
    is_new: Number(tags.includes('new')),
    is_recommend: Number(tags.includes('recommend')),
  }
}

// Registered as soon as this module is loaded. Whether a trial is under way depends on its stock
// alone: it counts as ended once the applications reach it.
defineBrandActivities('trial', '试用', (db, brandId) =>
  db
    .all<Trial>('SELECT t.* FROM trial t JOIN product p ON p.id = t.product_id WHERE p.brand_id = :brandId ORDER BY t.id DESC', { brandId })
    .map((trial) => {
      // Goes through `record` so that a brand's page shows the same price text and availability as
      // the trial lists. Each trial costs two further reads, for its product and its brand.
      const { id, name, image, price_text, applied_count, total_stock, is_available } = record({ db }, trial)
      return {
        id,
        title: name,
        image,
        price_text,
        extra_text: `共 ${total_stock} 份`,
        status: Number(is_available),
        status_key: is_available ? 'ongoing' : 'ended',
        status_text: is_available ? '进行中' : '已结束',
        participant_count: applied_count,
        participant_text: `${applied_count} 人申请`,
      }
    }),
)

/**
 * These values become part of the SQL text, since a bound value cannot name a column or a
 * direction. They must stay fixed text from the source.
 */
const SORTS: Record<string, string> = { sales: 'applied DESC', new: 'id DESC' }

/**
 * Serves four addresses with the same query. Category 0 lets every category through, as does 'all'
 * for the source, while the type 'device' empties the list, because every trial here is told as
 * 'online'. Without a chosen sort, hot ones come first: LIKE gives 1 or 0, and DESC puts the 1
 * ahead; within each group the lower id leads.
 */
const list = (call: Call) =>
  listPage(
    call.db,
    `SELECT * FROM trial WHERE :category IN (0, category_id) AND :type <> 'device' AND :source IN ('', 'all', source) ORDER BY ${call.input.pick('sort', SORTS) ?? "tags LIKE '%hot%' DESC, id"}`,
    { category: call.input.integer('category_id', 0, 0), type: call.input.text('type', ''), source: call.input.text('source', 'all') },
    call.input.page(),
    (trial: Trial) => record(call, trial),
  )

/**
 * Categories are counted from the trials, so one without a trial does not appear, and trials that
 * have run out still count.
 */
export default defineFamily({
  spoken: { '/trials/categories': 'name' },
  routes: {
    'GET /trials/online': answers<typeof trialApi.getOnlineTrials>(list),
    'GET /trials/products': answers<typeof trialApi.getTrialProducts>(list),
    'GET /trials/hot-products': answers<typeof trialApi.getHotProducts>(list),
    'GET /trials/category-products': answers<typeof trialApi.getCategoryProducts>(list),
    'GET /trials/categories': answers<typeof trialApi.getTrialCategories>(({ db }) =>
      db.all(
        'SELECT c.id, c.name, COUNT(*) AS product_count FROM trial t JOIN category c ON c.id = t.category_id GROUP BY c.id ORDER BY c.id',
      ),
    ),
    'GET /trial/product/detail': answers<typeof trialApi.getTrialProductDetail>((call) =>
      record(call, trialById(call.db, call.input.id('product_id'))),
    ),
  },
})
