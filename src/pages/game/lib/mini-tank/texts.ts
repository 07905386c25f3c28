/*
 * Registers the Chinese and English wording of the tank page under `miniTankPage`, the Chinese one
 * first in each pair. Nothing is exported: the call runs on import, so the texts are there only
 * once this module has been loaded. Braces are filled by name, as `useMiniTank` does with `n`,
 * `level` and `combo`, and a form such as `{n:life|lives}` chooses the word by the number.
 */
import { defineTexts } from '@/utils/i18n'

// The keys are used by code, not only by templates: `scan` in `useMiniTank` takes the direction it
// found as the key, so `up`, `right`, `down` and `left` must stay equal to the ways a tank can
// face.
defineTexts({
  miniTankPage: {
    title: ['迷你坦克', 'Mini tank'],
    say: ['开坦克，打光机器人', 'Drive, shoot, beat all robots'],
    note: ['炮弹碰到钢墙会弹回来，砖墙能打碎', 'Shells bounce off steel, and break bricks'],
    pick: ['选择难度后开始守卫', 'Pick a difficulty to begin'],
    next: ['准备下一关', 'Ready for another round'],
    robotsFmt: ['{n} 辆敌军', '{n} robots'],
    livesFmt: ['{n} 条命', '{n} lives'],

    robots: ['敌军', 'Robots'],
    time: ['时间', 'Time'],
    level: ['第 {level}/{total} 关', 'Level {level}/{total}'],
    loaded: ['装弹', 'Reload'],
    fire: ['开炮', 'Fire'],
    playing: ['移动并利用钢墙反弹炮弹', 'Keep moving, and use the steel walls'],

    combo: ['连续击破 ×{combo}', '{combo} in a row'],
    destroyed: ['击破一辆机器人坦克', 'One robot less'],
    nextLevel: ['第 {level} 关敌军出现', 'Level {level}: here they come'],
    hit: ['损失一条生命，剩余 {n}', 'Hit! {n} {n:life|lives} left'],
    dead: ['基地守卫失败', 'That was the last tank'],
    inLine: ['目标已进入直射路线', 'In line: fire'],
    up: ['最近敌军在上方方向', 'The nearest one is above you'],
    right: ['最近敌军在右侧方向', 'The nearest one is on your right'],
    down: ['最近敌军在下方方向', 'The nearest one is below you'],
    left: ['最近敌军在左侧方向', 'The nearest one is on your left'],

    won: ['敌军全部击破', 'All robots beaten'],
    timeout: ['时间到了', 'Time is up'],
    lost: ['坦克被击毁', 'Your tank is down'],
    wonMessage: ['击破 {robots} 辆，还剩 {n} 秒', '{robots} robots, with {n} s left'],
    lostMessage: ['到了第 {level} 关，击破 {robots} 辆', 'You reached level {level} and beat {robots} {robots:robot|robots}'],
    bestCombo: ['最高连击', 'Best streak'],
    livesLeft: ['剩余生命', 'Lives left'],

    rulesText: [
      '按左边的箭头开坦克，按右边的键开炮，按住就一直打。\n砖墙能打碎，钢墙打不动，还会把炮弹弹回来。自己的炮弹伤不到自己。\n点提示，炮口会转向最近的敌军。\n打光每一关的机器人坦克就赢了；命用完或时间到了就结束。',
      'Drive with the arrows on the left, fire with the key on the right; hold it to keep firing.\nBricks break, steel throws shells back. Your own shells never hurt you.\nThe hint turns your gun towards the nearest robot.\nBeat all robots of each level to win, before lives or time run out.',
    ],
  },
})
