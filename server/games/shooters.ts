/** Shooting under a night sky. */
import type { GameRows } from '../play/game-rows'

/**
 * Sets out four games as plain data, each under its own key with a Chinese and an English text,
 * and `satisfies` checks the rows while it keeps their literal types. Scores differ widely in
 * scale, so the egg rate is set row by row: 16,600 points at 0.12 per 100 come to about 20 eggs,
 * and 36,000 at 0.15 to 54. Three rows name a difficulty; `shooting` has none and is marked
 * endless instead, as it stops only with the third life. The texts repeat figures of play, such as
 * two lightning modules in one game and three golden ones in another, so they must change together
 * with the rules.
 */
export default {
  mech_run_gun: {
    line: ['躲子弹、清路障，闯三关打首领', 'Dodge, shoot, and get through three zones to the boss'],
    about: [
      '小鸭开着机甲闯过三道封锁区域。上下移动躲开子弹，按住开火清掉敌机和路障，两个闪电模块让火力升一级。最后打败首领，就赢了。',
      "The duck's mech runs through three zones. Move up and down to dodge bullets, hold fire to clear enemies and barriers, and collect two lightning modules for a better weapon. Beat the boss at the end and you win.",
    ],
    // Every enemy in one streak on the hardest difficulty, and the boss in some seconds.
    most: 16_600,
    fastest: 32,
    eggsPer100: 0.12,
    difficulty: 'medium',
    since: '2026-12-25',
  },
  bullet_hell: {
    line: ['拖着小鸭穿过弹幕，打败首领', 'Fly through a storm of bullets and beat the boss'],
    about: [
      '小鸭背着火箭飞上夜空，敌机一波接一波，子弹铺满天。拖着它在空隙里穿行，它会自己开火；三个金色模块让火力升一级。打败最后的首领就赢了。',
      'The duck flies into the night with rockets on its back, against wave after wave of enemies. Drag it through the gaps between the bullets; it fires by itself. Three golden modules make a better weapon. Beat the boss to win.',
    ],
    most: 10_000,
    fastest: 70,
    eggsPer100: 0.35,
    difficulty: 'high',
    since: '2026-12-25',
  },
  bullet_survival: {
    line: ['左右躲闪，撑到时间结束', 'Dodge left and right until the time is up'],
    about: [
      '敌人从上方和四周涌来，小鸭会自己开火，你只管左右躲。每过几秒就得到一次强化：更快、更多、更强。撑到时间结束就赢了。',
      'Enemies pour in from above and all around. The duck fires by itself; you dodge. Every few seconds it gets an upgrade: faster, more, harder. Last until the time is up and you win.',
    ],
    most: 36_000,
    fastest: 95,
    eggsPer100: 0.15,
    difficulty: 'high',
    since: '2026-12-25',
  },
  shooting: {
    line: ['打下外星来客，别让它们碰到', 'Shoot the visitors before they touch you'],
    about: [
      '外星来客从天上掉下来，越来越快。左右移动，点一下开一炮；接住掉下来的盾牌、闪电和宝石。每击落 20 个就来一个首领。三条命用完才结束。',
      'Visitors fall from the sky, faster and faster. Move left and right, fire with a tap, and catch shields, lightning and gems. After each twenty a boss comes. It goes on until your third life is gone.',
    ],
    most: 8000,
    fastest: 80,
    isEndless: true,
    eggsPer100: 0.4,
    since: '2026-12-25',
  },
} satisfies GameRows
