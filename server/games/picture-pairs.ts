/** Games of finding two of a kind. */
import type { GameRows } from '../play/game-rows'

export default {
  link_game: {
    line: ['两次转弯以内，把一样的连起来', 'Link two of a kind with two turns at most'],
    about: [
      '把两张一样的图用一条线连起来，线最多转两次弯，也可以从外圈绕过去。时间到之前清空整盘就赢了，连着配对，分数越来越高。',
      'Join two equal pictures with a line that turns twice at most; it may also run around the outside. Clear the board before the time is up. Pairs in a row score more and more.',
    ],
    // Thirty pairs without a slip on the largest board; fingers need 0.8 seconds for each. Pairs that need no line score
    // more, and name no difficulty.
    most: 6950,
    best: 2400,
    fastest: 24,
    times: { '': 0.4, easy: 1, medium: 1.2, hard: 1.5, expert: 2 },
    isRaisedByPage: true,
    difficulty: 'medium',
    since: '2026-04-20',
    showsProducts: true,
  },
  card_flip: {
    line: ['翻开两张一样的牌，记得越牢越快', 'Turn over two of a kind. A good memory helps'],
    about: [
      '牌都背面朝上，每种两张。一次翻两张，一样的就留下，不一样的翻回去。翻得越少、越快，分数越高。',
      'All cards lie face down, two of each. Turn over two at a time: equal ones stay, others turn back. Few turns and little time score more.',
    ],
    // Twelve pairs, each found at the first try.
    most: 2150,
    fastest: 6,
    eggsPer100: 0.7,
    since: '2026-12-23',
  },
  spot_diff: {
    line: ['两张图，找出五处不一样', 'Two pictures, five differences'],
    about: [
      '左右两张图有五处不一样，在右边的图上把它们点出来。你有九十秒和三颗心，点错一次少一颗。淡色的圆圈会变色，不算不同。',
      'Two pictures differ in five places: tap them on the right one. You have ninety seconds and three hearts, and each wrong tap costs one. Pale circles change their colour and do not count.',
    ],
    // Ten differences of the classic page, whose quick rounds score the more. A win on either page brings about as many eggs.
    most: 1900,
    fastest: 2,
    mostEggs: 10,
    // Blind taps find all differences now and then, and are quick.
    secondsPerEgg: 3,
    since: '2026-12-25',
    showsProducts: true,
  },
} satisfies GameRows
