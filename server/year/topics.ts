/** What the assistant can answer about a member's year. */
import { page } from '../messages/assistant-topic'
import { defineFamily } from '../family'

export default defineFamily({
  topics: [
    {
      place: 430,
      asked: ['年度报告在哪里看？', 'Where is my year?'],
      named: /年度(?:足迹)?(?:报告|总结|称号)|足迹年报|年报|my year\b|year(?:ly)? (?:report|in review)|annual report/,
      about: /年度|足迹|\byear\b/,
      answer: [
        '这一年走过的城市、点亮的地方和年度称号都在这里，还能和好友比一比。',
        'The cities you walked, the places you lit up and your title of the year are here. You can match a friend, too.',
      ],
      page: page('annual/index', '年度报告', 'My year'),
    },
  ],
})
