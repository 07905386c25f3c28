/** Games that two people play on one phone. Nobody sees who taps, so they bring little. */
import type { GameRows } from '../play/game-rows'

/**
 * The two games score on different scales, so their rates cannot be compared alone: 1800 points at
 * 0.5 per 100 come to 9 eggs, 700 points at 2 per 100 to 14. Whoever changes how a game scores
 * must look at most and eggsPer100 together. Neither row has pays, so neither names a result that
 * eggs depend on.
 */
export default {
  duck_tug: {
    line: ['面对面点屏幕，把绳子拉过来', 'Face each other and tap to pull the rope'],
    about: [
      '两个人一部手机，各点各的半边，谁点得快，绳结就往谁那边走。中间会冒出道具，手快的先拿到。先赢两局的人获胜。中途离开，已经得的分也算。',
      'Two players share one phone. Each taps a half, and the faster one pulls the knot over. Items pop up in the middle for the quicker hand. Win two rounds to win the match. Points count even if you leave early.',
    ],
    most: 1800,
    fastest: 26,
    eggsPer100: 0.5,
    since: '2026-12-25',
  },
  duck_grab: {
    line: ['一分钟抢金蛋，还能扔香蕉皮', 'A minute to grab eggs and throw peels'],
    about: [
      '两个人一部手机，各管一只小鸭，抢金蛋和星星。捡到香蕉皮就扔出去，砸中了对面晕一会儿。三张地图，一分钟后分多的赢。',
      'Two players share one phone and steer a duck each to eggs and stars. Throw banana peels to make your rival dizzy. Three maps; whoever has more points after a minute wins.',
    ],
    most: 700,
    fastest: 40,
    eggsPer100: 2,
    since: '2026-12-25',
  },
} satisfies GameRows
