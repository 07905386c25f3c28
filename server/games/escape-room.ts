/** Rooms that one leaves by finding out how their things belong together. */
import type { GameRows } from '../play/game-rows'

export default {
  escape_room: {
    line: ['找道具，开机关，逃出房间', 'Find things, open doors, get out'],
    about: [
      '在房间里找线索和道具，把它们组合起来，启动机关打开出口。时间用完之前逃出最后一个房间就赢了。',
      'Look for clues and things, join them, and start the machine that opens the door. Leave the last room before time runs out.',
    ],
    // Four rooms in the fewest actions, without a second lost.
    most: 7100,
    fastest: 3,
    eggsPer100: 0.35,
    // Whoever knows the way out is there in seconds.
    secondsPerEgg: 5,
    pays: ['win'],
    difficulty: 'medium',
    since: '2026-12-25',
  },
} satisfies GameRows
