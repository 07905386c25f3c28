/** A duck farm that lays for its owner, and ten questions against the clock. */
import type { GameRows } from '../play/game-rows'

/**
 * The farm's numbers hang together: six eggs at 2.5 hours each make 54,000 seconds, or 15 hours,
 * and 600 points at 1 egg per 100 make the same 6 eggs that the nest holds and the prize names.
 * Change one and the others must follow, the texts included. For the quiz, 1200 points at 1.2 come
 * to 14.4.
 */
export default {
  duck_farm: {
    since: '2026-12-25',
    line: ['养一只鸭，回来收金蛋', 'Keep a duck and collect its gold eggs'],
    about: [
      '领养一只小鸭，它几个小时下一枚蛋，关掉页面也不停。窝里最多放 6 枚，收一枚就是一枚金蛋。喂得好，下得更快。',
      'Adopt a duck. It lays an egg every few hours, also while you are away. The nest holds 6, and each is a gold egg for you. Good food and a cosy nest make it quicker.',
    ],
    most: 600,
    // Six eggs of the quickest duck.
    fastest: 6 * 2.5 * 3600,
    eggsPer100: 1,
    paysForTimeAway: true,
    secondsPerEgg: 0,
    prizes: [{ eggs: 6, words: '窝里攒满的蛋' }],
  },
  quiz: {
    since: '2026-12-25',
    line: ['十道题，看看你知道多少', 'Ten questions. How much do you know?'],
    about: [
      '品牌、生活和商品，挑一类，答十道题。每题 15 秒，答得越快分越高。十题全对，每天还能多得 5 枚金蛋。',
      'Brands, daily life or goods: pick one and answer ten questions, 15 seconds each. Quick answers score more, and ten right ones bring 5 gold eggs more, once a day.',
    ],
    difficulty: 'medium',
    most: 1300,
    best: 1200,
    fastest: 10,
    eggsPer100: 1.2,
  },
} satisfies GameRows
