/*
 * Registers the wording of the doudizhu page on load and exports nothing, so importing the module
 * is what makes the texts available. In each pair the Chinese comes first and the English second.
 */
import { defineTexts } from '@/utils/i18n'

// The braces are places to fill in and must keep their names. In lostMessage the English picks its
// noun by the number, so 1 gives "1 card left" and 5 gives "5 cards left"; the Chinese needs just
// the number. Each \n in rulesText starts a new line.
defineTexts({
  classicDoudizhuPage: {
    title: ['经典斗地主', 'Classic doudizhu'],
    // The duck's bubble breaks lines only between phrases: here is where one ends.
    line: ['选择固定残局难度后\u200B开始人机练习', 'Pick a difficulty: you are the landlord'],
    landlord: ['地主', 'Landlord'],
    farmer: ['农民', 'Farmer'],
    wonTitle: ['地主率先出完，你赢了', 'You were out first, and won'],
    lostTitle: ['农民阵营率先出完', 'The farmers were out first'],
    lateTitle: ['时间到，地主未出完', "Time's up"],
    wonMessage: ['你完成了“{deal}”残局，保留牌权并顺利走完手牌', 'You solved "{deal}": you kept the lead and laid all your cards'],
    lostMessage: ['剩余 {n} 张手牌，尝试拆解 AI 的连牌组合', '{n} {n:card|cards} left. Try to break up their runs'],
    lateMessage: ['可以重开本关，优先整理顺子、对子与三张牌路', 'Try again, and sort your runs, pairs and triples first'],
    shareTitle: ['几张牌的斗地主残局，你来当地主', 'You are the landlord: a few cards to win with'],
    rulesText: [
      '你当地主，一个打两个，先出完就赢。\n轮流出牌：牌型和张数一样，点数更大，或者不出。两个农民都不出，你重新开始。\n从小到大是 3 到 K、A、2、小王、大王。',
      'You are the landlord, one against two. Be out first.\nIn turn, lay the same kind of play and as many cards, but higher, or pass. When both farmers pass, you lead again.\nFrom low to high: 3 to K, A, 2 and the jokers.',
    ],
    exampleTriple: ['三张，可带一张或一对', 'Triple, alone or with a card or a pair'],
    exampleStraight: ['顺子，5 张起，最大到 A', 'Straight of 5 or more, up to the ace'],
    examplePairs: ['连对，3 对起', '3 pairs in a row or more'],
    examplePlane: ['飞机，2 组三张起', '2 triples in a row or more'],
    exampleBomb: ['炸弹，压过上面所有牌型', 'Bomb: beats all of these'],
    exampleRocket: ['王炸，最大', 'Rocket: beats everything'],
  },
})
