import { defineTexts } from '@/utils/i18n'

/** What came of a run. */
defineTexts({
  runComplete: {
    walk: ['走了 {n} 公里', 'You walked {n} km'],
    hike: ['徒步 {n} 公里', 'You hiked {n} km'],
    run: ['跑了 {n} 公里', 'You ran {n} km'],
    ride: ['骑了 {n} 公里', 'You rode {n} km'],
    noEggs: ['这次没有金蛋，跑一圈回到起点就能圈地', 'No gold eggs this time: come round to where you began, and the ground is yours'],
    noMoreEggs: ['这次没有新的金蛋', 'No new gold eggs this time'],
    time: ['运动时间', 'Time'],
    pace: ['平均配速', 'Pace'],
    speed: ['均速 km/h', 'km/h'],
    ascent: ['爬升 m', 'Climbed m'],
    ground: ['圈下的地', 'Your new ground'],
    noGround: ['没有圈到地', 'No new ground'],
    groundEggs: ['圈地', 'For the ground'],
    distanceEggs: ['里程', 'For the distance'],
    weakened: ['削弱了 {n} 块别人的地', '{n} {n:ground|grounds} of others got weaker'],
    challenge: ['挑战', 'Challenge'],
    counted: ['计入 {n} 公里', '{n} km count'],
    score: ['挑战积分 +{n}', '+{n} challenge points'],
    toMap: ['看我的运动地图', 'See my sport map'],
    toVideo: ['做成 8 秒视频', 'Make a video of 8 seconds'],
    toChallenge: ['回到挑战', 'Back to the challenge'],
    again: ['再记录一次', 'Record another run'],
    none: ['还没有刚完成的运动', 'No run has just ended'],
    noneNote: ['记录一次走路或骑行，结果会出现在这里', 'Record a walk or ride, and what came of it stands here'],
    start: ['去记录', 'Record one'],
  },
})
