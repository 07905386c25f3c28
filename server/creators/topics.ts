/** What the assistant can answer about creators. */
import { page } from '../messages/assistant-topic'
import { defineFamily } from '../family'

/**
 * named needs an asking word near the subject: 'become a creator' has three characters between, of
 * twelve allowed. about takes any mention of the subject.
 */
export default defineFamily({
  topics: [
    {
      place: 330,
      asked: ['怎么成为达人？', 'How do I become a creator?'],
      named: /(?:成为|[当做]|申请).{0,3}达人|达人.{0,3}(?:申请|怎么[当做])|(?:become|apply).{0,12}creator/,
      about: /达人|creator/,
      answer: ['在申请页填写资料，结果会用消息告诉你。', 'Fill in the application. A message tells you what comes of it.'],
      page: page('daren/apply', '申请成为达人', 'Apply'),
    },
  ],
})
