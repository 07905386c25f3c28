/** Mahjong against the computer. */
import type { GameRows } from '../play/game-rows'

export default {
  mahjong_solo: {
    line: ['四组牌加一对，先凑齐就胡', 'Be first with four sets and a pair'],
    about: [
      '136 张牌，你坐庄，和三位电脑对手轮流摸牌、打牌。先凑齐四组牌加一对，或者七个对子，就胡牌；对手打出的牌正好补齐你的，也能胡。',
      'You and three computer players draw and throw in turn, with 136 tiles. Be the first with four sets and a pair, or with seven pairs. A tile that another throws may complete them too.',
    ],
    // A hand of four fan at the highest level, won at once; a dealt one is rarer than anybody will see.
    most: 3200,
    fastest: 4,
    eggsPer100: 0.8,
    countsParts: true,
    pays: ['win', 'ron'],
    difficulty: 'medium',
    since: '2026-12-25',
  },
} satisfies GameRows
