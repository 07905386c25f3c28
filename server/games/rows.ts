/** Games of bringing three of a kind together. */
import type { GameRows } from '../play/game-rows'

export default {
  match3: {
    line: ['换一换位置，三个一样的就消掉', 'Swap two to line up three of a kind'],
    about: [
      '换两个相邻的图案，三个以上一样的排成一排就消掉，上面的落下来还会接着消。步数用完之前收集够目标就赢了，一次消得越多，分数越高。',
      'Swap two neighbours: three or more of a kind in a line go, and what falls may line up again. Gather what is asked for before your moves run out. The more at once, the higher the score.',
    ],
    // One long chain can bring thousands: the luckiest of many perfect rounds stayed below this.
    most: 25_000,
    fastest: 20,
    eggsPer100: 0.35,
    difficulty: 'medium',
    since: '2026-12-23',
    showsProducts: true,
  },
  team_match3: {
    line: ['每过一关，给队伍加分', 'Each level you win helps your team'],
    about: [
      '换两个相邻的图案，三个以上一样的排成一排就消掉。30 步以内达到目标分就过关，得分的十分之一加给队伍，下一关目标更高。',
      'Swap two neighbours: three or more of a kind in a line go. Reach the target within 30 moves to win the level. A tenth of your score goes to your team, and the next target is higher.',
    ],
    // Thirty-five moves, each the best there is, and luck with what falls.
    most: 5000,
    fastest: 25,
    eggsPer100: 1.4,
    countsParts: true,
    since: '2026-12-23',
  },
  slot_match: {
    line: ['三个一样的进槽，就消掉', 'Three of a kind in the tray clear'],
    about: [
      '牌一层叠着一层，点没被压住的，它就进下面的槽，三张一样的一起消掉。槽放满之前把牌拿完就过关，一共 60 关。',
      'Tiles lie in layers. Tap a free one and it goes to the tray, where three of a kind clear. Empty the table before the tray is full. There are 60 levels.',
    ],
    // The last level, with nearly all of its time to spare.
    most: 1520,
    fastest: 6,
    eggsPer100: 1.3,
    countsParts: true,
    difficulty: 'medium',
    since: '2026-12-23',
  },
} satisfies GameRows
