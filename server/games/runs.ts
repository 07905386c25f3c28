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
} satisfies GameRows
