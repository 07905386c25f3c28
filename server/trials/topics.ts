/** What the assistant can answer about trials. */
import { page } from '../messages/assistant-topic'
import { defineFamily } from '../family'

export default defineFamily({
  topics: [
    {
      place: 490,
      asked: ['怎么申请试用？', 'How do I apply for a trial?'],
      named: /试用|\btrials?\b|try (?:a )?products?/,
      unless: /退|取消|cancel|return/,
      answer: [
        '挑一件想试的，点“免费申请”。中选以后会寄给你，用过再写一份报告。',
        'Choose a product and apply for free. If you are chosen, it comes by post. Afterwards you write a report.',
      ],
      page: page('trial/index', '看看试用', 'See the trials'),
    },
  ],
})
