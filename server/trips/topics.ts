/** What the assistant can answer about trips. */
import { page } from '../messages/assistant-topic'
import { defineFamily } from '../family'

/**
 * Both entries give their texts in Chinese first, then English. The first entry's own Chinese
 * question also matches the second `named`: between 行程 and 怎么 stand the four characters 的离线包, just
 * what `.{0,4}` still lets through. Weigh the two patterns against each other when widening one.
 * They have no `i` flag, so `offline` matches and `Offline` doesn't.
 */
export default defineFamily({
  topics: [
    {
      place: 475,
      asked: ['行程的离线包怎么下载？', 'How do I take a trip offline?'],
      named: /离线|没有?网|offline|without (?:a )?signal/,
      answer: [
        '打开行程，点“离线包”存下来。没有信号时，站点、地址和步行指引照样看得到。',
        'Open your trip and save its "Offline package". Without a signal you still have the stops, addresses and directions.',
      ],
      page: page('citywalk/trip-plans', '我的行程', 'My trips'),
    },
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
