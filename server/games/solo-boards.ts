/** Quiet boards that one plays alone against the clock. */
import type { GameRows } from '../play/game-rows'

export default {
  minesweeper: {
    line: ['数字会说话，避开每一个雷', 'Numbers tell where the mines are'],
    about: [
      '数字告诉你周围藏着几个雷。翻开所有安全的格子就赢，拿不准的地方先做个标记。第一格一定安全。',
      'Each number tells how many mines lie around it. Open every safe cell to win, and flag what you are not sure of. The first cell is always safe.',
    ],
    // The largest field with one tap and all of its time to spare.
    most: 2120,
    fastest: 6,
    eggsPer100: 1.3,
    pays: ['win'],
    difficulty: 'medium',
    since: '2026-12-25',
  },
  maze_escape: {
    line: ['找到钥匙，走出迷雾', 'Find the key, and a way out of the fog'],
    about: [
      '迷雾里只看得见附近两步。先找到钥匙，打开门，在时间和步数用完之前走到右下角的小屋。',
      'In the fog you see two steps ahead. Find the key, open the door, and reach the house before time or steps run out.',
    ],
    // The largest maze by the shortest way, without a second lost.
    most: 1486,
    fastest: 5,
    eggsPer100: 1.5,
    pays: ['win'],
    difficulty: 'medium',
    since: '2026-12-25',
  },
  one_stroke: {
    line: ['一笔连完，每条线只走一次', 'All lines in one stroke, each only once'],
    about: [
      '从火箭出发，不提笔，把每条线都画一遍。点可以重复经过，线不能。走进死角，就撤回几步再试。',
      'Start at the rocket and draw every line once without lifting the pen. You may pass a point again, but no line. In a dead end, take some back.',
    ],
    // The largest figure without a second lost.
    most: 1220,
    fastest: 5,
    eggsPer100: 2,
    pays: ['win'],
    difficulty: 'medium',
    since: '2026-12-25',
  },
} satisfies GameRows
