/** Games in which somebody at the table hides who they are. */
import type { GameRows } from '../play/game-rows'

export default {
  duck_werewolf: {
    line: ['六只小鸭一桌，找出那只狼', 'Six ducks at a table, one wolf'],
    about: [
      '六只小鸭坐一桌，其中一只是狼，可能就是你。大家轮流说话，再一起投票，票最多的出局。是好鸭就把狼找出来，是狼就藏到最后。',
      'Six ducks sit at a table, and one is a wolf. It may be you. All speak, then all vote, and whoever has the most votes is out. Find the wolf, or stay hidden to the end.',
    ],
    // Four rounds, each vote right, and the last one wins. What the ducks say takes this long.
    most: 1400,
    fastest: 10,
    eggsPer100: 1.5,
    difficulty: 'medium',
    since: '2026-12-25',
  },
} satisfies GameRows
