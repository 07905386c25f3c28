/*
 * Holds the words of the minefield page, each as a pair of Chinese and English. The round picks
 * them by key: useMinesweeper hands the group's name to useSoloBoard and then says only the last
 * part, so "openFirst" becomes "minesweeperPage.openFirst". A key that is renamed here has to be
 * renamed in those calls too, where it is a plain string.
 */
import { defineTexts } from '@/utils/i18n'

// {n} is filled with the number that comes with the key, and {n:mine|mines} takes the word that
// suits it, which only the English needs. "spread" and "number" therefore have to be said with an
// n. "cleared" and "mine" do double duty: the same word is the notice and the reason with which
// the round ends. What the texts promise about the first cell rests on layMines, which waits for
// that cell before it lays anything.
defineTexts({
  minesweeperPage: {
    title: ['扫雷', 'Minesweeper'],
    say: ['翻开所有没有雷的格子', 'Open all but the mines'],
    note: ['选择难度后，先翻开一个安全区域', 'The first cell you open is always safe'],
    mines: ['{n} 个雷', '{n} {n:mine|mines}'],

    minesLabel: ['剩余雷数', 'Mines left'],
    openLabel: ['安全格', 'Safe cells'],
    timeLabel: ['时间', 'Time'],

    begins: ['先翻格，首点及其周围一定安全', 'Open a cell: the first one and those around it are safe'],
    ready: ['雷区已经准备完成，先翻开一个安全区域', 'The field is ready. Open a safe spot first'],
    resumed: ['计时继续，雷区和标记保持不变', 'The clock goes on'],
    openTip: ['翻格模式：从数字边界继续推理', 'Opening: let the numbers guide you'],
    flagTip: ['标雷模式：点击或长按格子切换标记', 'Flagging: tap a cell to mark it'],
    flagMode: ['已切换到标雷模式', 'A tap sets a flag now'],
    openMode: ['已切换到翻格模式', 'A tap opens cells again'],
    over: ['本局已经结束', 'This round is over'],

    spread: ['空白区域扩散，已翻开 {n} 格', 'No mine near: {n} cells opened'],
    number: ['数字 {n}，继续推理周围安全格', '{n} {n:mine|mines} around this one'],
    safe: ['安全格已翻开', 'Safe'],
    mine: ['触发地雷，本局结束', 'That was a mine'],
    cleared: ['全部安全格已经翻开', 'Every safe cell is open'],
    flagged: ['已标记为疑似地雷，再次点击可取消', 'Marked as a mine. Tap it again to take it back'],
    unflagged: ['已取消地雷标记', 'The mark is gone'],
    openFirst: ['先翻开一格后再使用提示', 'Open a cell first, then ask for a hint'],
    allFlagged: ['当前没有可安全翻开的格子，可以重新检查标记', 'No safe cell without a flag. Check your flags'],

    flagTool: ['标雷', 'Flags'],
    flagToolOn: ['点格子做标记', 'A tap marks'],
    flagToolOff: ['长按也能标', 'Or hold a cell'],
    hintDesc: ['翻开一个安全格', 'Opens a cell'],

    won: ['雷区解除了', 'The field is clear'],
    lost: ['踩到雷了', 'A mine went off'],
    late: ['时间到', "Time's up"],
    wonClean: ['全部安全格已经翻开，标记和推理都很干净。', 'Every safe cell is open, without a wrong flag.'],
    wonFlagged: ['雷区已经解除，减少误标可以进一步提高评价。', 'The field is clear. Fewer wrong flags score more.'],
    lostTime: ['倒计时已经结束，优先从空白区域和数字为一的边界开始推理。', 'Begin at open ground, where the ones are.'],
    lostMine: ['触发了地雷，先标出确定的地雷，再沿数字边界扩散安全区域。', 'First flag the mines you are sure of, then open around them.'],
    openedLabel: ['翻开', 'Opened'],
    flagsLabel: ['标记', 'Flags'],
    movesLabel: ['操作', 'Moves'],
    wrongLabel: ['误标', 'Wrong flags'],

    rulesText: [
      '有的格子藏着雷，翻开其余的就赢。\n数字告诉你周围八格里有几个雷。没有雷时，周围会一起翻开。\n觉得哪里有雷，长按那格，或打开“标雷”再点，就做上标记。标过的格子点不开。\n第一格一定安全。翻到雷，或时间用完，本局就结束。\n用时、误标和提示越少，分数越高。',
      'Some cells hide mines. Open all the others to win.\nA number tells how many of the eight cells around it hold one. Where there is none, all around it opens by itself.\nHold a cell that you think has a mine, or turn on Flags and tap it. Marked cells stay closed.\nThe first cell is always safe. A mine ends the round, and so does the clock.\nA quick round with few hints and wrong flags scores more.',
    ],
  },
})
