/** Comments, and what moderators decide. */
export default {
  '说句话，或者放张图片': 'Say something, or add a picture',
  评论奖励: 'For your comment',
  '{name}回复了你': '{name} replied to you',
  '{name}评论了你的动态': '{name} commented on your post',
  '[图片]': '[Picture]',
  评论待审核: 'Comment waiting for review',
  评论已通过: 'Comment approved',
  评论已拒绝: 'Comment rejected',
  这条评论已经审核过了: 'This comment has already been reviewed',
  你的评论没有通过审核: 'Your comment was taken down',
  自己发的请其他版主来审核: 'Please let another moderator review what you posted',
  只有版主能审核: 'Only moderators can review this',
  这条动态已经审核过了: 'This post has already been reviewed',
  你的动态没有通过审核: 'Your post was taken down',
  '「{post}」：{reason}': '"{post}": {reason}',
  '「{post}」不再显示。': '"{post}" is no longer shown.',
}
