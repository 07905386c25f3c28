import { defineTexts } from '@/utils/i18n'

defineTexts({
  curlingPage: {
    title: ['冰壶', 'Curling'],
    say: ['把冰壶滑到圆心', 'Slide to the middle'],
    note: ['往前拖，松手就投；离圆心最近的一方得分', 'Drag forward and let go. Nearest scores'],
    pick: ['选择难度后开始比赛', 'Pick a difficulty to begin'],
    next: ['准备下一局', 'Ready for the next match'],
    rivalEasy: ['对手常常投偏', 'Rival often misses'],
    rivalMedium: ['对手有时投偏', 'Rival misses at times'],
    rivalHard: ['对手投得准', 'Rival aims well'],
    rivalExpert: ['对手很少失手', 'Rival hardly misses'],

    scores: ['比分', 'Score'],
    end: ['局数', 'End'],
    stones: ['剩余冰壶', 'Stones'],
    time: ['时间', 'Time'],
    drag: ['拖动冰面调整方向与力度', 'Drag and let go'],
    powerFmt: ['力度 {n}%', 'Power {n}%'],
    moving: ['等待冰壶停止', 'Wait for the stones'],
    myTurn: ['我方投壶', 'Your throw'],
    theirTurn: ['对手回合', "Your rival's turn"],
    theirThrow: ['对手正在投壶', 'Your rival throws'],
    hint: ['提示：沿中线瞄准圆心区域', 'Along the middle, to the gold ring'],
    short: ['冰壶未越过有效线', "It didn't pass the red line"],
    theirShort: ['对手冰壶未过线', 'Theirs fell short'],
    out: ['冰壶滑出冰面', 'Off the ice'],
    endMine: ['本局我方得 {n} 分', 'You score {n} in this end'],
    endTheirs: ['本局对手得 {n} 分', 'Your rival scores {n}'],
    endNobody: ['本局圆心无有效占位', 'Nobody scores in this end'],

    wonTitle: ['你赢了', 'You won'],
    drawTitle: ['打平了', 'A draw'],
    lostTitle: ['对手赢了', 'Your rival won'],
    timeoutTitle: ['时间到了', "Time's up"],
    wonMessage: ['{mine} 比 {theirs}，离圆心就是近', '{mine} to {theirs}. Right in the middle'],
    lostMessage: ['{mine} 比 {theirs}，下次再滑近一点', '{mine} to {theirs}. A little closer next time'],
    throws: ['投壶', 'Throws'],
    wonEnds: ['赢下的局', 'Ends won'],

    rulesText: [
      '从冰壶往前拖，松手就投：手指越远，滑得越远；往旁边偏，冰壶会转弯。\n每局双方轮流投 3 只，你先投。全部投完后，离圆心最近的一方得分：比对方最近的冰壶更近的，每只 1 分。\n没滑过红色粗线，或滑出最上面的边，冰壶就出局。\n打两局，分多的赢。时间走完，没打完的那局不算。',
      "Drag forward from the stone and let go: the further your finger, the further it slides. Lean to one side, and it curls.\nBoth sides throw three stones in turn, and you begin. Then the side nearest to the middle scores a point for each stone that is nearer than the other side's best.\nStones that stop before the thick red line or leave over the far edge are out.\nThe better of two ends wins. When time runs out, an unfinished end doesn't count.",
    ],
  },
})
