/** The game at the water. */
import type { GameRows } from '../play/game-rows'

export default {
  fishing_pond: {
    line: ['抛一竿，看看钓上来什么', 'Cast a line and see what bites'],
    about: [
      '选好落点，抛竿，等鱼上钩，再收放着把它拉上来。鸭塘、湖和深海里一共有 26 种鱼，钓到的都记进图鉴。中途离开，已经得的分也算。',
      'Pick a spot, cast, wait for a bite, then reel it in, now tight, now loose. Pond, lake and deep sea hold 26 kinds of fish, and your album keeps them all. Points count even if you leave early.',
    ],
    // Eight casts at sea, all of them the dearest legend.
    most: 21_000,
    fastest: 35,
    eggsPer100: 0.8,
    since: '2026-12-25',
  },
} satisfies GameRows
