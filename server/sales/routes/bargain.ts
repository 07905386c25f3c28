/** What friends will bring the price down of. Nobody can begin yet, so nobody has helped. */
import type { bargainApi } from '@/api/modules/bargain'
import { productById } from '../../products/products'
import { answers, defineFamily } from '../../family'
import { yuan } from '@/utils/money'

const PRODUCTS = [20, 101, 110, 12]

export default defineFamily({
  routes: {
    'GET /bargain/products': answers<typeof bargainApi.getProducts>(({ db }) => ({
      list: PRODUCTS.map((id) => productById(db, id))
        .filter(({ on_shelf }) => on_shelf)
        .map(({ id, image, name, worth }) => ({
          id,
          image,
          name,
          price: yuan(worth),
          originalPrice: yuan(worth),
          progress: 0,
          remain: yuan(worth),
          helpers: 0,
        })),
    })),
  },
})
