/** The menu of a brand's store, as its web pages read it: what can be ordered at the table there. */
import type { brandApi } from '@/api/modules/brand'
import { brandById, storeRecord, type Store } from '../../brands/brands'
import { SEATED } from '../dining'
import { DISH_CATEGORIES, menuOf } from '../menus'
import { answers, defineFamily, unsigned, type Call } from '../../family'

/** Each kitchen begins with what it is known for. */
function categories({ db, input }: Call) {
  const order = menuOf(db, brandById(db, input.id('brand')).id).map(({ category_id }) => category_id)
  const place = ({ id }: { id: number }) => (order.includes(id) ? order.indexOf(id) : order.length)
  return [...DISH_CATEGORIES].sort((one, other) => place(one) - place(other))
}

function items({ db, input }: Call) {
  const brand = brandById(db, input.id('brand'))
  const store = db.one<Store>('SELECT * FROM store WHERE id = :id AND brand_id = :brandId', {
    id: input.integer('store_id', 0),
    brandId: brand.id,
  })
  if (!store || !SEATED.includes(brand.category)) return []
  const { store_name } = storeRecord(store, brand)
  return menuOf(db, brand.id, store.id).map((dish) => ({ ...dish, store_id: store.id, store_name }))
}

export default defineFamily({
  spoken: { '/h5web/api/brand': 'category_name' },
  siteRoutes: {
    'GET /h5web/api/brand/:brand/menu/categories': unsigned(
      answers<typeof brandApi.getBrandMenuCategories>((call) => ({ categories: categories(call) })),
    ),
    'GET /h5web/api/brand/:brand/menu/items': unsigned(answers<typeof brandApi.getBrandMenuItems>((call) => ({ items: items(call) }))),
  },
})
