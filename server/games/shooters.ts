/** Shooting under a night sky. */
import type { GameRows } from '../play/game-rows'

export default {
  mech_run_gun: {
    line: ['躲子弹、清路障，闯三关打首领', 'Dodge, shoot, and get through three zones to the boss'],
    about: [
      '小鸭开着机甲闯过三道封锁区域。上下移动躲开子弹，按住开火清掉敌机和路障，两个闪电模块让火力升一级。最后打败首领，就赢了。',
      "The duck's mech runs through three zones. Move up and down to dodge bullets, hold fire to clear enemies and barriers, and collect two lightning modules for a better weapon. Beat the boss at the end and you win.",
    ],
    // Every enemy in one streak on the hardest difficulty, and the boss in some seconds.
    most: 15_000,
    fastest: 34,
    eggsPer100: 0.12,
    difficulty: 'medium',
    since: '2026-12-25',
  },
} satisfies GameRows
