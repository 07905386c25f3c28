import { defineTexts } from '@/utils/i18n'

defineTexts({
  parkingJamPage: {
    title: ['停车解堵', 'Parking jam'],

    say: ['挪开别的车，让小鸭开出去', 'Clear the way for the duck'],

    hints: ['{n} 次提示', '{n} hints'],
    nothingToUndo: ['还没有移动过车辆', 'Nothing to take back yet'],
    'easy-01': ['停车场入口', 'At the gate'],
    'easy-02': ['午间车流', 'Lunch hour'],
    'easy-03': ['临街车位', 'By the road'],
    'medium-01': ['三车接力', 'Relay'],
    'medium-02': ['错位车道', 'Crossed lanes'],
    'medium-03': ['双层调度', 'Two rows'],
    'hard-01': ['晚高峰', 'Rush hour'],
    'hard-02': ['十字车库', 'Crossroads'],
    'hard-03': ['多层联动', 'Chain'],
    'expert-01': ['车队封锁', 'Convoy'],
    'expert-02': ['满员车场', 'Full house'],
    'expert-03': ['终极早高峰', 'Monday, 8 am'],

    movesLabel: ['步数', 'Moves'],
    parLabel: ['参考步数', 'Par'],
    timeLabel: ['时间', 'Time'],

    targetCar: ['目标车', 'The red car'],
    otherCar: ['普通车辆 {n}', 'Car {n}'],
    level: ['{car}可左右移动，右侧出口已标记', '{car} goes left and right'],
    upright: ['{car}可上下移动，需要先观察相邻车辆', '{car} goes up and down'],

    rule: ['点击车辆后拖动，或使用方向盘移动', 'Drag a car, or tap it and use the arrows'],
    noEggs: ['这局没有金蛋，当练习玩吧', 'No eggs this round: it is for practice'],
    blocked: ['这个方向被其他车辆挡住了，先移动阻挡车辆。', 'Another car is in the way: move that one first'],
    slid: ['车辆连续移动了 {n} 个车位。', 'Moved by {n} cells'],
    moved: ['车辆已移动，继续清理目标车前方车道。', 'Moved. Go on clearing the lane'],
    out: ['目标车已驶出停车场。', 'The red car is out'],
    over: ['本局已经结束', 'This round is over'],
    hinted: ['提示：将{car}向{way}移动。', 'Try this: {car}, {way}'],
    up: ['上方', 'up'],
    down: ['下方', 'down'],
    left: ['左侧', 'to the left'],
    right: ['右侧', 'to the right'],
    noWay: ['当前局面没有找到可行路线，可以撤回一步再试。', 'No way out from here: take a move back'],
    noHints: ['本局提示次数已经用完。', 'No hints left'],
    undone: ['已撤回上一次移动。', 'The last move is taken back'],
    noUndos: ['本局撤回次数已经用完。', 'No undos left'],

    next: ['下一关', 'Next level'],
    same: ['再玩这关', 'Play it again'],

    won: ['目标车成功驶出', 'The red car is out'],
    lost: ['本次挑战未完成', 'Not out yet'],
    wonAtPar: ['路线规划很精准，已达到参考步数。', 'A perfect route: no move too many.'],
    wonAbovePar: ['目标车已经驶出，继续优化顺序可以获得更高评价。', 'It is out. Fewer moves earn more stars.'],
    timeUp: ['倒计时结束，重新梳理阻挡车辆的移动顺序再试一次。', 'Time is up. Work back from the exit: what must move first?'],

    rulesText: [
      '车只能沿着车头的方向前后移动，不能转弯。\n拖一下，车会一直开到头；点方向键，每次挪一格。都只算一步。\n在时间用完之前，让小鸭的红车从右边的出口开出去，就赢了。\n步数、提示和撤回越少，分数越高。',
      "Cars only go forwards and backwards, never round a corner.\nDrag one and it goes as far as it can; an arrow moves it by one cell. Each counts as one move.\nGet the duck's red car out at the right before the time is up.\nFew moves, hints and undos score more.",
    ],
  },
})
