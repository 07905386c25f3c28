/*
 * Registers the wording of the reversi page as soon as it is imported. An entry holds the Chinese
 * text first and the English one second. Names in braces are filled in when a text is asked for,
 * so they must be spelled alike in both languages and in the call.
 */
import { defineTexts } from '@/utils/i18n'

// The sentences about an ended game are chosen in reversiEnding. It hands black, white and n to
// all of them and adds moves, side, player or level for some. In friendWon the n is the winner's
// count, in the draws it is the count both sides share. A new placeholder needs a value there as
// well.
defineTexts({
  reversiPage: {
    title: ['黑白棋', 'Reversi'],
    say: ['两头夹住，中间都归你', 'Shut pieces in to turn them'],
    rulesText: [
      '黑棋先行。每一步都要和自己的另一颗棋子夹住对方的棋子，横、竖、斜都行，夹在中间的全部翻成你的颜色。没有地方可下的一方自动跳过；双方都下不了时，棋子多的一方获胜。和小鸭下或两人同玩，一局最多 15 分钟，时间到了也看谁的棋子多。',
      'Black begins. Each move must shut in pieces of the other colour between two of yours, in any straight line; they turn to your colour. Whoever cannot move is skipped, and when nobody can, the larger colour wins. Against the duck or a friend beside you a game lasts 15 minutes at most, and the pieces decide then, too.',
    ],
    black: ['黑棋', 'Black'],
    white: ['白棋', 'White'],
    illegal: ['这里不能夹住对方棋子', 'That would shut nothing in'],
    places: ['可下的位置', 'Where you can go'],

    closed: [
      '服务端在第 {moves} 手结束了房间（黑白棋专属判胜尚未在服务端实现，可能提前判定），本局不计成绩、不产生积分；当前子数 黑棋 {black} 比 白棋 {white}',
      "The server closed the room after move {moves}. It doesn't judge reversi yet, so that may have been too early. This game counts nowhere and earns no gold eggs. Black {black}, White {white}",
    ],
    onlineDraw: ['双方同样占据 {n} 个位置；在线对局不产生积分', 'Both hold {n} squares. Online games earn no gold eggs'],
    onlineWon: [
      '黑棋 {black} 比 白棋 {white}，你（{side}）获胜；在线对局不产生积分',
      'Black {black}, White {white}: you ({side}) win. Online games earn no gold eggs',
    ],
    onlineLost: [
      '黑棋 {black} 比 白棋 {white}，你（{side}）落败；在线对局不产生积分',
      'Black {black}, White {white}: you ({side}) lost. Online games earn no gold eggs',
    ],
    late: [
      '时间到，按当前棋面结算：黑棋 {black} 子，白棋 {white} 子',
      'Time is up, and the board counts as it is: Black {black}, White {white}',
    ],
    draw: ['双方同样占据 {n} 个位置', 'Both hold {n} squares'],
    friendWon: ['玩家{player}以 {n} 子赢得棋面', 'Player {player} wins with {n} pieces'],
    won: ['以 {black} 比 {white} 战胜{level} AI', '{black} to {white}: you beat the duck, level {level}'],
    lost: ['以 {black} 比 {white} 结束本局，再调整一次翻面路线', '{black} to {white}. Try another way round the board'],
  },
})
