/** Products that members may try before they exchange them. */
import type { trialApi } from '@/api/modules/trial'
import { answers, defineFamily, listPage, refuse, type Call } from '../family'
import { defineBrandActivities } from '../domain/brand-activities'
import { brandTag, type Brand } from '../domain/brands'
import { productById } from '../domain/products'
import { yuan } from '../money'

interface Trial {
  id: number
  product_id: number
  category_id: number
  stock: number
  applied: number
  shipping: number
  reward: number
  tags: string
}

function record({ db }: Pick<Call, 'db'>, trial: Trial) {
  const product = productById(db, trial.product_id)
  const brand = db.one<Brand>('SELECT * FROM brand WHERE id = :id', { id: product.brand_id })
  const tags = JSON.parse(trial.tags) as string[]
  return {
    id: trial.id,
    type: 'online',
    source: 'brand',
    source_label: '品牌试用',
    name: product.name,
    description: product.subtitle,
    image: product.image,
    images: [product.image],
    category_id: trial.category_id,
    ...brandTag(brand),
    cash_price: 0,
    integral_price: 0,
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

defineBrandActivities('trial', '试用', (db, brandId) =>
  db
    .all<Trial>('SELECT t.* FROM trial t JOIN product p ON p.id = t.product_id WHERE p.brand_id = :brandId ORDER BY t.id DESC', { brandId })
    .map((trial) => {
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

const SORTS: Record<string, string> = { sales: 'applied DESC', new: 'id DESC' }

const list = (call: Call) =>
  listPage(
    call.db,
    `SELECT * FROM trial WHERE :category IN (0, category_id) AND :type <> 'device' AND :source <> 'platform' ORDER BY ${call.input.pick('sort', SORTS) ?? "tags LIKE '%hot%' DESC, id"}`,
    { category: call.input.integer('category_id', 0, 0), type: call.input.text('type', ''), source: call.input.text('source', 'all') },
    call.input.page(),
    (trial: Trial) => record(call, trial),
  )

const offer = (id: number, product_id: number, category_id: number, stock: number, applied: number, reward: number, ...tags: string[]) => ({
  id,
  product_id,
  category_id,
  stock,
  applied,
  shipping: 0,
  reward,
  tags,
})

export default defineFamily({
  tables: `
    CREATE TABLE trial (
      id INTEGER PRIMARY KEY, product_id INTEGER NOT NULL, category_id INTEGER NOT NULL, stock INTEGER NOT NULL, applied INTEGER NOT NULL, shipping INTEGER NOT NULL,
      reward INTEGER NOT NULL, tags TEXT NOT NULL);
  `,
  firstData: () => ({
    trial: [
      offer(1, 101, 1, 60, 48, 30, 'hot'),
      offer(2, 11, 2, 100, 73, 20, 'hot'),
      offer(3, 110, 3, 40, 12, 20, 'new'),
      offer(4, 106, 2, 80, 31, 15),
      offer(5, 107, 1, 30, 30, 40),
      offer(6, 111, 2, 50, 19, 25, 'recommend'),
      offer(7, 12, 3, 24, 9, 30, 'new'),
    ],
  }),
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
      record(
        call,
        call.db.one<Trial>('SELECT * FROM trial WHERE id = :id', { id: call.input.id('product_id') }) ?? refuse(404, '试用不存在'),
      ),
    ),
  },
})
