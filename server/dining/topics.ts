/** What the assistant can answer about eating out. */
import { page } from '../messages/assistant-topic'
import { defineFamily } from '../family'

export default defineFamily({
  topics: [
    {
      place: 590,
      asked: ['怎么扫码点餐？', 'How do I order at the table?'],
      named: /点餐|点菜|菜单|餐饮(?:积分|金蛋)|order.{0,12}(?:table|food|meal)|\bmenu\b|dining (?:points|gold eggs)/,
      about: /吃饭|餐厅|restaurant/,
      answer: [
        '扫一扫桌上的码，菜单就打开了。吃饭得到的餐饮金蛋可以在这里换东西。',
        'Scan the code on your table, and the menu opens. What you eat brings dining gold eggs, to be exchanged here.',
      ],
      page: page('dining/points/index', '餐饮金蛋', 'Dining gold eggs'),
    },
  ],
})
