/*
 * Defines the words of the mahjong pairs page, each as a Chinese text followed by an English one,
 * under the key mahjongLinkPage. The round's code builds its keys from that name and hands over
 * the numbers that fill the braces, so a renamed key or placeholder has to change there too.
 * Notices get rows and columns already counted from 1.
 */
import { defineTexts } from '@/utils/i18n'

// The keys timeout and move_limit are spelled like the reasons with which a lost round ends. Where
// a placeholder goes on after a colon, as in {turns:turn|turns}, it holds the word for one and the
// word for several. The rules text repeats numbers that live in code: two turns at most, one move
// for each try, and 8 points off for a failed one. Changing these in the code means changing both
// languages here.
defineTexts({
  mahjongLinkPage: {
    title: ['麻将连连看', 'Mahjong pairs'],
    boardSize: ['{cols}×{rows} · {level}', '{cols}×{rows} · {level}'],

    say: ['两张一样的花牌，连上就收走', 'Link two of a kind to take them'],

    first: ['选择两张相同花牌，连接路线最多转弯两次', 'The line between them turns twice at most'],

    scoreLabel: ['得分', 'Score'],
    pairsLabel: ['配对', 'Pairs'],
    movesLabel: ['步数', 'Moves'],
    timeLabel: ['时间', 'Time'],

    rule: ['优先寻找边缘花牌，外圈路径更容易连通', 'Begin at the edge: lines may run round the outside'],
    empty: ['桌面已经清空', 'The table is clear'],
    starting: ['棋盘已经洗好，先找一条没有阻挡的花牌路线', 'Shuffled. Look for two with a free way'],
    begin: ['点击两张同款花牌，寻找最多两次转弯的路线', 'Tap two of a kind. The line may turn twice'],
    selected: ['已选中 {row} 行 {column} 列花牌', 'Row {row}, column {column}. Where is its twin?'],
    switched: ['花牌图案不同，已切换选中位置', 'Not the same, so this one is held now'],
    blocked: ['这条路线被花牌挡住或转弯超过两次', 'Tiles are in the way, or it turns too often'],
    matched: ['配对成功，路线 {turns} 次转弯', 'A pair, with {turns} {turns:turn|turns}'],
    combo: ['连配 {combo} 组，路线 {turns} 次转弯', '{combo} in a row, with {turns} {turns:turn|turns}'],
    hinted: ['提示：查看 {first} 行和 {second} 行的高亮花牌', 'The bright ones in rows {first} and {second} can go'],
    noHints: ['本局提示次数已经用完', 'No hints left in this round'],
    noPair: ['当前没有可直接配对的路线，建议使用重排', 'No pair can go now. Try a shuffle'],
    shuffled: ['剩余花牌已经重排，并保留了可解路线', 'Shuffled, and all of them can still go'],
    noShuffles: ['本局重排次数已经用完', 'No shuffles left in this round'],
    noLayout: ['当前牌面暂时无法生成新的可解布局', 'These tiles cannot be shuffled'],
    undone: ['已经恢复上一次操作前的棋盘', 'The table is as it was before'],
    noUndo: ['当前没有可撤回的操作', 'Nothing to take back now'],

    shuffle: ['重排', 'Shuffle'],

    wonTitle: ['桌面清空了', 'The table is clear'],
    timeout: ['时间到', "Time's up"],
    move_limit: ['步数用完了', 'Out of moves'],
    wonResult: ['收走全部 {all} 对，还剩 {n} 步', 'All {all} pairs, with {n} {n:move|moves} to spare'],
    lostResult: ['收走了 {n}/{all} 对', '{n} of {all} pairs are gone'],
    timeBonus: ['时间奖励', 'Time bonus'],
    moveBonus: ['步数奖励', 'Move bonus'],
    aids: ['用提示等', 'Help used'],

    rulesText: [
      '点两张一样的花牌，能用一条线连上就收走。\n线最多拐两个弯，只能走空格，也可以从四周绕过去。\n每试一对用一步；连不上的还要扣 8 分。\n时间和步数用完之前清空桌面就赢。连着配对，分数越来越高。',
      'Tap two equal tiles. If a line can join them, they go.\nThe line turns twice at most. It runs through empty cells, and round the outside of the board.\nEach try takes a move; one that fails also costs 8 points.\nClear the table before time or moves run out. Pairs in a row score more and more.',
    ],
  },
})
