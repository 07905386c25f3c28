/** Posts, topics and what a post can show of its writer's day. */
export default {
  发布功能暂未开放: "Posting isn't open yet",
  '发得太快了，过一会儿再来': 'That was a lot at once, come back in a while',
  这条动态已经不在了: 'This post is no longer here',
  '最多{count}张图片': 'Up to {count} {count:picture|pictures}',
  关联的内容已经不在了: 'The linked content is no longer here',
  话题不存在: "This topic doesn't exist",
  完成任务: 'Task done',
  兑换好物: 'New find',
  签到: 'Check-in',
  '连续签到 {count} 天': '{count} {count:day|days} in a row',
  城市漫步: 'City walk',
  '{city} · 走到这里打了卡': '{city} · walked here',
  个性签名: 'My motto',
}
