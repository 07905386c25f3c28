/*
 * Registers the wording of the rhythm match under one key, each text as a Chinese and English
 * pair. Nothing is exported: importing the module runs defineTexts, and useRhythmMatch then asks
 * for single texts through textsOf with the same key.
 */
import { defineTexts } from '@/utils/i18n'

// Texts are looked up by name, as in say('emptyTap'), so a key renamed here must be renamed where
// it is asked for. Placeholders are part of that bond: the chain text is given { n: chain }, and
// both languages need {n} to show the number.
defineTexts({
  rhythmMatchPage: {
    title: ['节拍大师', 'Beat master'],
    say: ['方块落到底，就点它', 'Tap a lane when its block lands'],

    difficultyEasy: ['舒缓', 'Gentle'],
    difficultyEasyNote: ['一拍一块', 'One a beat'],
    difficultyNormal: ['标准', 'Standard'],
    difficultyNormalNote: ['一拍两块', 'Two a beat'],
    difficultyHard: ['疾拍', 'Rapid'],
    difficultyHardNote: ['一拍三块', 'Three a beat'],

    comboLabel: ['连击', 'Combo'],
    leftLabel: ['剩余', 'Left'],
    hitsLabel: ['命中', 'Hits'],
    perfectLabel: ['完美', 'Perfect'],
    goodLabel: ['不错', 'Good'],
    missLabel: ['漏了', 'Missed'],
    clearedLabel: ['消除', 'Cleared'],
    bestComboLabel: ['最长连击', 'Best combo'],

    judgePerfect: ['完美', 'Perfect'],
    judgeGood: ['不错', 'Good'],
    judgeMiss: ['漏了', 'Miss'],
    emptyTap: ['还没到', 'Not yet'],
    chainLabel: ['连消 {n} 次', '{n} in a chain'],

    resultSongTitle: ['一曲终了', 'The song is over'],
    resultSongMessage: ['消掉了 {cleared} 块', '{cleared} blocks cleared'],
    resultNoHitMessage: ['方块落到底的那一下，点它那一道', 'Tap a lane just as its block lands'],
    resultMissTitle: ['节拍断了', 'Lost the beat'],
    resultMissMessage: ['连着漏了 {limit} 块', '{limit} missed in a row'],

    rulesText: [
      '方块在四条道里落下。到底时，那条道的下沿会亮，这时点它。两块一起到，就两根手指一起点。\n点中的方块排到下面的格子里。同一行有三块同色，就消掉，还会连消。\n点中第一块以后，连着漏太多块，歌就停了。点空不扣分。',
      "Blocks fall in four lanes. When one lands, the lane's lower edge lights up: tap the lane then. Two at once take two fingers.\nWhat you hit goes to the board below. Three of a colour in a row clear, and may set off more.\nAfter your first hit, too many misses in a row end the song. A tap into the void costs nothing.",
    ],
  },
})
