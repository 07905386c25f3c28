/** Comments, and what moderators decide. */
export default {
  '说句话，或者放张图片': 'Say something, or add a picture',
  评论奖励: 'For your comment',
  '{name}回复了你': '{name} replied to you',
  '{name}评论了你的动态': '{name} commented on your post',
  '[图片]': '[Picture]',
  已通过: 'Approved',
  已拒绝: 'Rejected',
  只有版主能审核: 'Only moderators decide here',
  这条动态已经审核过了: 'This post has been decided on already',
  你的动态没有通过审核: 'Your post was taken down',
  '「{post}」：{reason}': '“{post}”: {reason}',
  '「{post}」不再显示。': '“{post}” is no longer shown.',
}
