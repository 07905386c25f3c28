/** What the assistant can answer about venues. */
import { page } from '../messages/assistant-topic'
import { defineFamily } from '../family'

export default defineFamily({
  topics: [
    {
      place: 530,
      asked: ['我的场地订单在哪里？', 'Where are my sessions?'],
      named: /场地|球场|my sessions?|\bcourts?\b|\bvenues?\b/,
      answer: [
        '到了场地扫一扫码就开始计时，玩完结账。用过的都在“场地订单”里。',
        'Scan the code at the venue to start, and pay when you are done. Your sessions are all here.',
      ],
      page: page('venue/orders', '场地订单', 'Sessions'),
    },
  ],
})
