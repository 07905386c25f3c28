/** What the assistant can answer about stores. */
import { page } from '../messages/assistant-topic'
import { defineFamily } from '../family'

export default defineFamily({
  topics: [
    {
      place: 345,
      asked: ['怎么加入品牌会员？', 'How do I join a brand?'],
      named: /品牌.{0,3}会员|(?:关注|收藏).{0,3}品牌|品牌.{0,4}(?:在哪|哪里|怎么)|(?:join|follow).{0,8}brand/,
      about: /品牌|\bbrands?\b/,
      answer: [
        '挑一个品牌，打开它的主页就能关注，也能加入会员。入会礼和会员价都写在那里。',
        'Choose a brand and open its page to follow it or to join. What members get is written there.',
      ],
      page: page('venue/brand/list', '看看品牌', 'See the brands'),
    },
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
