/** Games in which things fall onto one another. */
import { MERGE_MILESTONES, mergeReward } from '@/game-kit/rules/egg-merge'
import type { GameRows } from '../play/game-rows'

/**
 * Describes two games whose eggs are reckoned in different ways. The first goes by score: 2500
 * points at 0.55 per 100 come to 13.75. The second has a rate of 0 and a list of prizes instead,
 * built once when the module loads from the imported milestones and `mergeReward`, so the amounts
 * follow those rules and aren't written out here. `map` makes a new array, which lets `reverse`
 * turn the order round without disturbing the shared milestones.
 */
export default {
  duck_falling: {
    line: ['拼满整行，留意金蛋、炸弹和火箭', 'Fill rows, and look out for eggs, bombs and rockets'],
    about: [
      '方块一块块落下来，左右滑移动，点一下转身，往下滑一落到底。拼满一行就消掉，消满 10 行就赢。带金蛋的那行多得分，炸弹清掉周围，火箭落得快、分也高。中途离开，已经得的分也算。',
      'Pieces sink one by one. Swipe to move them, tap to turn, swipe down to drop. A full row goes, and ten of them win. A row with an egg scores more, a bomb clears what is around it, a rocket falls fast and pays better. Points count even if you leave early.',
    ],
    most: 2500,
    // Ten rows with thirty pieces, each dropped from the top.
    fastest: 40,
    eggsPer100: 0.55,
    difficulty: 'medium',
    since: '2026-12-25',
  },
  duck_merge: {
    line: ['两颗一样的蛋碰到一起，就变大一阶', 'Two eggs that are alike become a bigger one'],
    about: [
      '把小蛋丢进池子，同阶的两颗一碰就合成更大的一颗，一共 7 阶。90 秒内合得越大，金蛋越多；别让蛋堆过上面的线。',
      'Drop little eggs into the pool. Two of a kind that touch become a bigger one, up to the seventh. The bigger your best egg after 90 seconds, the more gold eggs you get. Never let them pile up above the line.',
    ],
    price: 10,
    freeRounds: 2,
    most: 5000,
    // As fast as eggs can be dropped.
    fastest: 80,
    eggsPer100: 0,
    prizes: MERGE_MILESTONES.map(({ tier }) => ({ eggs: mergeReward(tier), words: `合出 ${tier} 阶蛋` })).reverse(),
    since: '2026-12-25',
    showsProducts: true,
  },
} satisfies GameRows
