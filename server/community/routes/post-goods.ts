/** What a post shows and one can have for gold eggs, and the word of a brand's page that an order is paid. */
import { REFUSED } from '@/api/codes'
import type { communityApi } from '@/api/modules/community'
import { ORDER } from '@/api/codes/order'
import { buyerOf, productDetail } from '../../products/product-record'
import { ownOrder } from '../../orders/order'
import { offeredProduct } from '../../products/products'
import { plainWords } from '../../shared/plain-words'
import { answers, defineFamily, refuse } from '../../family'

export default defineFamily({
  spoken: { '/community/product': 'name title subtitle description specs.name' },
  routes: {
    'GET /community/product/:id': answers<typeof communityApi.getMerchantProduct>(({ db, input, visitorId }) => {
      const product = productDetail(db, offeredProduct(db, input.id()), buyerOf(db, visitorId))
      const measures = [
        ...product.spec_groups.map(({ name, values }) => ({ name, value: values.join(' / ') })),
        { name: '产地', value: product.origin },
        { name: '重量', value: product.weight ? `${product.weight} kg` : '' },
        { name: '容量', value: product.volume },
      ]
      return {
        ...product,
        description: plainWords(product.description),
        // What this member pays, not what the list says.
        integral_price: product.price_points_payable,
        cash_price: product.price_cash_payable,
        specs: measures.filter(({ value }) => value),
      }
    }),
  },
  siteRoutes: {
    /** Eggs are taken when the order is placed; what costs no money is paid by then, and asking again changes nothing. */
    'POST /h5web/api/brand/:brand/order-pay': ({ db, memberId, input }) => {
      const { brand_id, status } = ownOrder(db, input.id('order_id'), memberId)
      if (brand_id !== input.id('brand')) refuse(REFUSED.orderMissing, '订单不存在')
      if (status === ORDER.unpaid) refuse(REFUSED.notNow, '这笔订单还有现金没付')
      if (status === ORDER.cancelled || status === ORDER.refunded) refuse(REFUSED.orderCancelled, '订单已取消')
      return {}
    },
  },
})
