/** Paodekuai. */
import type { GameRows } from '../play/game-rows'

export default {
  paodekuai: {
    line: ['三个人各打各的，先出完就赢', 'Each for themselves: be out first'],
    about: [
      '每人 16 张牌，从 3 到 A。单张、对子、顺子、三带二、飞机，一手压一手，谁先出完谁赢。每个难度的牌都固定，输了换个出法再来。',
      'Sixteen cards each, from 3 to the ace. Lay pairs, straights, full houses and bombs, each higher than the last, and be the first who is out. Each difficulty deals the same cards, so try another way if you lose.',
    ],
    most: 2000,
    fastest: 10,
    eggsPer100: 1.6,
    countsParts: true,
    pays: ['win', '0'],
    paysOnceFor: ['puzzle_id', 'scenario_id'],
    difficulty: 'medium',
    since: '2026-12-25',
  },
} satisfies GameRows
