import { defineTexts } from '@/utils/i18n'

defineTexts({
  duckSongs: {
    pond_morning: ['池塘清晨', 'Pond sunrise'],
    starlight_steps: ['星光闪闪', 'Twinkling stars'],
    bamboo_breeze: ['竹叶飘落', 'Falling leaves'],
    cloud_swing: ['云朵秋千', 'Cloud swing'],
    ferry_song: ['摇摇渡船', 'Rocking ferry'],
    moon_pebbles: ['月下石子', 'Three pebbles'],
    sunny_steps: ['晴天上台阶', 'Sunny stairs'],
    river_chase: ['小河弯弯', 'River bend'],
  },
  duckSongHints: {
    pond_morning: ['一路往上升', 'Rises all the way'],
    starlight_steps: ['高处一闪一闪', 'Flickers up high'],
    bamboo_breeze: ['慢慢往下飘', 'Drifts down'],
    cloud_swing: ['大起大落', 'Swings low and high'],
    ferry_song: ['三个音一摇', 'Rocks in threes'],
    moon_pebbles: ['每个音敲三下', 'Each note three times'],
    sunny_steps: ['每个音踩两下', 'Each note twice'],
    river_chase: ['下去又回来', 'Down and back up'],
  },
  duckSongGuessPage: {
    title: ['听歌猜名', 'Guess the song'],
    say: ['听一段，猜猜是哪首', 'Listen, then pick the title'],
    bestNote: ['最佳 {n} 分', 'Best score: {n}'],
    difficultyRelaxed: ['轻松', 'Relaxed'],
    difficultyRelaxedNote: ['有提示', 'With hints'],
    difficultyStandard: ['标准', 'Standard'],
    difficultyStandardNote: ['放大半段', 'A longer part'],
    difficultyExpert: ['行家', 'Expert'],
    difficultyExpertNote: ['只放小半段', 'A short part'],

    ask: ['这是哪首？', 'Which one is it?'],
    replay: ['再听一遍', 'Play it again'],
    soundOff: ['声音关着，点右上角的喇叭打开', 'The sound is off. The speaker above turns it on'],
    noSound: ['没有声音也能玩：看柱子的高低', 'No sound here: read the bars instead'],
    questionNo: ['第 {n} 首，共 {total} 首', 'Song {n} of {total}'],
    comboLabel: ['连对', 'Streak'],
    leftLabel: ['剩余', 'Left'],
    toastRight: ['*+{n}* 猜对了', '*+{n}* Right'],
    toastCombo: ['*+{n}* 连对 {combo} 首', '*+{n}* Streak of {combo}'],

    resultTitleTimeout: ['时间到', "Time's up"],
    resultTitleWin: ['好耳朵', 'What an ear'],
    resultTitleLose: ['再听听看', 'Listen once more'],
    resultMessageTimeout: ['{total} 首答了 {answered} 首，对了 {correct} 首', '{answered} of {total} answered, {correct} right'],
    resultMessageSuccess: ['{total} 首猜对 {correct} 首', '{correct} of {total} right'],
    bestComboLabel: ['最长连对', 'Best streak'],

    rulesText: [
      '听一段旋律，选出它的名字。柱子越高，音越高，名字就藏在旋律的走势里。想再听，就点柱子。\n75 秒，一共 8 首，猜对 4 首就赢。连着猜对，分越来越高。',
      'Listen to a melody and pick its title. A higher bar is a higher note, and each title tells how its melody moves. Tap the bars to hear it again.\nThere are 8 songs in 75 seconds, and 4 right ones win. Streaks score more.',
    ],
  },
})
