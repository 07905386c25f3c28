/** What the assistant can answer about boards. */
import { page } from '../messages/assistant-topic'
import { defineFamily } from '../family'

export default defineFamily({
  topics: [
    {
      place: 600,
      asked: ['排行榜在哪里看？', 'Where are the rankings?'],
      named: /排行榜?|榜单|排名|热榜|必.榜|rankings?|leader ?boards?/,
      answer: ['店铺、商品、达人和城市的榜单都在榜单大厅里。', 'Boards of shops, goods, creators and cities are all in one hall.'],
      page: page('rank/hall', '榜单大厅', 'Ranking boards'),
    },
  ],
})
