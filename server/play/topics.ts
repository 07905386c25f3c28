/** What the assistant can answer about games. */
import { page } from '../messages/assistant-topic'
import { defineFamily } from '../family'

export default defineFamily({
  topics: [
    {
      place: 500,
      asked: ['小游戏在哪里玩？', 'Where are the games?'],
      named: /小?游戏.{0,4}(?:在哪|哪里|怎么玩|有哪些)|(?:玩|有什么|哪些).{0,3}小?游戏|where.{0,12}games?|(?:play|which).{0,8}games?/,
      about: /游戏|\bgames?\b/,
      answer: [
        '都在游戏大厅里。要不要金蛋、能得多少，每个游戏的页面都写着。',
        'All are in the game hall. The page of each says what it costs and pays.',
      ],
      page: page('game/index', '游戏大厅', 'Game hall'),
    },
  ],
})
