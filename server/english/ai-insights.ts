/** What is recommended to members. */
export default {
  热门: 'Popular',
  新品: 'New',
  新任务: 'New task',
  新内容: 'New post',
}
