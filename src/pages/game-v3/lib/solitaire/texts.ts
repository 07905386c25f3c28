/*
 * Registers the wording of the solitaire page under solitairePage, each entry with Chinese first
 * and English second. useSolitaire reaches the notices by key: it puts the page name before a
 * reason, and that reason is often the Refusal which refusalOf returned. The labels, results and
 * rules stand beside them in the same group.
 */
import { defineTexts } from '@/utils/i18n'

// Each member of Refusal needs an entry of the same name here, because refuse builds the key from
// it: columnKing becomes solitairePage.columnKing. stockEmpty, drawFirst, notRun and outside are
// chosen in useSolitaire itself, and noMove is its answer when there is no hint, so renaming one
// means changing both places. Names in braces, such as n and level, are filled in by whoever shows
// the text and have to stay the same in both languages. The rules are one string per language,
// with line breaks between the paragraphs.
defineTexts({
  solitairePage: {
    title: ['纸牌接龙', 'Solitaire'],
    say: ['选择难度，整理七列纸牌并凑齐四组花色', 'Bring all four suits home, from ace to king'],
    difficultyNote: ['翻得越多，越难找到要的牌', 'The more cards you turn at once, the harder'],
    drawFact: ['一次翻 {n} 张', 'Turn {n}'],
    redealsFact: ['可重翻 {n} 次', 'Redeals: {n}'],
    redealsFree: ['重翻不限', 'Redeals: any'],
    levelNote: ['{level} · 一次翻 {n} 张', '{level} · turn {n}'],

    homeLabel: ['归位', 'Home'],
    scoreLabel: ['得分', 'Score'],
    timeLabel: ['时间', 'Time'],
    hintDesc: ['下一步走哪', 'Next move'],

    rule: ['点选或拖动连续牌组，K 可以进入空列', 'Tap or drag cards in order. Kings go to empty columns'],
    hintDraw: ['提示：点按左上角牌堆翻开新牌', 'Hint: tap the *stock* for new cards'],
    hintMove: ['提示：可移动牌组和目标位置已经标记', 'Hint: the cards and their new place are marked'],
    chosen: ['请选择目标列或花色堆；也可以直接拖动', 'Now tap *where it goes*, or drag it'],
    over: ['本轮已经结束', 'This round is over'],
    wonSaid: ['四组花色已经全部归位', 'All four suits are home'],

    stockEmpty: ['牌堆和废牌堆暂时无法继续翻牌', 'No cards are left to turn'],
    drawFirst: ['先点按左上角牌堆翻牌', 'Tap the stock first, to turn a card'],
    noMove: ['当前没有可执行的移动，可以尝试撤回或重开', 'No good move in sight: undo, or start again'],
    outside: ['把牌组拖到目标列或右上角花色堆', 'Drag it to a column or a pile at the top'],
    noTarget: ['该目标位置不可用', "Cards can't go there"],
    notRun: ['这张牌下方不是可移动的连续牌组', 'The cards below it are not in order'],
    notMovable: ['请选择一张明牌或连续的合法牌组', 'Choose an open card, or cards in order'],
    pileSingle: ['花色堆每次只能移动最上面一张牌', 'Piles at the top take one card at a time'],
    pileAce: ['花色堆必须从 A 开始', 'Piles at the top start with an ace'],
    pileSuit: ['花色堆只能放同一种花色', 'This pile takes one suit only'],
    pileRank: ['花色堆需要按点数依次递增', 'This pile goes up one by one'],
    columnKing: ['空列只能放入 K 开头的牌组', 'Only a king can go to an empty column'],
    columnRank: ['牌组需要放到点数大一位的牌上', 'It goes on a card one higher'],
    columnColour: ['上下两张牌必须保持红色与黑色交替', 'Red goes on black, black on red'],

    wonTitle: ['全部归位了', 'All cards are home'],
    wonResult: ['在{level}难度下完成整副纸牌。', 'The whole pack is home. Difficulty: {level}.'],
    timeoutTitle: ['时间到', "Time's up"],
    timeoutResult: [
      '已归位 {n} 张牌，重新规划回收和空列顺序后再试一局。',
      '{n} {n:card|cards} home. Turn up covered cards first, and keep columns free.',
    ],
    shareTitle: ['来一局纸牌接龙，把四种花色排整齐', 'Play solitaire: bring all four suits home'],

    rulesText: [
      '把 52 张牌按花色排到右上角，每堆从 A 到 K，就赢了。\n下面七列往下接：点数小一位，红黑交替。接好的几张可以一起移。\n盖着的牌露出来就会翻开。空列只能放 K。\n没有牌能走时，点左上角牌堆翻新牌。',
      'Bring all 52 cards to the top right, each suit from ace to king.\nThe seven columns go down: one lower each time, red on black or black on red. Cards in order move together.\nA covered card turns up once it is free. Only a king can go to an empty column.\nOut of moves? Tap the stock for new cards.',
    ],
  },
})
