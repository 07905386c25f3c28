import { defineTexts } from '@/utils/i18n'

defineTexts({
  solitairePage: {
    title: ['纸牌接龙', 'Solitaire'],
    say: ['四种花色，都从 A 排到 K', 'Bring all four suits home, from ace to king'],
    difficultyNote: ['翻得越多，越难找到要的牌', 'The more cards you turn at once, the harder'],
    drawFact: ['一次翻 {n} 张', 'Turn {n}'],
    redealsFact: ['可重翻 {n} 次', 'Redeals: {n}'],
    redealsFree: ['重翻不限', 'Redeals: any'],
    levelNote: ['{level} · 一次翻 {n} 张', '{level} · turn {n}'],

    homeLabel: ['归位', 'Home'],
    scoreLabel: ['得分', 'Score'],
    timeLabel: ['时间', 'Time'],
    movesLabel: ['步数', 'Moves'],
    hintDesc: ['下一步走哪', 'Next move'],

    rule: ['红黑交替、点数*小一位*，就能接上', 'Build down in *red and black*'],
    hintDraw: ['提示：点*左上角牌堆*，翻新牌', 'Hint: tap the *stock* for new cards'],
    hintMove: ['提示：把它放进*金框*里', 'Hint: put it in the *golden frame*'],
    chosen: ['再点*放到哪里*，也可以直接拖', 'Now tap *where it goes*, or drag it'],
    over: ['本轮已经结束', 'This round is over'],
    wonSaid: ['四种花色都归位了', 'All four suits are home'],

    stockEmpty: ['牌堆翻完了，不能再翻', 'No cards are left to turn'],
    drawFirst: ['先点左上角牌堆翻牌', 'Tap the stock first, to turn a card'],
    noMove: ['想不出好走法了，撤回或重开一局', 'No good move in sight: undo, or start again'],
    noTarget: ['拖到一列牌上，或右上角花色堆', 'Drag it to a column or a pile at the top'],
    notMovable: ['这里没有能拿起的牌', 'No cards can be taken here'],
    pileSingle: ['花色堆一次只放一张牌', 'Piles at the top take one card at a time'],
    pileAce: ['花色堆要从 A 开始', 'Piles at the top start with an ace'],
    pileSuit: ['这一堆只放同一种花色', 'This pile takes one suit only'],
    pileRank: ['花色堆要按点数一张张往上放', 'This pile goes up one by one'],
    columnKing: ['空列只能放 K', 'Only a king can go to an empty column'],
    columnRank: ['要放到点数大一位的牌上', 'It goes on a card one higher'],
    columnColour: ['红牌放黑牌上，黑牌放红牌上', 'Red goes on black, black on red'],

    wonTitle: ['全部归位了', 'All cards are home'],
    wonResult: ['用时 {time}，走了 {n} 步', '{time}, {n} moves'],
    timeoutTitle: ['时间到', "Time's up"],
    timeoutResult: ['归位了 {n} 张牌，先翻开盖着的牌再试', '{n} {n:card|cards} home. Turn up covered cards first'],
    shareTitle: ['来一局纸牌接龙，把四种花色排整齐', 'Play solitaire: bring all four suits home'],

    rulesText: [
      '把 52 张牌按花色排到右上角，每堆从 A 到 K，就赢了。\n下面七列往下接：点数小一位，红黑交替。接好的几张可以一起移。\n盖着的牌露出来就会翻开。空列只能放 K。\n没有牌能走时，点左上角牌堆翻新牌。',
      'Bring all 52 cards to the top right, each suit from ace to king.\nThe seven columns go down: one lower each time, red on black or black on red. Cards in order move together.\nA covered card turns up once it is free. Only a king can go to an empty column.\nOut of moves? Tap the stock for new cards.',
    ],
  },
})
