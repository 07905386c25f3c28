/** What the assistant can answer about shops. */
import { page } from '../assistant/topic'
import { defineFamily } from '../family'

export default defineFamily({
  topics: [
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
