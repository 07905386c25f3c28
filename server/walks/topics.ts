/** What the assistant can answer about walks through the city. */
import { page } from '../messages/assistant-topic'
import { defineFamily } from '../family'

/**
 * Each topic gives its questions and answers in Chinese and English, with a page to open. The
 * patterns have no `i` flag and their English is in small letters, so 'citywalk' matches and
 * 'Citywalk' doesn't unless the text is lowered first. The bounded gaps leave room for words
 * between: 'light it up' fits.
 */
export default defineFamily({
  topics: [
    {
      place: 460,
      asked: ['附近有什么好逛的？', 'Where can I go for a walk?'],
      named: /城市漫步|好[逛玩]的|去哪.{0,3}[逛玩走]|citywalk|city walks?|go for a walk|where.{0,10}(?:walk|visit)/,
      about: /漫步|景点|逛|\bwalk|sights?/,
      answer: [
        '“城市漫步”里有每座城市的街区、景点、路书和好吃的。',
        '"City walks" has the quarters, sights, route books and food of each city.',
      ],
      page: page('citywalk/index', '城市漫步', 'City walks'),
    },
    {
      place: 470,
      asked: ['怎么点亮足迹？', 'How do I light up a place?'],
      named: /点亮|light.{0,12}up/,
      about: /足迹|footprint/,
      answer: [
        '到了那个地方，打开它的页面点“点亮”。点亮过的都在“城市足迹”里。',
        'When you are there, open the page of the place and tap "Light up". Your footprints show all of them.',
      ],
      page: page('user/footprint', '城市足迹', 'Footprints'),
    },
  ],
})
