/** What the assistant can answer about offers and events. */
import { page } from '../messages/assistant-topic'
import { defineFamily } from '../family'

export default defineFamily({
  topics: [
    {
      place: 510,
      asked: ['秒杀和拼团在哪里？', 'Where are flash sales and group-buys?'],
      named: /秒杀|拼团|砍价|团购|flash sales?|group[ -]buy|bargain/,
      unless: /退|取消|refund|cancel/,
      answer: [
        '正在进行的秒杀和拼团都在“营销活动”里。砍价还没有开放。',
        'The flash sales and group-buys that are on now are under "Offers and play". Bargaining isn\'t open yet.',
      ],
      page: page('marketing/index', '营销活动', 'Offers and play'),
    },
    {
      place: 520,
      asked: ['最近有什么活动？', 'Which events are on?'],
      named: /(?:有什么|有哪些|哪些|参加|报名).{0,4}活动|活动.{0,4}(?:在哪|哪里|怎么报名)|(?:what|which|where).{0,10}events?/,
      unless: /校园|campus/,
      about: /活动|\bevents?\b/,
      answer: ['能报名的活动都在这里，报过的在“我的报名”里。', 'All events you can sign up for are here, with your own sign-ups.'],
      page: page('activity/index', '看看活动', 'See the events'),
    },
  ],
})
