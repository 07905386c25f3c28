/** For two, and for a team. */
import { READING_PRICE } from '@/game-kit/rules/compatibility'
import type { GameRows } from '../play/game-rows'

export default {
  couple_match: {
    since: '2026-12-25',
    line: ['两个名字，看看有多合拍', 'Two names, one match'],
    about: [
      '输入两个人的名字，看看爱情、性格、价值观和沟通有多合拍。同样两个人，结果总是一样。发给好友，对方来玩，你们各得 5 枚金蛋。',
      'Type two names and see how they go together. The same two always match the same. When a friend comes by your link, both of you get 5 gold eggs.',
    ],
  },
  compatibility: {
    since: '2026-12-25',
    price: READING_PRICE,
    isPurchase: true,
    line: ['你和 TA 的缘分有几分', 'How well do the two of you go together?'],
    about: [
      '填好两个人的名字和生日，看看从性格到未来的五个方面。抽着玩的，每次都不一样。',
      'Names and birthdays of two people, read in five ways. It is drawn for fun and comes out anew each time.',
    ],
  },
  brand_treasure: {
    since: '2026-12-25',
    eggsPer100: 1,
    // Ten treasures found by oneself, and a coin under each other cell.
    most: 1800,
    best: 1600,
    fastest: 5,
    // Hints find them all, and the smallest levels are won by opening every cell.
    used: { figure: 'found_alone', all: 100 },
    secondsPerEgg: 6,
    line: ['翻开格子，找齐宝藏', 'Open cells and find all treasures'],
    about: [
      '空格会告诉你旁边有几个宝藏，炸弹要靠护盾和运气。六关越来越大，赢一关开下一关。',
      'Cells tell how many treasures touch them, and shields help against bombs. Six levels, each opened by the one before.',
    ],
  },
  yuxiang_relay: {
    since: '2026-12-25',
    // From the seventeenth stage on: one each 0.35 s, for 200 s.
    most: 5700,
    fastest: 200,
    line: ['接住月饼，把接力棒传下去', 'Catch moon cakes and pass the baton on'],
    about: [
      '带着篮子左右跑，接得越多，来帮忙的小鸭越多。团队拿够分，就传下一棒。前四棒还有接力奖励，每人一次，下周一发。',
      'Run with your basket: the more you catch, the more ducks come to help, until the team passes the baton on. The first four legs have a reward, once for each member, paid next Monday.',
    ],
  },
} satisfies GameRows
