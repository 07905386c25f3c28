/*
 * Registers the wording of the difference page as soon as the module is loaded. It exports
 * nothing, so it has to be imported for that effect. Each entry holds the Chinese text first and
 * the English second, and useDifference shows some of them as notices by their key.
 */
import { defineTexts } from '@/utils/i18n'

// The numbers in note, failTip and rulesText are written out by hand and have to follow rules.ts:
// 3 lives, 3 hints, 100 and 50 points, and a bonus that reaches 0 at 300 seconds, the 5 minutes
// named here.
defineTexts({
  differencePage: {
    title: ['经典找不同', 'Classic spot-it'],
    say: ['上下两张图，点出不一样的', 'Two pictures. Tap what differs'],
    chooseLevel: ['选一张图', 'Pick a picture'],
    note: ['3 次提示，点错 3 次就结束', '3 hints. The third wrong tap ends it'],
    startBtn: ['开始找', 'Start looking'],
    locked: ['过了前一关，这张图才打开', 'Win the one before to open it'],
    isLocked: ['还没打开', 'locked'],
    isSolved: ['已经找全', 'solved'],

    beach: ['阳光沙滩', 'Sunny beach'],
    city: ['城市夜景', 'City at night'],
    forest: ['森林小屋', 'Forest cabin'],
    sea: ['海底世界', 'Under the sea'],
    space: ['太空探险', 'Into space'],
    castle: ['魔幻城堡', 'Magic castle'],
    easy: ['简单', 'Easy'],
    medium: ['中等', 'Mid'],
    hard: ['困难', 'Hard'],
    diffCount: ['{n} 处', '{n} spots'],

    timeLabel: ['时间', 'Time'],
    progressLabel: ['找到', 'Found'],
    imageALabel: ['图 A', 'A'],
    imageBLabel: ['图 B', 'B'],
    restartBtn: ['重来', 'Restart'],
    changeLevelBtn: ['换图', 'Pictures'],
    look: ['上下比一比，点不一样的', 'Compare both, tap what differs'],
    found: ['找到一处', 'Found one'],
    foundAlready: ['这处找到过了', 'You have this one already'],
    missed: ['这里上下一样', 'No difference here'],
    hinted: ['这里不一样，看绿圈', "Here's one, in the green ring"],

    winTitle: ['全找到了', 'You found them all'],
    loseTitle: ['机会用完了', 'Out of lives'],
    failTip: ['点错了 3 次，再试一次吧', 'Three wrong taps. Try again'],

    rulesText: [
      '上下两张图有几处不一样\n点哪一张都可以，找到一处加 100 分\n点错 3 次就结束，找过的再点不算错\n提示会圈出一处，加 50 分\n5 分钟以内越快分数越高',
      'The two pictures differ in a few places.\nTap either one. Each place you find scores 100.\nThe third wrong tap ends the round. A place you have found costs nothing.\nA hint rings one place, for 50 points.\nUp to 5 minutes, faster rounds score more.',
    ],
  },
})
