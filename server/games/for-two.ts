/** Games that two people play on one phone. Nobody sees who taps, so they bring little. */
import type { GameRows } from '../play/game-rows'

export default {
  duck_tug: {
    line: ['面对面点屏幕，把绳子拉过来', 'Face each other and tap to pull the rope'],
    about: [
      '两个人一部手机，各点各的半边，谁点得快，绳结就往谁那边走。中间会冒出道具，手快的先拿到。先赢两局的人获胜。',
      'Two players share one phone. Each taps a half, and the faster one pulls the knot over. Items pop up in the middle for the quicker hand. Win two rounds to win the match.',
    ],
    most: 1800,
    fastest: 26,
    eggsPer100: 0.5,
    since: '2026-12-25',
  },
} satisfies GameRows
