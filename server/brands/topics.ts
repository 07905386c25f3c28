/** What the assistant can answer about stores. */
import { page } from '../assistant/topic'
import { defineFamily } from '../family'

export default defineFamily({
  topics: [
    {
      place: 340,
      asked: ['附近有哪些门店？', 'Which stores are near me?'],
      named: /附近.{0,6}(?:门店|店铺|店$)|门店.{0,3}(?:在哪|哪里)|(?:stores?|shops?).{0,6}near|near(?:by|est) (?:stores?|shops?)/,
      about: /门店|附近|stores?\b|nearby/,
      answer: ['门店都在这里，点开就能看到地址和营业时间。', 'All stores are here, with their addresses and hours.'],
      page: page('square/stores', '看看门店', 'See the stores'),
    },
  ],
})
