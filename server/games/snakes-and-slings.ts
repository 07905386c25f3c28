/** Games of eating one's way and of aiming well. */
import type { GameRows } from '../play/game-rows'

/**
 * Describes two games of very different length as plain data, checked against GameRows. Both share
 * a rate of 2 eggs per 100 points, so their ceilings set them apart: 2100 points come to 42 eggs,
 * 600 to 12. `fastest` may be a fraction, as 2.2 shows, so nothing that reads it can count on
 * whole numbers.
 */
export default {
  greedy_duck: {
    line: ['吃得越多，队伍越长', 'The more it eats, the longer it gets'],
    about: [
      '滑一滑，小鸭就转弯。一路吃水果、鸭蛋和星星，身后的小鸭越来越多，别撞墙，也别撞到自己，撑过 90 秒就赢。',
      'Swipe to turn the duck. It eats fruit, eggs and stars, and more ducklings follow. Keep away from walls and from yourself for 90 seconds and you win.',
    ],
    most: 2100,
    fastest: 70,
    eggsPer100: 2,
    difficulty: 'medium',
    since: '2026-12-25',
  },
  duck_slingshot: {
    line: ['拉满弹弓，把箱子打碎', 'Pull back, let go, smash the crates'],
    about: [
      '把鸭蛋往后拉，瞄准了再松手，木箱和水晶全打碎就过关。每关三枚鸭蛋，用得越少星星越多，一共 30 关。中途离开，已经得的分也算。一局玩几秒，最多就得几枚金蛋。',
      'Pull the egg back, aim and let go. Break all crates and crystals to clear a level. You have three eggs, and fewer bring more stars. There are 30 levels. Points count even if you leave early. A round brings a gold egg a second at most.',
    ],
    most: 600,
    fastest: 2.2,
    eggsPer100: 2,
    since: '2026-12-25',
  },
} satisfies GameRows
