/** Ducks that run along a road, and up a tower. */
import type { GameRows } from '../play/game-rows'

export default {
  duck_dash: {
    line: ['三条道上跑 30 秒，躲栏杆，吃金蛋', 'Run for 30 seconds: dodge barriers, catch eggs'],
    about: [
      '小鸭在三条道上越跑越快。点左边或右边换道，躲开栏杆，吃到金蛋就加速。撞三次就停下，撑满 30 秒就赢了。选冲刺，金蛋 ×1.2；选狂奔，×1.5。',
      'The duck runs faster and faster on three lanes. Tap left or right to change lanes, dodge the barriers, and speed up with each egg. Three crashes end the run; last 30 seconds and you win. Sprint brings ×1.2 the eggs, Storm ×1.5.',
    ],
    // A run that is given up early has earned a little more in a second than a whole one.
    most: 2000,
    fastest: 16,
    eggsPer100: 0.5,
    times: { sprint: 1.2, storm: 1.5 },
    since: '2026-12-25',
  },
  duck_climb: {
    line: ['一左一右往上爬，掉了就抓住', 'Climb left and right, and catch yourself'],
    about: [
      '60 秒爬一座塔，抓手在哪边就点哪边。小心缺口、锯子和落石；掉下来时连点一边，还能抓住。爬得越高，分数越高。',
      'Sixty seconds on a tower: tap the side of the next hold. Mind gaps, saws and falling rocks, and when you fall, keep tapping one side to catch a hold. The higher, the better.',
    ],
    // A pull every 0.26 seconds on the hardest tower.
    most: 4200,
    fastest: 55,
    eggsPer100: 1.5,
    difficulty: 'medium',
    since: '2026-12-25',
  },
} satisfies GameRows
