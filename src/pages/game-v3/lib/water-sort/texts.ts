import { defineTexts } from '@/utils/i18n'

defineTexts({
  waterSortPage: {
    title: ['倒水分色', 'Water sort'],
    boardSize: ['{n} 种颜色 · {level}', '{n} colours · {level}'],

    say: ['同色的水，倒进同一根试管', 'Pour each colour into one tube'],
    difficultyNote: ['选择难度，准备开始倒水', 'More colours, more to pour'],
    colours: ['{n} 种颜色', '{n} colours'],
    hints: ['{n} 次提示', '{n} hints'],

    movesLabel: ['步数', 'Moves'],
    referenceLabel: ['参考步数', 'Par'],
    timeLabel: ['用时', 'Time'],

    rule: ['点击源试管，再点击空管或同色顶层的试管', 'Tap a tube, then where to pour'],
    selected: ['已选第 {n} 管，请选择目标试管', 'Where should tube {n} go?'],
    hinted: ['参考移动：第 {from} 管倒向第 {to} 管', 'Try tube {from} into tube {to}'],
    sorted: ['所有颜色已经整理完成', 'Every colour has its tube'],
    emptySource: ['空试管不能作为倒水源', 'This tube is empty'],
    completeSource: ['这根试管已经整理完成', 'This tube is done'],
    full: ['目标试管已经装满', 'That tube is full'],
    otherColour: ['只能倒入空管或相同顶层颜色', 'Only onto the same colour'],
    cannot: ['这一步不能执行', 'That pour is not possible'],
    noHint: ['当前没有可执行的移动', 'No pour helps now: take some back'],
    noHints: ['提示用完了', 'No hints left'],
    noUndos: ['撤回用完了', 'No undos left'],
    nothingToUndo: ['还没有倒过', 'Nothing to take back yet'],

    harder: ['挑战{level}', 'Try {level}'],
    restart: ['重新开始', 'New level'],

    wonTitle: ['全部分好了', 'All sorted'],
    wonResult: ['倒了 {n} 次，参考步数 {reference}', '{n} {n:pour|pours}, par is {reference}'],
    delta: ['比参考', 'To par'],

    rulesText: [
      '点一根试管，再点另一根，最上面同色的水就倒过去。\n只能倒进空管，或者顶层颜色相同的试管；每根最多四份。\n每种颜色各占一根，就赢了。\n步数、提示和撤回越少，分数越高。',
      'Tap a tube, then another: the colour on top flows over.\nIt goes into an empty tube or onto its own colour, four parts to a tube.\nYou win when each colour has a tube to itself.\nFew moves, hints and undos score more.',
    ],
  },
})
