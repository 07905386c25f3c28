/** Solitaire. */
import type { GameRows } from '../play/game-rows'

/**
 * Gives the texts and scoring figures of one game as data. `pays` lists a win alone, although the
 * text warns that some deals can't be won. At 0.55 eggs per 100, 2800 points come to 15.4.
 */
export default {
  solitaire: {
    line: ['红黑交替，从 A 排到 K', 'Red on black, from ace to king'],
    about: [
      '一副牌，七列，四种花色。红黑交替往下接，翻开盖着的牌，再把每种花色从 A 到 K 排到右上角。不是每一局都能排完，提示和撤回能帮你一把。',
      'One pack, seven columns, four suits. Build down in red and black, turn up what is covered, and bring each suit home from ace to king. Not every deal can be won; hints and steps back help.',
    ],
    // A win takes 60 moves at least.
    most: 2800,
    fastest: 40,
    eggsPer100: 0.55,
    countsParts: true,
    pays: ['win'],
    difficulty: 'medium',
    since: '2026-12-25',
  },
} satisfies GameRows
