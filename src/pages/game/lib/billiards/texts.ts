/*
 * Registers the words of the billiards page as pairs, Chinese first and English second. It exports
 * nothing and does its work when it is imported. Names in braces are filled in by whoever shows
 * the text: the message for a combo, for instance, takes the ball as `no` and the combo as `n`.
 */
import { defineTexts } from '@/utils/i18n'

// Code asks for these by a joined key such as `billiardsPage.scratch`, so a renamed key or
// placeholder has to change there too. A form like `{used:shot|shots}` holds the words for one and
// for several.
defineTexts({
  billiardsPage: {
    title: ['台球', 'Billiards'],
    say: ['把球都打进袋', 'Pocket every ball'],
    note: ['往想打的方向拖，松手就出杆', 'Drag where the ball should go, then let go'],
    pick: ['选择难度后开始挑战', 'Pick a difficulty to begin'],
    next: ['准备下一杆', 'Ready for the next table'],
    ballsFmt: ['{n} 颗球', '{n} balls'],
    shotsFmt: ['{n} 杆', '{n} shots'],

    cleared: ['落袋', 'Pocketed'],
    shots: ['剩余杆数', 'Shots'],
    time: ['时间', 'Time'],
    drag: ['拖动球台调整角度和力度', 'Drag to aim and set the power'],
    powerFmt: ['力度 {n}%', 'Power {n}%'],
    hintFmt: ['提示：瞄准 {no} 号球', 'Try ball {no}: drag to the ring'],
    pocketed: ['{no} 号球落袋', 'Ball {no} is in'],
    pocketedCombo: ['{no} 号球落袋 · 连进 ×{n}', 'Ball {no} is in · ×{n}'],
    scratch: ['母球落袋，已回到起点', 'Cue ball in. It goes back to its spot'],

    shotsUsed: ['用了几杆', 'Shots used'],
    combo: ['一杆最多', 'Best shot'],
    wonTitle: ['清台了', 'Table cleared'],
    shotsTitle: ['杆数用完了', 'Out of shots'],
    timeoutTitle: ['时间到了', "Time's up"],
    wonMessage: ['{used} 杆打进 {n} 颗', '{n} balls in {used} {used:shot|shots}'],
    lostMessage: ['还剩 {left} 颗没进', '{left} {left:ball|balls} to go'],

    rulesText: [
      '在球台上拖动：母球朝手指的方向走，离得越远，力气越大。松手就出杆，靠近母球松手不出杆。\n在规定的杆数和时间里打进所有的球就赢了。母球落袋会回到起点，这一杆照算。\n一杆连进几颗，分数更高；省下的杆数和时间也加分。\n不知道打哪颗，点“提示”。',
      'Drag on the table: the cue ball goes towards your finger, harder the further away it is. Let go to shoot, or close to the ball to think again.\nPocket every ball before shots and time run out. If the cue ball drops, it goes back to its spot, and the shot counts.\nSeveral balls with one shot score more, and so do shots and seconds that are left.\nNot sure which ball? Tap "Hint".',
    ],
  },
})
