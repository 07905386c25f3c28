import { defineTexts } from '@/utils/i18n'

defineTexts({
  flyingChessPage: {
    title: ['飞行棋', 'Flying chess'],
    note: ['{n} 人 · {level}', '{n} players · {level}'],
    say: ['掷骰子，先飞到奖杯就赢', 'Roll the die. First to the trophy wins'],
    rulesText: [
      '大家轮流掷骰子，点数是几就飞几格，先到奖杯的人赢。停在有图的格子上会有事发生：顺风往前，逆风往后，护盾挡一次逆风，补给加分，云层停一回合，换位和前面最近的对手交换位置。困难和专家里，对手掷两颗骰子取大的。时间到了，飞得最远的人赢。赢了有金蛋。',
      'Players take turns to roll, and fly as many cells. First to the trophy wins. Pictures make things happen: a rocket carries you on, and the wind back; a shield stops it once. Gifts are points, a cloud costs a turn, and a swap trades places with the next rival ahead. On hard and expert, rivals roll two dice and keep the higher. When time is up, whoever is farthest wins. Wins earn gold eggs.',
    ],
    players: ['{n} 人', '{n} players'],
    dice: ['对手 {n} 颗骰', 'Rivals: {n} {n:die|dice}'],

    you: ['你', 'You'],
    fox: ['狐狸', 'Fox'],
    panda: ['熊猫', 'Panda'],
    penguin: ['企鹅', 'Penguin'],
    boost: ['顺风', 'Boost'],
    setback: ['逆风', 'Wind'],
    supply: ['补给', 'Gift'],
    shield: ['护盾', 'Shield'],
    skip: ['云层', 'Cloud'],
    swap: ['换位', 'Swap'],

    scoreLabel: ['得分', 'Score'],
    preview: ['赢了得金蛋', 'For a win'],
    rankLabel: ['名次', 'Place'],
    timeLabel: ['时间', 'Time'],
    roll: ['掷骰子', 'Roll'],

    ready: ['航线已准备，*掷出第一步*', 'Ready. *Roll* to take off'],
    rolled: ['{name}掷出 {n} 点，前进到 {to}', '{name} rolled {n}, now on {to}'],
    flies: ['{name}掷出 {n} 点', '{name} rolled {n}'],
    theirs: ['{name}在掷', "{name}'s turn"],
    hinted: ['第 {n} 格是*{event}*', 'Cell {n}: *{event}*'],
    over: ['本局已结束', 'The race is over'],
    passed: ['你停在云层里，跳过本回合', 'You are in the cloud and miss a turn'],
    wait: ['等待电脑完成本回合', 'Wait for your rivals'],
    noEvent: ['前方六步暂时没有事件格', 'Nothing within six cells'],

    boosted: ['顺风前进 {n} 步', '{n} further'],
    shielded: ['护盾抵挡了逆风', 'the shield held'],
    blownBack: ['逆风退回 {n} 步', 'blown back {n}'],
    supplied: ['补给增加 {n} 分', '{n} more points'],
    gotShield: ['获得 {n} 层护盾', 'got {n} {n:shield|shields}'],
    mustWait: ['下一回合需要停留', 'misses a turn'],
    nobodyAhead: ['前方暂无对手，获得 {n} 分', 'nobody ahead, {n} points'],
    swapped: ['与{name}换位', 'swapped with {name}'],

    win: ['率先抵达，竞速获胜', 'First to arrive'],
    lose: ['本局航线落后', 'Not this time'],
    lateWin: ['时间到，仍守住领先', "Time's up, and you lead"],
    lateLose: ['时间到，航线进度落后', "Time's up"],
    winText: ['你飞行到第 {n} 格，以 {score} 分完成本局', 'You flew to cell {n}, with {score} points'],
    lateLoseText: ['{name}以第 {to} 格领先，你停在第 {n} 格', '{name} leads on cell {to}, you are on {n}'],
    loseText: ['{name}率先抵达终点，再挑战一次', '{name} got there first. Race again?'],
  },
})
