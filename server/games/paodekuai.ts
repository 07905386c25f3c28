/** Paodekuai, on both of its pages. */
import type { GameRows } from '../play/game-rows'

/**
 * Holds one row of plain data, its texts in Chinese first and then English, and `satisfies` checks
 * it against GameRows without widening its type. At 1.6 eggs per 100 points, the 2000 of `most`
 * come to 32.
 */
export default {
  paodekuai: {
    line: ['三个人各打各的，先出完就赢', 'Each for themselves: be out first'],
    about: [
      '36 道小残局，手上只剩几张牌，看你怎么先走完。单张、对子、顺子、三带一、炸弹，一手压一手，谁先出完谁赢。想从头打一局，还有每人 16 张牌的练习。',
      '36 small endgames: a few cards are left, and you must be out first. Lay pairs, straights and bombs, each higher than the last. For a whole game there is the practice page, with sixteen cards each.',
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
