/*
 * Registers the words of the brand match page, Chinese first and English second, on import. The
 * names of the modes are looked up by keys that BRAND_MODES holds as strings, so both have to
 * change together.
 */
import { defineTexts } from '@/utils/i18n'

defineTexts({
  brandMatchPage: {
    gameTitle: ['品牌消消乐', 'Brand match'],
    startDesc: ['三个一样的排成一排就消掉，时间到之前越多越好', 'Line up three of a kind, as often as time allows'],
    modeLabel: ['选个难度', 'Pick a difficulty'],
    modeEasy: ['简单', 'Easy'],
    modeNormal: ['普通', 'Medium'],
    modeHard: ['困难', 'Hard'],
    secondsUnit: ['{n} 秒', '{n} s'],
    startGameBtn: ['开始', 'Start'],

    statTime: ['时间', 'Time'],
    statCombo: ['连消', 'Chain'],
    statCleared: ['消除', 'Cleared'],
    comboPopup: ['{n} 连消', '{n} in a chain'],

    resultTitle: ['时间到', "Time's up"],
    resultCleared: ['消除', 'Cleared'],
    maxCombo: ['最高连消', 'Best chain'],
    maxChain: ['一次最多', 'Most at once'],
    playAgain: ['再来一局', 'Play again'],
  },
})
