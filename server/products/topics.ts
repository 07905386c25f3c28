/** What the assistant can answer about goods. */
import { page } from '../messages/assistant-topic'
import { defineFamily } from '../family'

export default defineFamily({
  topics: [
    {
      place: 250,
      asked: ['怎么兑换商品？', 'How do I exchange eggs for goods?'],
      named:
        /怎么.{0,4}(?:兑换|换(?:商品|东西|礼品|礼物))|(?:商品|东西|礼品).{0,3}怎么[兑换]|金蛋.{0,4}(?:能|可以|怎么)[兑换花用]|(?:redeem|exchange|spend).{0,20}(?:eggs|points|goods)|how do i redeem/,
      unless: /钱|提现|取消|money|cash|cancel/,
      about: /兑换|exchange|redeem/,
      answer: [
        '打开“兑换”，挑好商品，选规格和地址，确认后就会扣金蛋。还没有发货都能取消，金蛋全数退回。',
        'Open "Exchange", choose a product, its variant and your address, and confirm. Until it is shipped you can cancel and get every egg back.',
      ],
      page: page('tab-exchange/index', '去兑换', 'Open Exchange'),
    },
  ],
})
