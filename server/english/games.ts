/** Games have their English names in the app's own register, and the rest of their words beside the Chinese ones. */
import { GAME_REGISTRY } from '@/game-kit/catalogue/registry'
import { FARM_GOODS } from '@/game-kit/rules/duck-farm'
import { GAME_ROWS } from '../play/game-rows'

export default {
  ...Object.fromEntries(Object.values(GAME_REGISTRY).map(({ name, english }) => [name, english])),
  ...Object.fromEntries(Object.values(GAME_ROWS).flatMap(({ line, about }) => [line, about].filter((words) => words !== undefined))),
  好友对战: 'Duel with a friend',
  '60 秒点金币': '60 seconds of coins',

  周一发给前三名: 'On Monday, for the first three',
  '每个游戏按最好的一局算，最多 100 分。本周榜里玩满一分钟才有 100 分，放置游戏不算':
    "Your best round of each game counts, up to 100 points. For the week, all 100 take a minute of play, and idle games don't count",
  '按手气最好的一次算，1 枚金蛋 1 分': 'Your luckiest try counts, a point for each gold egg',
  '每看一次 1 分': 'A point for each reading',

  '今天的次数用完了，明天再来': "You've played this as often as a day allows, come back tomorrow",
  '今天玩游戏花的金蛋到上限了，明天再来': 'You have reached the limit of eggs for games today, come back tomorrow',

  ...Object.fromEntries(Object.values(FARM_GOODS).map(({ name }) => name)),
  答题全对奖励: 'All ten answers right',
  窝里攒满的蛋: 'For a full nest',
  '窝里还没有蛋，过会儿再来': 'No eggs in the nest yet, come back later',
  '今天玩游戏得的金蛋到上限了，蛋留在窝里，明天再收':
    'You have earned all gold eggs that games bring today. These stay in the nest until tomorrow',
  '已经有了，不用再买': 'You have this already',
  先领养一只小鸭: 'Adopt a duck first',
  '价格变了，请刷新后再看看': 'The price has changed, reload to see it',
  这只鸭子还没有来: "This duck hasn't moved in yet",
  自己的小鸭不用喂: 'Your own duck needs no feeding',
  这里还没有小鸭: 'No duck lives here yet',
  重新注册的账号没有喂养奖励: 'An account that was registered again earns nothing for feeding',
  '今天喂过它了，明天再来': 'You have fed this duck today, come back tomorrow',
  '今天喂了三只小鸭，明天再来': 'You have fed three ducks today, come back tomorrow',
  喂养朋友的小鸭: "Feeding a friend's duck",
  '{name}喂了你的小鸭': '{name} has fed your duck',
  '去鸭窝看看，有没有蛋可以收。': 'See whether there are eggs to collect.',

  '{n} 枚金蛋': '{n} gold {n:egg|eggs}',
  '得 {score} 分': 'From {score} points',
  '最高难度得 {score} 分': 'From {score} points, hardest level',
  '合出 {tier} 阶蛋': 'For an egg of tier {tier}',
  '得 2,000 分，设备一共升 8 级': 'From 2,000 points and 8 levels of machines',
  '得 2,000 分，设备一共升 4 级': 'From 2,000 points and 4 levels of machines',
  '得 2,000 分，只点鸭窝': 'From 2,000 points with the nest alone',
  '得 2,000 分，12 种材料都用上': 'From 2,000 points and all 12 materials',
  '得 2,000 分，用 6 种材料': 'From 2,000 points and 6 materials',
  大师场拿到黑杰克: 'For a blackjack at the master table',
  大师场赢一局: 'For a win at the master table',
  新手场赢一局: "For a win at the beginners' table",
  '小游戏周榜第 {rank} 名': 'No. {rank} in games last week',
  小游戏周榜奖励: 'Prize for games last week',
  '上周玩得真好，送你 {count} 枚金蛋。': 'Well played last week: {count} gold eggs for you.',

  第一局: 'First round',
  玩完一局小游戏: 'Finish a round of any game',
  老玩家: 'Regular',
  '玩完 100 局小游戏': 'Finish 100 rounds',
  什么都试试: 'Curious',
  '玩过 10 种小游戏': 'Play 10 different games',
  满载而归: 'Full basket',
  '在小游戏里赢 500 枚金蛋': 'Win 500 gold eggs in games',
  一周不断: 'A week of check-ins',
  一月不断: 'A month of check-ins',
}
