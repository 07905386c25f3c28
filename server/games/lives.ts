/** Games in which one lives another life. */
import type { GameRows } from '../play/game-rows'

export default {
  duck_life: {
    line: ['点一下过一年，活出一只鸭子的一生', 'A tap is a year: live the life of a duck'],
    about: [
      '挑一个天赋，分好 20 点属性，小鸭就出生了。上学、开店、出海、画画，每年都有新故事，一共 24 种结局等你去见。18 岁以前离开没有金蛋。',
      'Pick a talent, give 20 points, and a duckling hatches. School, a shop, the sea, a paintbrush: each year tells a story, and there are 24 endings to find. Leaving before 18 brings no gold eggs.',
    ],
    most: 2000,
    // Two thumbs tap through seventy years in some six seconds, and through a life that ends at eight, worth 840, in less than one.
    fastest: 1.5,
    eggsPer100: 0.6,
    since: '2026-12-25',
  },
} satisfies GameRows
