import { defineTexts } from '@/utils/i18n'

defineTexts({
  colorSortPage: {
    title: ['颜色归位', 'Colour sort'],
    boardSize: ['{n} 种颜色 · {level}', '{n} colours · {level}'],

    say: ['同色的球，倒进同一个瓶子', 'Pour each colour into one bottle'],
    difficultyNote: ['选择四档难度，准备开始', 'More colours, more to think about'],
    colours: ['{n} 种颜色', '{n} colours'],
    hints: ['{n} 次提示', '{n} hints'],

    movesLabel: ['步数', 'Moves'],
    referenceLabel: ['参考步数', 'Par'],
    timeLabel: ['用时', 'Time'],

    rule: ['点击源瓶，再点击空瓶或同色顶球瓶', 'Tap a bottle, then where to pour'],
    selected: ['已选第 {n} 瓶，请选择目标瓶', 'Where should bottle {n} go?'],
    hinted: ['参考移动：第 {from} 瓶倒向第 {to} 瓶', 'Try bottle {from} into bottle {to}'],
    sorted: ['全部颜色已经归位', 'Every colour is home'],
    emptySource: ['空瓶不能作为倒出源', 'This bottle is empty'],
    completeSource: ['这瓶已经分类完成', 'This bottle is done'],
    full: ['目标瓶已经装满', 'That bottle is full'],
    otherColour: ['只能倒入空瓶或相同颜色', 'Only onto the same colour'],
    cannot: ['这一步不能执行', 'That pour is not possible'],
    noHint: ['当前没有可执行的移动', 'No pour helps now: take some back'],
    noHints: ['提示用完了', 'No hints left'],
    nothingToUndo: ['还没有倒过', 'Nothing to take back yet'],

    newPuzzle: ['换一题', 'New puzzle'],

    wonTitle: ['颜色归位', 'All sorted'],
    wonResult: ['倒了 {n} 次，参考步数 {reference}', '{n} {n:pour|pours}, par is {reference}'],
    efficiency: ['效率', 'Efficiency'],
    delta: ['比参考', 'To par'],
    sameAgain: ['重玩这题', 'Same puzzle again'],

    rulesText: [
      '点一个瓶子，再点另一个，最上面同色的球就倒过去。\n只能倒进空瓶，或者顶上颜色相同的瓶子；每瓶最多四个球。\n每种颜色各占一瓶，就赢了。\n倒错了可以撤回，次数不限。步数越少，分数越高。',
      'Tap a bottle, then another: the balls of one colour on top move over.\nThey go into an empty bottle or onto their own colour, four to a bottle.\nYou win when each colour has a bottle to itself.\nTake back as many pours as you like. Few moves score more.',
    ],
  },
})
