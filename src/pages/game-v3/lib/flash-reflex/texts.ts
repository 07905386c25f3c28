import { defineTexts } from '@/utils/i18n'

defineTexts({
  flashReflexPage: {
    title: ['闪电反应', 'Quick reflex'],
    say: ['看清题目，越快越好', 'Look, then be quick'],
    note: ['颜色、方向和连点轮着来', 'Colours, arrows and taps take turns'],
    secondsFmt: ['{n} 秒', '{n} s'],
    mistakesFmt: ['可错 {n} 次', '{n} {n:miss|misses}'],

    color: ['颜色判断', 'Colours'],
    direction: ['方向判断', 'Directions'],
    tap: ['极速连点', 'Taps'],
    askColor: ['拍下 {label}', 'Hit {label}'],
    askDirection: ['按提示方向 {label}', 'Press {label}'],
    askTap: ['连续点击 {n} 下', 'Tap {n} times'],
    tapHere: ['点这里', 'Tap here'],
    red: ['红色', 'Red'],
    yellow: ['黄色', 'Yellow'],
    green: ['绿色', 'Green'],
    blue: ['蓝色', 'Blue'],
    purple: ['紫色', 'Purple'],
    white: ['白色', 'White'],
    up: ['上', 'Up'],
    down: ['下', 'Down'],
    left: ['左', 'Left'],
    right: ['右', 'Right'],

    combo: ['连对', 'In a row'],
    mistakes: ['失误', 'Misses'],
    ready: ['准备，颜色、方向和连点会连续出现', 'Ready? Colours, arrows and taps'],
    resumed: ['继续挑战', 'On we go'],
    paused: ['挑战已暂停', 'Paused'],
    progress: ['*{n}/{of}* 连点', '*{n}/{of}* taps'],
    hit: ['命中 *+{n}*', 'Right *+{n}*'],
    hitTimes: ['命中 *+{n}* · {times} 倍', 'Right *+{n}* · ×{times}'],
    wrong: ['判断错误，连击已重置', 'Not that one. Your streak starts again'],
    timeout: ['读秒结束，连击已重置', 'Too late. Your streak starts again'],

    wonTitle: ['反应真快', 'Quick as lightning'],
    lostTitle: ['失误太多了', 'Too many misses'],
    message: ['答对 {n} 题，失误 {misses} 次', '{n} right, {misses} {misses:miss|misses}'],
    hits: ['答对', 'Right'],
    bestCombo: ['最高连对', 'Best streak'],
    timeLeft: ['剩余时间', 'Time left'],

    rulesText: [
      '题目轮着来：拍下说到的颜色，按箭头指的方向，或者在大键上连点几下。\n每题都有时间，上面的条走完就算失误。\n答得越快分数越高，连着答对最多翻一倍。\n失误次数用完就输了，撑到时间结束就赢。键盘上用方向键、空格和 1 到 4。',
      'Three tasks take turns: hit the colour that is named, press where the arrow points, or tap the large key a number of times.\nEach has its time: when the bar above it has run out, that is a miss.\nQuick answers bring more, and a row of right ones up to twice as much.\nToo many misses end the round; last until the time is up to win. On a keyboard, use the arrows, the space bar and 1 to 4.',
    ],
  },
})
