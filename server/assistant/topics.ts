/** What the assistant can answer about the assistant itself. */
import { defineFamily } from '../family'
import { page } from '../messages/assistant-topic'

export default defineFamily({
  topics: [
    {
      place: 390,
      asked: ['能帮我写商品文案吗？', 'Can you write copy for a product?'],
      named: /写.{0,8}(?:文案|标题|海报|商品介绍)|write.{0,16}(?:copy|headline|poster)/,
      about: /文案|营销|marketing/,
      answer: [
        '营销助手可以：填上商品和卖点，就有一份草稿。',
        'The marketing assistant can: give it the product and its selling points, and you get a draft.',
      ],
      page: page('ai/marketing-assistant/marketing-assistant', '营销助手', 'Marketing assistant'),
    },
  ],
})
