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
    // On each difficulty the best runs bring some 700 points a second.
    fastest: 41,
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
    fastest: 18,
    eggsPer100: 0.25,
    // Whoever fires while driving in circles beats most robots in 40 seconds, without a look at them.
    mostEggs: 12,
    difficulty: 'medium',
    since: '2026-12-25',
  },
  runner: {
    line: ['点一下就跳，越跑越快', 'Tap to jump, and run ever faster'],
    about: [
      '小鸭一路往前跑，石头和仙人掌要跳过去，老鹰要从下面钻过去。每 500 米快一点，撞三次就结束，跑得越远分数越高。',
      'The duck runs on and on. Jump over rocks and cacti, and stay down below eagles. It gets faster every 500 metres, three hits end the run, and your score is the distance.',
    ],
    isEndless: true,
    most: 20_000,
    fastest: 110,
    eggsPer100: 0.3,
    since: '2026-12-25',
  },
  parkour: {
    line: ['跳过砖块和仙人掌，边跑边接金币', 'Jump over blocks and cacti, and catch coins'],
    about: [
      '路上全是砖块和仙人掌，点一下就跳过去。每枚金币 10 分，每跑一米 1 分。每 100 米快一点，撞三次就结束。',
      'Blocks and cacti all along the way: tap to jump over them. Each coin brings 10 points, each metre one. It gets faster every 100 metres, and three hits end the run.',
    ],
    most: 22_000,
    // From 2,000 metres on, obstacles come quicker than anybody reacts.
    best: 2500,
    fastest: 100,
    eggsPer100: 0.4,
    since: '2026-12-25',
  },
} satisfies GameRows
