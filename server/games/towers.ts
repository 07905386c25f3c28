/** Towers, and the marbles that roll past one. */
import type { GameRows } from '../play/game-rows'

/**
 * Supplies plain data for four score games, and nothing here runs. `satisfies GameRows` has the
 * compiler check each row against the shared shape, while the export keeps its own four keys in
 * its type. In `line` and `about` the Chinese text stands first and the English second, so the
 * place in the pair tells the language and a change to one belongs in the other too. Rules told to
 * players, such as ten waves or twenty that slip by, are only words here. Where a note explains a
 * number, the two go together: 4,200 for `tower_defense` leaves 150 above the 4,050 that its note
 * allows for.
 */
export default {
  duck_fortress: {
    line: ['建塔放技能，守住鸭堡的蛋', 'Build towers and keep the eggs in the fortress'],
    about: [
      '野鸭一波接一波来抢蛋。在路边建五种塔，用打退野鸭得来的鸭币升级，危急时放震荡、蛋雨和羽盾。十五关，一关比一关难守。',
      'Wild ducks come for the eggs, wave after wave. Build five kinds of towers beside the path, upgrade them with the coins you win, and cast a quake, an egg rain or a shield when it gets tight. Fifteen levels, each harder to hold.',
    ],
    most: 2750,
    fastest: 130,
    eggsPer100: 1.2,
    difficulty: 'medium',
    since: '2026-12-25',
  },
  track_ball: {
    line: ['射弹珠，三颗同色就收进来', 'Shoot marbles and join three of a colour'],
    about: [
      '一列弹珠沿着拱形轨道往前滚。瞄准、松手，把手里那颗射进队伍，三颗同色连在一起就收进来，空位合上还能连锁。收够目标就赢，别让它们滚到尽头。',
      'A line of marbles rolls along an arched track. Aim, let go and squeeze yours in: three of a colour are collected, and closing gaps make chains. Collect enough to win, before they reach the end.',
    ],
    most: 3500,
    fastest: 35,
    eggsPer100: 1,
    difficulty: 'medium',
    since: '2026-12-25',
  },
  tower_defense: {
    line: ['建三种塔，守住十波', 'Build three kinds of towers and hold out for ten waves'],
    about: [
      '敌人沿着大路往蛋窝走。箭塔快，魔法塔准，炮塔重，放在哪里由你决定。每一波都由你开始，守住十波就赢，放过二十个就输。',
      'They walk along the road to the nest. Arrows are quick, magic is strong, cannons are heavy: where they stand is up to you. You start each wave. Hold out for ten of them to win; you lose when twenty have slipped by.',
    ],
    // All that come in ten waves are worth about 3,900, give or take 150.
    most: 4200,
    fastest: 150,
    eggsPer100: 0.26,
    difficulty: 'medium',
    since: '2026-12-25',
  },
  tower_climb: {
    line: ['体力用完前爬到塔顶', 'Reach the top before your power is gone'],
    about: [
      '三十层高的塔，每五层里有一个礼盒。每爬一层都要用体力：什么时候吃点心，什么时候用绳子，想好了再上。',
      'A tower of thirty floors with a present in every five. Each floor takes power: think about when to have a snack, and when to use the rope.',
    ],
    most: 1100,
    // Two quick thumbs.
    fastest: 3,
    eggsPer100: 0.3,
    difficulty: 'low',
    since: '2026-12-25',
  },
} satisfies GameRows
