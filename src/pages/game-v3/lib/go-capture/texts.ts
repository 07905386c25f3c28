/*
 * Registers the wording of the go lesson under `goCapturePage`, each entry as a pair with Chinese
 * first and English second. Nothing is exported: importing the module is what makes the texts
 * known. Words in braces are places for values that the caller hands over by the same name, such
 * as `n` for the stones just taken.
 */
import { defineTexts } from '@/utils/i18n'

// Some keys are tied to code. `outside`, `occupied`, `ko` and `suicide` are the reasons a stone is
// refused, and the lesson builds the text key straight from the reason. `win`, `timeout`,
// `out_of_moves` and `stalemate` are the names of its results, each with a partner ending in
// `Text`. Renaming one side alone would leave a message without its text.
defineTexts({
  goCapturePage: {
    title: ['围棋吃子', 'Go capture'],
    note: ['{size}×{size} · {level}', '{size}×{size} · {level}'],
    say: ['堵住白棋的每一口气', "Fill white's free points"],
    rulesText: [
      '你执黑棋，白棋不动。棋子旁边横竖相连的空点叫“气”，连在一起的棋子共用它们的气。把一块白棋的气全部堵住，它就被提走。在步数和时间用完之前提够目标，就赢。自己的棋子放下去也要有气，除非正好提掉白棋。难一些的棋盘更大，白棋的气更多，角上还有不相干的白子。',
      'You play black, and white never answers. The free points beside a stone, up, down, left and right, are its liberties; stones that touch share them. Fill the last liberty of a white group, and it leaves the board. Take as many stones as asked before moves and time run out. Your own stones need a liberty, too, unless they take something.',
    ],
    size: ['{n} 路', '{n}×{n}'],
    goal: ['提 {n} 子', 'Take {n}'],
    hintNote: ['标出最好的一点', 'The best point'],
    taken: ['提掉 {n} 子', 'Took {n}'],
    takenLabel: ['提子', 'Taken'],
    movesLabel: ['落子', 'Stones'],
    scoreLabel: ['得分', 'Score'],
    timeLabel: ['时间', 'Time'],

    begin: ['选择难度后开始局部吃子', 'Harder boards are larger'],
    hinted: ['金色标记是当前推荐的吃子点', 'The golden spot is the best one'],
    last: ['找到白棋*最后一口气*，完成提子', "Find white's *last free point*"],
    watch: ['观察白棋棋块，连续缩小它的气', 'Fill the free points beside white, one by one'],
    over: ['本轮练习已经结束', 'The lesson is over'],
    noHint: ['当前没有可提示的合法落点', 'There is no point left to show'],
    outside: ['落在棋盘的交叉点上', 'Tap a point on the board'],
    occupied: ['这里已经有棋子了', 'There is a stone already'],
    ko: ['刚被提的地方，要隔一手再下', 'Play elsewhere first, then here'],
    suicide: ['放在这里没有气，白棋也提不掉', 'A stone there would have no free point'],

    win: ['吃子目标完成', 'You took them all'],
    timeout: ['课堂时间到', "Time's up"],
    out_of_moves: ['落子额度已用完', 'No stones left'],
    stalemate: ['棋盘暂无可落点', 'No point left to play'],
    winText: ['在{level}课堂提掉 {n} 子', 'You took {n} stones, level {level}'],
    timeoutText: ['本轮完成 {n}/{goal} 子', '{n} of {goal} taken'],
    out_of_movesText: ['可以再开始一副小棋局，先数数白棋有几口气', 'Try another board, and count the free points first'],
    stalemateText: ['尝试使用提示标记，优先寻找只剩一口气的白棋块', 'Let a hint show you white groups with one free point'],
    share: ['围棋吃子小课堂：找到最后一口气', 'A little go lesson: find the last free point'],
  },
})
