/*
 * Hands two groups of texts to defineTexts as soon as the module is imported: those of the levels
 * under brainLevels, and those of the page around them under brainLevelsPage. Nothing is exported,
 * so an import for its effect alone is enough. The composable reaches the second group by key,
 * through its notices and its restart dialog, so renaming a key here means renaming it there too.
 */
import { defineTexts } from '@/utils/i18n'
import { LEVEL_TEXTS } from './level-texts'

// An entry pairs Chinese with English, in that order, and both must keep the same placeholders.
// Some wording repeats rules of the run: three hints is BRAIN_HINTS, and 15 minutes is BRAIN_TIME,
// 900 seconds.
defineTexts({
  brainLevels: LEVEL_TEXTS,
  brainLevelsPage: {
    title: ['脑力闯关', 'Brain levels'],

    say: ['换个想法，就过关了', 'Think again, and you are through'],
    goal: ['{n} 关，{m} 分钟', '{n} levels, {m} minutes'],
    note: ['有的要点，有的要拖，有的要摇', 'Some want a tap, some a drag, some a shake'],

    levelOfTotal: ['第 {n}/{total} 关', 'Level {n} of {total}'],
    clearedLabel: ['过关', 'Cleared'],
    starsLabel: ['星星', 'Stars'],

    nudgeWrong: ['不是这样，再想想', 'Not like that. Think again'],
    nudgeProgress: ['对了，继续', "That's it, go on"],
    nudgeNeedMore: ['差一点，再来', 'Almost. A little more'],
    nudgeEarly: ['太早了，再等等', 'Too early. Wait a little'],
    nudgeOver: ['多了一下', 'One too many'],
    levelFailedToast: ['这次没成，重来一次', 'Not this time. Try it again'],

    btnHint: ['提示', 'Hint'],
    btnHintEmpty: ['提示用完', 'No hints'],
    hintUsedToast: ['*提示：*{hint}', '*Hint:* {hint}'],
    hintEmptyToast: ['三次提示都用完了', 'All three hints are used'],
    btnRetryLevel: ['重来本关', 'Retry level'],

    inputPlaceholder: ['输入答案', 'Type your answer'],
    inputWrongToast: ['答案不对，再想想', 'Not quite. Think again'],
    btnSubmit: ['确定', 'OK'],

    restartConfirmTitle: ['从第一关重新开始？', 'Start again from level 1?'],
    restartConfirmContent: ['这一局到此结束，已过的关照算', 'This run ends here. What you cleared counts'],
    restartConfirmOk: ['重新开始', 'Restart'],
    restartConfirmCancel: ['接着玩', 'Play on'],

    resultWinTitle: ['全部过关', 'You cleared them all'],
    resultWinMsg: ['没有难得倒你的关', 'No level was too tricky for you'],
    resultLoseTitle: ['时间到', "Time's up"],
    resultLoseMsg: ['过了 {n} 关，下次会更快', 'You cleared {n} {n:level|levels}. Try again!'],

    rulesText: [
      '每一关都有个小机关：读题，看画面，换个想法。\n可以点、拖、划、长按、摇手机，有时要两根手指，有时什么都别动。\n少错、不用提示，就得三颗星。一共有三次提示。\n15 分钟内全部过关就赢了，越快分数越高。',
      'Each level has a trick: read, look, and think again.\nTap, drag, swipe, press, or shake your phone. Some levels take two fingers, some none at all.\nFew mistakes and no hint bring three stars. You have three hints.\nClear all levels within 15 minutes and you win. Speed scores more.',
    ],
  },
})
