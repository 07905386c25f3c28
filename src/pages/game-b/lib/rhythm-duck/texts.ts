/*
 * Registers the words of the game under rhythmDuckPage as the module loads, and exports nothing.
 * Each entry is a pair, Chinese first and English second, and names in braces are places for
 * values, so both halves need the same ones. Other code finds the words by key: songs and
 * difficulties carry whole keys such as rhythmDuckPage.songWaltz, and the game looks up a
 * judgement by its own name. Renaming perfect, great, good or miss here therefore means renaming
 * the judgement too.
 */
import { defineTexts } from '@/utils/i18n'

defineTexts({
  rhythmDuckPage: {
    title: ['节奏小鸭', 'Rhythm duck'],
    say: ['音符碰到线，就点它', 'Tap a lane when its note meets the line'],

    songWaltz: ['鸭步圆舞曲', 'Waltz'],
    songDawn: ['荷塘晨光', 'Dawn'],
    songLamp: ['灯下夜行', 'Lamps'],
    songPebble: ['石子跳跳', 'Pebbles'],
    songFacts: ['{notes} 音符 / {seconds} 秒', '{notes} notes, {seconds} s'],

    notes: ['{n} 音符', '{n} notes'],

    difficultyEasy: ['轻松', 'Relaxed'],
    difficultyEasyTip: ['每小节保留重拍与次重拍，落速最慢', 'Heavy beats, slowest'],
    difficultyNormal: ['标准', 'Standard'],
    difficultyNormalTip: ['完整旋律音，落速适中', 'Whole tune, medium'],
    difficultyHard: ['狂热', 'Frantic'],
    difficultyHardTip: ['完整旋律 + 强化插入音，落速最快', 'Extra notes, fastest'],

    accuracyLabel: ['准确率', 'Accuracy'],
    leftLabel: ['剩余', 'Left'],
    comboLabel: ['最长连击', 'Best combo'],
    gradeLabel: ['评级', 'Grade'],
    gradePerfect: ['全完美', 'Perfect'],
    combo: ['连击', 'combo'],

    perfect: ['完美', 'Perfect'],
    great: ['很好', 'Great'],
    good: ['不错', 'Good'],
    miss: ['漏了', 'Miss'],

    resultAllPerfect: ['全部完美', 'All perfect'],
    resultFullCombo: ['一个没漏', 'Not one missed'],
    resultTitle: ['一曲终了', 'The song is over'],
    resultMessage: [
      '完美 {perfect}，很好 {great}，不错 {good}，漏了 {miss}',
      '{perfect} perfect, {great} great, {good} good, {miss} missed',
    ],

    rulesText: [
      '音符沿四条道落下，碰到下面的线时，点那一道。越准，分越高。\n带尾巴的音符要按住，尾巴走完再松手。\n一个不漏，连击越长，每个音符的分也越高。空点不扣分。',
      'Notes fall down four lanes. Tap a lane when its note meets the line: the closer, the more points.\nHold a note that has a tail until the tail has gone by.\nThe longer your combo, the more each note is worth. A tap beside a note costs nothing.',
    ],
  },
})
