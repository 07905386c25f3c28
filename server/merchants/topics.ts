/** What the assistant can answer about shops. */
import { page } from '../messages/assistant-topic'
import { defineFamily } from '../family'

export default defineFamily({
  topics: [
    {
      place: 375,
      asked: ['怎么开店？', 'How do I open a shop?'],
      named: /商家入驻|入驻|(?:开|办).{0,4}店(?!员|铺)|open.{0,8}(?:shop|store)\b/,
      unless: /几点|时间|营业|开门|when|hours/,
      answer: [
        '填好店铺资料、交上执照，审核通过就能开张。步骤和要准备的都写在这里。',
        'Tell us about your shop and add its licence. Once that is approved you can open. The steps are all here.',
      ],
      page: page('merchant/onboarding-guide', '商家入驻', 'Open a shop'),
    },
    {
      place: 380,
      asked: ['商家怎么发布任务？', 'How does a shop publish a task?'],
      named: /(?:发布?|创建).{0,8}任务|(?:publish|create).{0,10}task/,
      about: /商家|顾客|营销|marketing|customers/,
      answer: [
        '商家在这里发布任务：选好种类，写明步骤和奖励。',
        'Shops publish tasks here: choose a kind, then add the steps and the reward.',
      ],
      page: page('merchant/task-wizard', '发布任务', 'Publish a task'),
    },
  ],
})
