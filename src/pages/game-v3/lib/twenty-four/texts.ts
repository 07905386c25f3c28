import { defineTexts } from '@/utils/i18n'

defineTexts({
  twentyFourPage: {
    title: ['二十四点', 'Make 24'],

    say: ['四张牌，算出 24', 'Four cards, make 24'],
    pickNote: ['选择难度，准备组合四张数字牌', 'Each card counts once'],
    range: ['{from} 到 {to}', '{from} to {to}'],

    valueLabel: ['结果', 'Result'],
    timeLabel: ['时间', 'Time'],
    cards: ['{n}/4 张', '{n}/4'],
    toMend: ['待修正', 'Not yet'],

    used: ['已使用 {n} 张数字牌，共需要 4 张', '{n} of 4 cards used'],
    ready: ['结果正确，可以验证算式', 'That makes 24! Now check it'],
    off: ['当前结果是 {value}，目标为 24', 'That makes {value}. You need 24'],
    hinted: ['参考算式：*{sum}*', 'Try this: *{sum}*'],
    won: ['四张数字牌已经组合出 24', 'Four cards, and they make 24'],
    lost: ['本局倒计时已经结束', 'Time is up'],
    paused: ['本轮已暂停，继续后可接着组合', 'Paused. Your sum waits for you'],
    hintCosts: ['看提示就没有金蛋，再点一下看', 'A hint costs the gold eggs. Tap again to see it'],
    noHint: ['当前数字牌暂时没有可用提示', 'No hint for these cards'],

    useAll: ['四张数字牌需要全部使用一次', 'Use all four cards'],
    /** What is wrong with a sum is in words already. */
    because: ['{why}', '{why}'],
    notYet: ['当前结果是 {value}，还不是 24', 'That makes {value}, not 24 yet'],
    cardUsed: ['这张牌已经用过了', 'This card is used already'],
    signFirst: ['先选一个运算符', 'First a sign, then a card'],
    numberFirst: ['先选一张数字牌', 'First a card, then a sign'],
    signBefore: ['左括号前需要运算符', 'First a sign, then a bracket'],
    noClosing: ['这里不能添加右括号', 'No bracket can close here'],

    byZero: ['分母不能为 0', 'Nothing can be divided by 0'],
    unknownSign: ['表达式包含无法识别的字符“{sign}”', 'What does "{sign}" mean?'],
    nothingThere: ['表达式不能为空', 'Nothing to check yet'],
    numberMissing: ['运算符缺少数字', 'A sign lacks its number'],
    notOpened: ['右括号没有对应左括号', 'A bracket closes that never opened'],
    emptyInside: ['括号内缺少表达式', 'Nothing stands in the brackets'],
    signMisplaced: ['运算符位置不正确', 'A sign stands in the wrong place'],
    notClosed: ['左括号没有对应右括号', 'A bracket is still open'],
    incomplete: ['表达式结构不完整', 'A sign is missing'],
    eachOnce: ['必须且只能使用四张数字牌各一次', 'Use each of the four cards once'],
    invalid: ['表达式无效', "This can't be worked out"],

    clear: ['清空', 'Clear'],
    check: ['验证', 'Check'],

    wonTitle: ['算出 24 了', 'You made 24'],
    lostTitle: ['时间到', "Time's up"],
    lostResult: ['可以这样算：{sum} = 24', 'One way: {sum} = 24'],
    timeBonus: ['时间奖励', 'Time bonus'],
    attempts: ['验证次数', 'Checks'],

    rulesText: [
      '用加、减、乘、除和括号，把四张牌算成 24。\n每张牌都要用，而且只用一次。\n点数字牌和运算符，拼出算式，再点“验证”。\n时间到之前算出来就赢了。\n越快分数越高，提示和撤回会扣分，清空不扣分。',
      'Make 24 of the four cards with plus, minus, times, divided by, and brackets.\nUse every card, each only once.\nTap cards and signs to build the sum, then tap Check.\nMake it before the time is up and you win.\nSpeed scores more. Hints and undos cost points, Clear is free.',
    ],
    rulesHint: ['用了提示，这局没有金蛋。', 'A round with a hint brings no gold eggs.'],
  },
})
