/** A minute of red packets: one falls every 0.8 seconds, and the best are worth 50 points. */
import type { GameRows } from '../play/game-rows'

export default {
  redpacket_rain: {
    line: ['红包落下来，点到就得分', 'Tap the red packets as they fall'],
    about: ['一分钟的红包雨，金色的红包值 50 分', 'A minute of red packets; golden ones are worth 50 points'],
    eggsPer100: 1,
    most: 3750,
    // Nearly all packets of a usual minute.
    best: 1600,
    fastest: 60,
  },
} satisfies GameRows
