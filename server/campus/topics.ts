/** What the assistant can answer about the campus. */
import { page } from '../messages/assistant-topic'
import { defineFamily } from '../family'

/**
 * Hands two campus topics to `defineFamily` as plain data: sample questions, patterns, an answer
 * and a page to open. `named` wants a telling phrase, such as 学生 within four characters of 认证,
 * while `about` is content with one word such as 学生. Questions and answers stand in pairs, Chinese
 * first; the patterns hold English in lower case only.
 */
export default defineFamily({
  topics: [
    {
      place: 440,
      asked: ['怎么认证学生？', 'How do I verify as a student?'],
      named: /学生.{0,4}(?:认证|验证)|(?:认证|验证).{0,4}学生|学生证|(?:verify|prove).{0,12}student|student.{0,12}(?:verif|card)/,
      about: /学生|认证|student|verif/,
      answer: [
        '选好学校，交一张学生证的照片。通过以后就能领校园样品和权益。',
        'Choose your school and send a photo of your student card. After that you can collect samples and benefits on campus.',
      ],
      page: page('campus/verify', '学生认证', 'Student check'),
    },
    {
      place: 450,
      asked: ['校园里有什么？', 'What is there on campus?'],
      named: /校园.{0,6}(?:有什么|有哪些|在哪|活动|样品|权益|频道|兼职)|(?:what|where|events?|samples?|jobs?).{0,16}\bcampus\b/,
      about: /校园|大学|高校|兼职|campus|universit|part-time/,
      answer: ['活动、样品、品牌权益和兼职都在校园频道里。', 'Events, samples, benefits of brands and jobs are in the campus channel.'],
      page: page('campus/partner-home', '校园频道', 'Campus channel'),
    },
  ],
})
