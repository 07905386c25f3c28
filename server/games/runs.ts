/** Running and jumping to the right, and driving a tank. */
import type { GameRows } from '../play/game-rows'

export default {
  pixel_jump: {
    line: ['跑、跳、收星砂，冲进星门', 'Run, jump, gather stars and reach the gate'],
    about: [
      '小鸭在平台之间跑跳，收够星砂，终点的星门才会打开。踩倒巡查机，躲开小飞机和电火花，紫色的心能补回一条命。跑完所有的区就赢了。',
      'The duck runs and jumps from platform to platform. Gather enough stars and the gate at the end opens. Land on walkers, keep off drones and sparks, and let purple hearts give you back a life. Finish all courses to win.',
    ],
    most: 30_000,
    fastest: 60,
    eggsPer100: 0.11,
    difficulty: 'medium',
    since: '2026-12-25',
  },
  mini_tank: {
    line: ['开坦克，打光机器人', 'Drive a tank and beat all robots'],
    about: [
      '小鸭开着坦克，和一波波机器人坦克对打。砖墙能打碎，钢墙会把炮弹弹回来。连续击破分数更高，打光每一关的敌军就赢了。',
      'The duck drives a tank against wave after wave of robots. Bricks break under fire, steel throws shells back. Streaks score more; beat all robots of each level to win.',
    ],
    // Some twenty robots that come one after the other into the line of fire.
    most: 16_000,
    fastest: 22,
    eggsPer100: 0.25,
    difficulty: 'medium',
    since: '2026-12-25',
  },
} satisfies GameRows
