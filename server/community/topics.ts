/** What the assistant can answer about posts. */
import { page } from '../messages/assistant-topic'
import { defineFamily } from '../family'

export default defineFamily({
  topics: [
    {
      place: 610,
      asked: ['怎么发动态？', 'How do I write a post?'],
      named: /[发写].{0,4}(?:动态|帖子?|笔记|内容)|(?:write|publish|make|share).{0,8}\bposts?\b/,
      unless: /删|任务|delete|remove|task/,
      about: /动态|帖子|社区|\bposts?\b|community/,
      answer: [
        '写几句，配上照片，点“发布”。发过的都在“我的内容”里。',
        'Write a few words, add photos and tap "Publish". Your posts are under "My posts".',
      ],
      page: page('community/publish', '发内容', 'New post'),
    },
  ],
})
