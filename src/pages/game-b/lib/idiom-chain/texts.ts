/*
 * Registers what the idiom chain shows, each text as a pair with the Chinese wording first and the
 * English second. Names in braces are slots: useIdiomChain hands the toasts their n, streak,
 * answer, note and s when it shows a notice. It puts the four toast keys together from a template
 * string, so a search for a full key such as idiomChainPage.toastOdd finds no use there. The
 * look-alike and riddle texts join under keys of their own.
 */
import { defineTexts } from '@/utils/i18n'
import { LOOKALIKE_TEXTS } from './lookalikes'
import { RIDDLE_TEXTS } from './riddles'

// Nothing is exported, so the module has to be imported for its effect before these keys can be
// looked up. The rules text spells out its numbers, such as 3 seconds and 120 points, while toasts
// are given theirs; a changed rule needs new wording here in both languages.
defineTexts({
  idiomLookalikes: LOOKALIKE_TEXTS,
  idiomRiddles: RIDDLE_TEXTS,
  idiomChainPage: {
    title: ['成语接龙', 'Idiom chain'],
    say: ['一分钟，看你能答对几题', 'How many can you answer in a minute?'],
    pickMode: ['选个玩法', 'Pick a mode'],
    otherMode: ['换个玩法', 'Another mode'],
    startFailed: ['没有开始，请再试一次', "It didn't start. Please try again"],
    questionNo: ['{kind}，第 {n} 题', '{kind}, question {n}'],

    tagChain: ['接龙', 'Chain'],
    tagGuess: ['猜成语', 'Riddle'],
    tagSpot: ['找字', 'Look-alikes'],
    modeChain: ['接龙', 'Chain'],
    modeGuess: ['猜成语', 'Riddles'],
    modeSpot: ['找字', 'Spot it'],
    modeMixed: ['混合', 'Mixed'],
    modeChainNote: ['接最后一字', 'Last to first'],
    modeGuessNote: ['看线索猜', 'By clues'],
    modeSpotNote: ['找不一样的', 'The odd one'],
    modeMixedNote: ['三种轮着来', 'All three'],

    askChain: ['接着最后一个字往下说', 'Go on from the last character'],
    askStart: ['哪个成语用这个字开头？', 'Which idiom begins like this?'],
    askSound: ['接着往下说，同音同调就行', 'Same sound and tone will do'],
    askGuess: ['这是哪个成语？', 'Which idiom is it?'],
    askOdd: ['哪个字不一样？', 'Which one is different?'],
    askGiven: ['找出“{char}”', 'Find {char}'],

    streakLabel: ['连对', 'Streak'],
    leftLabel: ['剩余', 'Left'],
    correctLabel: ['答对', 'Right'],
    accuracyLabel: ['正确率', 'Accuracy'],
    bestStreakLabel: ['最长连对', 'Best streak'],

    toastCorrect: ['*+{n}* 答对了', '*+{n}* Right'],
    toastStreak: ['*+{n}* 连对 {streak} 题', '*+{n}* Streak of {streak}'],
    toastWrong: ['是*{answer}*，少 {s} 秒', "It's *{answer}*. {s} seconds lost"],
    toastOdd: ['{note}，少 {s} 秒', '{note}. {s} seconds lost'],

    resultGreat: ['成语高手', 'Master of idioms'],
    resultGood: ['答得不错', 'Well done'],
    resultTry: ['再来一局，会更好', 'The next round goes better'],
    resultNote: ['{total} 题答对 {n} 题', '{n} of {total} right'],

    rulesText: [
      '一局一分钟。答对得分，连着答对得分更高。答错少 3 秒。最后每答对一题再加 10 分，最多 120 分。\n接龙：选一个成语，用亮着的字开头。同音同调的字也可以。\n猜成语：看线索和意思，选出成语。\n找字：点出那个不一样的字。\n混合：三种题轮着来。',
      'A round lasts a minute. Right answers score, and more so in a row. A wrong one costs 3 seconds. In the end each right one adds 10 points, 120 at most.\nChain: pick the idiom that begins with the lit character, or with one of the same sound and tone.\nRiddles: pick the idiom by its clues and meaning.\nSpot it: tap the character that is different.\nMixed: all three in turn.',
    ],
  },
})
