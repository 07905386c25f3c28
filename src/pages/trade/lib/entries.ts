import { defineEntries } from '@/utils/entries'

export default defineEntries({
  push: {
    '/pages/trade/order/list': 'order order_ refund_ logistics_ delivery_',
  },
})
