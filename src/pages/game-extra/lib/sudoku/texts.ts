/*
 * Hands the texts of the sudoku to the translations under the key sudokuPage. It exports nothing,
 * so it has to be imported for its effect. The round then names a message by key, such as
 * sudokuPage.noHints, and leaves the wording to whoever shows it.
 */
import { defineTexts } from '@/utils/i18n'

// Each pair holds the Chinese text, then the English one. Names in braces are filled in by the
// caller and must match what it passes; {n:cell|cells} picks the English word by the number.
// Renaming a key here breaks the places that look it up.
defineTexts({
  sudokuPage: {
    title: ['数独', 'Sudoku'],
    say: ['每行每列每宫都不重复', 'No digit twice in a row, column or box'],
    choose: ['棋盘和难度', 'Board and difficulty'],
    begin: ['先在下方选择棋盘规格与难度', 'Pick both below'],
    minutes: ['{n} 分钟', '{n} min'],
    given: ['给出 {n} 格', '{n} given'],

    leftLabel: ['剩余', 'Left'],
    filledLabel: ['已填', 'Filled'],
    mistakesLabel: ['出错', 'Mistakes'],
    hintsLabel: ['提示', 'Hints'],

    pickCell: ['已填 {filled}/{total} 格，点选空格开始输入', '{filled} of {total} filled. Tap an empty cell'],
    isGiven: ['题目给出的数字不可修改', 'This digit is given and stays'],
    clashes: ['当前数字与同行、同列或同宫重复', 'Twice in a row, column or box'],
    entered: ['已输入 {value}，继续排除其他数字', '{value} it is. On to the next cell'],
    filling: ['正在填写第 {row} 行第 {col} 列', 'Row {row}, column {col}'],

    digitsLeft: ['剩 {n}', '{n} left'],
    erase: ['擦除', 'Erase'],
    noHints: ['本局提示次数已用完', 'No hints left in this round'],
    noHintNeeded: ['当前没有需要提示的格子', 'No cell needs a hint now'],

    won: ['数独完成', 'Solved'],
    late: ['时间到', "Time's up"],
    wonResult: ['你完成了 {board} · {level} 棋盘', 'You solved {board} · {level}'],
    lostResult: ['还差 {n} 格，再调整一次推理路线', '{n} {n:cell|cells} to go. Try another way in'],

    rulesText: [
      '棋盘分成几个宫。每行、每列、每宫里，每个数字都只出现一次。\n先点一个空格，再点下面的数字。重复的数字会变红。\n拿不准就用提示，它会填对一格。填错了可以擦除或撤回。\n时间到之前填满就赢。填得越快、出错和提示越少，分数越高。',
      'The board is divided into boxes. Each row, each column and each box holds every digit once.\nTap an empty cell, then a digit below. Digits that clash turn red.\nA hint fills in one cell. Wrong digits can be erased or taken back.\nFill the board before the time is up. Speed, few mistakes and few hints score more.',
    ],
  },
})
