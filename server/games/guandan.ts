/** Guandan, on both of its pages. */
import type { GameRows } from '../play/game-rows'

export default {
  guandan: {
    line: ['和对家一队，先出完手牌', 'Two against two: be the first out'],
    about: [
      '两副牌，四个人，你和对家一队。三带二、顺子、连对、炸弹，一手压一手，两个人都出完就赢。红桃级牌是配牌，能当别的牌用。还有几张牌的小残局，一手一手学会它。',
      'Two packs, four players, and your partner sits across. Lay straights, full houses and bombs, each higher than the last, until both of you are out. The hearts of the level rank are wild. Small puzzles teach it play by play.',
    ],
    // The score is cut there. A puzzle is solved in two seconds, which the pace must allow.
    most: 2000,
    fastest: 15,
    eggsPer100: 1.1,
    countsParts: true,
    pays: ['win', '0'],
    paysOnceFor: ['problem_id', 'scenario_id'],
    difficulty: 'medium',
    since: '2026-12-25',
  },
} satisfies GameRows
