/** Creators' cards and contacts. */
export default {
  名片不存在: "This card doesn't exist",
  '最多保存 20 张名片': 'You can keep up to 20 cards',
  请选择平台: 'Please choose a platform',
  请填写昵称: 'Please enter a nickname',
  请填写主页链接: 'Please enter the link to your page',
  '主页链接要以 http:// 或 https:// 开头': 'The link to your page has to begin with http:// or https://',
  联系人不存在: "This contact doesn't exist",
  '最多保存 200 个联系人': 'You can keep up to 200 contacts',
}
