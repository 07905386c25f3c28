/** What the assistant can answer about coupons. */
import { page } from '../messages/assistant-topic'
import { defineFamily } from '../family'

export default defineFamily({
  topics: [
    {
      place: 100,
      asked: ['我的优惠券在哪里？', 'Where are my coupons?'],
      named:
        /[券卷].{0,4}(?:在哪|哪里|去哪|怎么[用领])|(?:在哪|哪里|去哪|怎么).{0,3}[用领看找].{0,3}(?:优惠|代金)?[券卷]|我的优惠[券卷]|(?:where|how|find|use|my).{0,16}(?:coupon|voucher)/,
      unless: /顾客|客人|发|customers|guests/,
      about: /券|优惠|coupon|voucher/,
      answer: [
        '领到的券都在“我的优惠券”里，每张都写着能用在哪里、到哪天为止。下单时也能选。',
        'They are under "My coupons". Each says where it can be used and until when. You can also choose one when you order.',
      ],
      page: page('exchange/coupon/my-coupons', '我的优惠券', 'My coupons'),
    },
  ],
})
