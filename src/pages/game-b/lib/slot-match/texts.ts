/*
 * Registers the wording of the slot game's page, each entry as a pair with Chinese first and
 * English second. Other code names an entry by its path, such as 'slotMatchPage.toastBlocked',
 * which is how refused moves find their message. Names in braces mark the places for values.
 */
import { defineTexts } from '@/utils/i18n'

// The counts in these sentences are typed out and do not follow the constants of the rules. Six in
// the tray and loss at seven go with `SLOT_CAPACITY`, and the three tiles taken out go with
// `PARKING_PLACES`, so a change there needs a change here in both languages. A placeholder has to
// keep the same name in both halves of a pair, and `\n` starts a new line within a text.
defineTexts({
  slotMatchPage: {
    title: ['叠叠消', 'Tile stack'],
    say: ['三个一样的进槽，就消掉', 'Three of a kind in the tray clear'],
    level: ['第 {n} 关', 'Level {n}'],
    selectedMeta: ['{layers} 层 · {patterns} 种图案 · {time}', '{layers} layers · {patterns} pictures · {time}'],
    chooseLevel: ['选关', 'Levels'],
    otherLevel: ['换一关', 'Another level'],

    levelsTitle: ['选一关', 'Pick a level'],
    levelsNote: ['解锁到第 {open} 关，最远通过：{won}', 'Open up to level {open}. Farthest won: {won}'],
    levelFacts: ['{layers} 层 {patterns} 种', '{layers} layers\n{patterns} kinds'],
    grade: ['难度 {n}，最高 3', 'Difficulty {n} of 3'],
    locked: ['还没解锁', 'Locked'],

    scoreLabel: ['得分', 'Score'],
    leftLabel: ['剩余', 'Tiles left'],
    timeLabel: ['时间', 'Time'],

    rule: ['点没被压住的牌，槽里最多 6 张', 'Tap free tiles. The tray holds six'],
    nearlyFull: ['槽快满了，再放 1 张没消掉就输', 'Careful: one more tile and the tray is full'],
    toastBlocked: ['它还被上面的牌压着', 'Another tile lies on it'],
    toastTaken: ['这张已经拿走了', 'That tile is gone already'],
    toastNotPlaying: ['这一局还没开始', 'The round is not running'],
    toastItemNone: ['这个用完了', 'That one is used up'],
    toastNothingUndo: ['还没有拿过牌', 'Nothing to take back yet'],
    toastNothingShuffle: ['剩下的牌太少，洗了也一样', 'Too few tiles left to shuffle'],
    toastNothingRemove: ['槽里还没有牌', 'The tray is empty'],

    shuffle: ['洗牌', 'Shuffle'],
    undo: ['撤回', 'Undo'],
    remove: ['移出 3 张', 'Take out 3'],

    resultWin: ['过关了', 'Level won'],
    resultLose: ['槽满了', 'The tray is full'],
    resultTimeout: ['时间到', "Time's up"],
    resultWinCopy: ['第 {level} 关还剩 {time}', 'Level {level}, with {time} to spare'],
    toastLevelUnlocked: ['第 {level} 关解锁了', 'Level {level} is open'],
    resultLoseCopy: ['凑不齐三张时，试试移出或撤回', 'When stuck, take tiles out or undo'],
    resultTimeoutCopy: ['这一关限时 {time}', 'This level has {time}'],
    best: ['本关最佳', 'Best here'],
    triples: ['消掉组数', 'Sets cleared'],

    rulesText: [
      '点没被压住的牌，它就进下面的槽。槽里有三张一样的，就一起消掉。\n牌全部消完就过关；槽里放满 7 张，或者时间到了，就输了。\n洗牌让桌上的图案换位置；撤回把上一张放回去；移出把槽里前 3 张放到一边，之后凑齐三张照样能消。\n过了这一关，下一关才解锁。剩的时间越多，分数越高。',
      'Tap a tile that nothing lies on, and it goes to the tray. Three of a kind in the tray clear.\nClear them all to win. With seven tiles in the tray, or no time left, the level is lost.\nShuffle mixes the pictures on the table. Undo puts the last tile back. Take out moves the first three tiles aside; they still count towards a set of three.\nEach level you win opens the next. Time to spare scores more.',
    ],
  },
})
