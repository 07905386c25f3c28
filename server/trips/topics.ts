/** What the assistant can answer about trips. */
import { page } from '../assistant/topic'
import { defineFamily } from '../family'

export default defineFamily({
  topics: [
    {
      place: 480,
      asked: ['怎么规划行程？', 'How do I plan a trip?'],
      named:
        /(?:规划|安排|计划|做).{0,6}(?:行程|旅行|旅游|攻略)|行程.{0,4}(?:怎么|在哪|哪里)|plan.{0,10}(?:trip|day out|journey)|my trips?\b/,
      about: /行程|旅行|旅游|\btrips?\b/,
      answer: [
        '说出城市、哪几天、和谁去，一天一天的行程就排好了，路上还会带你去下一站。',
        'Say which city, which days and with whom. Your days are laid out for you, and on the way you are led from stop to stop.',
      ],
      page: page('citywalk/trip-create', '规划行程', 'Plan a trip'),
    },
  ],
})
