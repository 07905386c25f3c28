/** Games of pairs beyond the link game. */
import type { GameRows } from '../play/game-rows'

export default {
  mahjong_link: {
    line: ['两张一样的花牌，连上就收走', 'Link equal tiles and clear the table'],
    about: [
      '用一条线把两张一样的花牌连起来，线最多转两次弯，也可以从外圈绕过去。每试一对用一步，在时间和步数用完之前清空桌面就赢了。',
      'Join two equal tiles with a line that turns twice at most; it may also run around the outside. Each try takes a move. Clear the table before time or moves run out.',
    ],
    // Thirty-two pairs in a row on the largest table, each with a straight line.
    most: 14_300,
    fastest: 25,
    eggsPer100: 0.6,
    since: '2026-12-23',
  },
  pk_link_game: {
    line: ['和陪练比一比，谁连得多', 'Who links more, you or your practice partner?'],
    about: [
      '和陪练同时开始，时间到了比谁的分高。一对接一对地连，分数越来越高，连错就重新算。',
      'You and a practice partner start together, and the higher score wins. Pairs in a row score more and more, until one goes wrong.',
    ],
    // The straight-line duel deals new boards for three minutes: 225 pairs without a slip.
    most: 128_300,
    best: 1600,
    // As much as a faultless duel brings.
    mostEggs: 19,
    fastest: 180,
    eggsPer100: 1.2,
    countsParts: true,
    since: '2026-12-23',
  },
} satisfies GameRows
