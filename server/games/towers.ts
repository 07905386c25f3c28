/** Towers, and the marbles that roll past one. */
import type { GameRows } from '../play/game-rows'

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
} satisfies GameRows
