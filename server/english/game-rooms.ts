export default {
  房间不存在或已失效: "This room doesn't exist, or is over",
  这个游戏不能联机: "This game can't be played online",
  '这是你自己的房间，把房间码发给好友吧': 'This is your own room. Send the code to a friend',
  还在等人: 'Still waiting for players',
  这一局已经结束: 'This game is over',
  还没轮到你: "It isn't your turn yet",
  这里不能下: "You can't play there",
  这几张现在不能出: "You can't lay these now",
  现在不能这样: "You can't do that now",
}
