/** Doudizhu, on both of its pages. */
import type { GameRows } from '../play/game-rows'

export default {
  doudizhu: {
    line: ['先出完手里的牌', 'Be the first to lay all your cards'],
    about: [
      '一副牌，三个人。残局里你是地主，对手只剩几张牌，看你怎么先走完；完整对局从发牌、叫地主打起。单张、对子、顺子、飞机、炸弹，大的压小的，先出完的一方赢。',
      'One pack, three seats. In endgames you are the landlord against two farmers with a few cards left; a full game starts with the deal and the bids. Lay singles, pairs, runs, planes and bombs, each higher than the last, and be out first.',
    ],
    // The score is cut there. The quickest endgames take three plays.
    most: 2000,
    fastest: 10,
    eggsPer100: 4,
    countsParts: true,
    pays: ['win', 'landlord'],
    paysOnceFor: ['level_id', 'scenario_id'],
    difficulty: 'medium',
    since: '2026-12-25',
  },
} satisfies GameRows
