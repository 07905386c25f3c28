/** What the assistant can answer about dramas and novels. */
import { page } from '../messages/assistant-topic'
import { defineFamily } from '../family'

/**
 * Texts stand in pairs, Chinese before English. The closing \b in named lets "drama" and "dramas"
 * match but not "dramatic"; the Chinese words go without it, because \b counts only Latin letters,
 * digits and the underscore as parts of words.
 */
export default defineFamily({
  topics: [
    {
      place: 540,
      asked: ['短剧在哪里看？', 'Where can I watch short dramas?'],
      named: /短剧|追剧|dramas?\b/,
      answer: ['都在这里，第一集直接看，后面的一集一集打开。', 'They are here. The first part is open, the others open one by one.'],
      page: page('social/drama/index', '看短剧', 'Short dramas'),
    },
    {
      place: 550,
      asked: ['小说在哪里看？', 'Where can I read novels?'],
      named: /小说|看书|novels?\b/,
      answer: ['都在这里，前几章直接读，后面的一章一章打开。', 'They are here. The first chapters are open, the others open one by one.'],
      page: page('social/novel/index', '看小说', 'Novels'),
    },
  ],
})
