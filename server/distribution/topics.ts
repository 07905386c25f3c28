/** What the assistant can answer about earning by orders of others. */
import { page } from '../messages/assistant-topic'
import { defineFamily } from '../family'

export default defineFamily({
  topics: [
    {
      place: 560,
      asked: ['怎么分销赚佣金？', 'How do I earn commission?'],
      named: /分销|佣金|commission/,
      unless: /达人|店员|员工|餐|creator|staff|dining/,
      answer: [
        '加入分销，把好物分享给朋友，他们下单，你就有佣金。',
        'Join distribution and share goods with friends. When they order, you earn commission.',
      ],
      page: page('distribution/index', '分销中心', 'Distribution'),
    },
  ],
})
