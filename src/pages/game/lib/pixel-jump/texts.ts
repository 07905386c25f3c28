/*
 * Registers the words of the game's page when the module is imported; it exports nothing. Each
 * entry is a pair, Chinese first and English second, found under `pixelJumpPage` and its key.
 * Names in braces are places for values, such as the level or the number of stars, which are put
 * in when a text is shown.
 */
import { defineTexts } from '@/utils/i18n'

// Both languages of a pair must use the same names in braces, since one set of values serves
// either. A form like `{n:star|stars}` picks the word by the number, one star but three stars; the
// Chinese texts do without it. In `rulesText` each `\n` begins a new line, and both versions have
// four.
defineTexts({
  pixelJumpPage: {
    title: ['像素跳跃', 'Pixel jump'],
    say: ['跑跳收星砂，星门开了冲过去', 'Gather stars, reach the gate'],
    note: ['踩巡查机的头顶，躲开飞机和电火花', 'Land on walkers; keep off drones and sparks'],
    pick: ['选择难度后开始远征', 'Pick a difficulty to begin'],
    next: ['准备下一次远征', 'Ready for another run'],
    levelsFmt: ['{n} 个区', '{n} courses'],
    livesFmt: ['{n} 条命', '{n} lives'],

    stars: ['星砂', 'Stars'],
    time: ['时间', 'Time'],
    area: ['星芽区 {level}/{total}', 'Course {level}/{total}'],
    way: ['进度', 'Way'],
    jump: ['跳', 'Jump'],
    playing: ['收集星砂并越过机关', 'Gather stars, and mind the traps'],
    open: ['星门已开启，前往终点', 'The gate is open: go there'],

    collect: ['收集星砂 {collected}/{required}', 'Stars: {collected} of {required}'],
    enough: ['星砂已足够，星门开启', 'Enough stars: the gate opens'],
    combo: ['机关击破 ×{combo}', '{combo} in a row'],
    stomp: ['从上方击退巡查机', 'Right on its head'],
    bounce: ['弹跳台启动', 'Up you go'],
    checkpoint: ['安全节点已记录', 'Checkpoint: you go on from here'],
    locked: ['还需要 {n} 枚星砂', '{n} more {n:star|stars} to open it'],
    hit: ['受到伤害，剩余 {n} 点生命', 'Ouch! {n} {n:life|lives} left'],
    dead: ['生命已经耗尽', 'That was the last life'],
    level: ['星芽区 {level}/{total}', 'Course {level} of {total}'],
    toGate: ['终点星门已开启，向右前往', 'The gate is open: go right'],
    toStar: ['前方还有 {n} 枚必需星砂', '{n} more {n:star|stars} to find'],

    won: ['全部通关', 'All courses done'],
    timeout: ['时间到了', 'Time is up'],
    lost: ['小鸭没力气了', 'Out of lives'],
    wonMessage: ['收了 {stars} 枚星砂，还剩 {n} 秒', '{stars} stars, with {n} s left'],
    lostMessage: ['到了第 {level} 区，收了 {stars} 枚星砂', 'You reached course {level} and gathered {stars} {stars:star|stars}'],
    defeated: ['踩倒', 'Stomped'],
    bestCombo: ['最高连击', 'Best streak'],
    livesLeft: ['剩余生命', 'Lives left'],

    rulesText: [
      '左边的箭头让小鸭跑，右边的键让它跳，点画面也能跳。\n星砂收够了，终点的星门才会打开；紫色的心还能补回一条命。\n从上面踩巡查机，它就倒了。小飞机碰不得，电火花亮起来时要跳过去。\n受伤后从最近的金旗子重新出发。跑完所有的区就赢了。',
      "The arrows on the left make the duck run, the key on the right makes it jump. Tapping the picture jumps too.\nThe gate at the end opens once you have enough stars. A purple heart also gives back a life.\nLand on a walker's head to beat it. Never touch a drone, and jump over sparks while they glow.\nAfter a hit you go on from the last golden flag. Finish all courses to win.",
    ],
  },
})
