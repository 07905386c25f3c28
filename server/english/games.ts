/** Games have their English names in the app's own register, and the rest of their words beside the Chinese ones. */
import { GAME_REGISTRY } from '../../src/utils/game-catalogue/registry'
import { GAME_ROWS } from '../play/game-rows'

export default {
  ...Object.fromEntries(Object.values(GAME_REGISTRY).map(({ name, english }) => [name, english])),
  ...Object.fromEntries(Object.values(GAME_ROWS).flatMap(({ line, about }) => [line, about].filter((words) => words !== undefined))),
  好友对战: 'Duel with a friend',
  '60 秒点金币': '60 seconds of coins',
  接红包: 'Lucky packets',

  '今天的次数用完了，明天再来': "You've played this as often as a day allows, come back tomorrow",
  '今天玩游戏花的金蛋到上限了，明天再来': 'You have reached the limit of eggs for games today, come back tomorrow',
  对局不存在: "This round doesn't exist",

  '{count} 枚金蛋': '{count} gold {count:egg|eggs}',
  '得 {score} 分': 'From {score} points',
  '最高难度得 {score} 分': 'From {score} points, hardest level',
  '合出 {tier} 阶蛋': 'For an egg of tier {tier}',
  大师场拿到黑杰克: 'For a blackjack at the master table',
  大师场赢一局: 'For a win at the master table',
  新手场赢一局: "For a win at the beginners' table",
  '小游戏周榜第 {rank} 名': 'No. {rank} in games last week',
  '上周玩得真好，送你 {count} 枚金蛋。': 'Well played last week: {count} gold eggs for you.',

  第一局: 'First round',
  玩完一局小游戏: 'Finish a round of any game',
  老玩家: 'Regular',
  '玩完 100 局小游戏': 'Finish 100 rounds',
  什么都试试: 'Curious',
  '玩过 10 种小游戏': 'Play 10 different games',
  满载而归: 'Full basket',
  '在小游戏里赢 500 枚金蛋': 'Win 500 gold eggs in games',
  一周不断: 'A week in a row',
  '连续签到 7 天': 'Check in 7 days in a row',
  一月不断: 'A month in a row',
  '连续签到 30 天': 'Check in 30 days in a row',
}
