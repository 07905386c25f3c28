/** Endgames, in which the duck defends. */
import type { GameRows } from '../play/game-rows'

export default {
  chinese_chess: {
    line: ['红方先走，将死黑将', 'You play red: trap the black king'],
    about: [
      '四个残局，从双车破士到车马炮绝杀。你执红先走，小鸭守黑方；让黑将无路可走就赢了，步数越少得分越高。',
      'Four endgames, from two rooks to rook, horse and cannon. You play red and begin, the duck defends black. Trap its king, and the fewer moves it takes, the more it scores.',
    ],
    // The hardest one after 300 moves, each of which scores.
    most: 3700,
    fastest: 6,
    eggsPer100: 1.2,
    pays: ['win'],
    paysOnceFor: ['endgame_id'],
    difficulty: 'high',
    since: '2026-12-25',
  },
} satisfies GameRows
