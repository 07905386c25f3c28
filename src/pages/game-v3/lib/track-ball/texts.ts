/*
 * Hands all wording of the marble track game to `defineTexts` under `trackBallPage`, each entry as
 * a pair with Chinese first and English second. Nothing is exported: importing the module runs the
 * call. Names in braces, such as {n} or {chain}, mark places for values, and both languages of a
 * pair use the same names.
 */
import { defineTexts } from '@/utils/i18n'

// Some entries follow the rules and must change with them: "three" is the shortest stretch that
// `collect` takes, and the red ring is the exit that draw.ts paints. The track names begin with
// the ids of the levels, the titles for a lost round with the values of `reason`. In `rulesText` a
// \n parts the paragraphs, three in either language.
defineTexts({
  trackBallPage: {
    title: ['轨道弹珠', 'Marble track'],
    say: ['三颗同色连在一起，就收进来', 'Join three of a colour to collect them'],
    note: ['选择难度后开启轨道挑战', 'Pick a difficulty to begin'],
    easyTrack: ['彩虹拱', 'Rainbow'],
    mediumTrack: ['双峰', 'Two peaks'],
    hardTrack: ['波浪', 'Waves'],
    expertTrack: ['蝴蝶', 'Butterfly'],
    goalFmt: ['收集 {n} 颗', 'Collect {n}'],
    coloursFmt: ['{n} 种颜色', '{n} colours'],
    collected: ['收集', 'Collected'],
    time: ['时间', 'Time'],
    loaded: ['待发', 'Next'],
    hints: ['剩余提示', 'Hints left'],
    combo: ['最长连击', 'Best streak'],
    left: ['剩余时间', 'Time left'],
    fire: ['发射', 'Shoot'],
    turnLeft: ['往左转一点', 'Aim a little left'],
    turnRight: ['往右转一点', 'Aim a little right'],

    aim: ['拖动画布瞄准，松手发射', 'Drag to aim, let go to shoot'],
    empty: ['轨道空了，射三颗同色的上去', 'The track is empty. Put three of a colour on it'],
    chainFmt: ['连锁 ×{chain}，消除 {count} 颗', 'Chain ×{chain}, {count} collected'],
    clearFmt: ['同色三连，收集 {count} 颗', '{count} of a colour collected'],
    stuck: ['弹珠已吸附，继续寻找同色连消', 'It joined in. Look for its colour'],
    missed: ['弹珠越过轨道，下一颗已装填', 'Over the track. The next one is loaded'],
    hintFits: ['目标位置可直接形成三连', 'Here you may get three'],
    hintFront: ['建议优先处理轨道前端的球列', 'Deal with the front of the track first'],
    noHint: ['当前没有可用的提示位置', 'No hint just now'],

    wonTitle: ['轨道清得真漂亮', 'Nicely cleared'],
    timeoutTitle: ['时间到', 'Time is up'],
    escapeTitle: ['轨道封锁', 'They got through'],
    wonMessage: ['{label}难度完成，尚余 {time}', '{label} done with {time} left'],
    timeoutMessage: ['本轮收集 {n} 颗，目标为 {goal} 颗', '{n} of {goal} collected'],
    escapeMessage: ['球列抵达轨道出口，本轮收集 {n} 颗', 'They reached the end of the track. You collected {n}'],
    shareTitle: ['轨道弹珠 · {label}难度', 'Marble track · {label}'],

    rulesText: [
      '弹珠排成一列，沿着轨道往红圈滚。手指在画布上拖动瞄准，松手就把待发的那颗射出去。\n它会挤进碰到的地方。三颗或更多同色的连在一起，就收进来；空出来的地方合上后又连成三颗，分更多。\n时间内收够目标就赢。弹珠滚进红圈，或者时间到了，就输。',
      'Marbles roll along the track towards the red ring. Drag to aim and let go to shoot the one that is loaded.\nIt squeezes in where it hits. Three or more of a colour side by side are collected; when the gap closes and makes three again, that brings more.\nCollect enough in time to win. You lose when a marble reaches the red ring, or when time is up.',
    ],
  },
})
