/** Games of racing, and of tapping at the right moment. */
import type { GameRows } from '../play/game-rows'

export default {
  duck_race: {
    line: ['跑三圈，漂移攒冲刺，赢过三只鸭子', 'Three laps against three ducks. Drift to charge a boost'],
    about: [
      '三条赛道，和三只电脑小鸭比三圈。点左右换位置，按住漂移攒劲，松开就冲刺；箱子里有加速、捣乱和护盾。75 秒内跑完，名次越靠前，分数越高。对手选进阶，金蛋 ×1.2；选高手，×1.5。',
      'Three tracks, and three laps against three computer ducks. Tap left or right to steer, hold to drift and let go to boost. Boxes hold a boost, a prank or a shield. Finish within 75 seconds: the better your place, the higher the score. Advanced rivals bring ×1.2 the eggs, experts ×1.5.',
    ],
    most: 2000,
    // Three laps of the shortest track, nearly always boosted.
    fastest: 48,
    eggsPer100: 0.5,
    times: { advanced: 1.2, expert: 1.5 },
    difficulty: 'medium',
    since: '2026-12-25',
  },
  duck_one_tap: {
    line: ['十个小关，只用点一下', 'Ten little levels, one tap at a time'],
    about: [
      '蓄力跳、叠高塔、接星星……十个小关只有一个动作：时候到了，点一下。点得越准越好，失误多了这一关重来。全部过关一共 1,560 分，中途离开，过了的关也算数。',
      'Charge a jump, stack a tower, catch a star: ten little levels with one move. When the moment comes, tap. Too many misses, and the level starts again. All ten bring 1,560 points, and levels you have won count even if you leave.',
    ],
    most: 1560,
    // The levels last longer, but whoever leaves after the first has earned points faster than the rest allows.
    fastest: 165,
    eggsPer100: 0.9,
    since: '2026-12-25',
    paysWhenLeft: true,
  },
} satisfies GameRows
