/** What is said of a request itself: its form, its signature, its files, its session. */
export default {
  '请求内容不是有效的 JSON': 'The request is not valid JSON',
  请求无效: 'This request is not valid',
  请求的资源不存在: 'There is nothing at this address',
  文件过大: 'This file is too large',
  不支持的内容类型: 'This kind of content is not accepted',
  '服务器内部错误，请稍后再试': 'Something went wrong on our side, please try again later',
  消息无效: 'This message is not valid',
  '{name}不能超过{max}个字': '{name} can have {max} characters at most',
  '缺少参数：{name}': 'Missing: {name}',
  '参数不正确：{name}': 'Not valid: {name}',

  请求签名无效: 'The request is not signed correctly',
  '请求已过期，请检查手机时间': 'This request is too old, please check the time of your phone',
  '请求已提交，请勿重复发送': 'This was sent already',
  '登录已过期，请重新登录': 'Your login has expired, please log in again',
  请先登录: 'Please log in first',

  没有收到文件: 'No file arrived',
  不支持的文件类型: 'This kind of file is not accepted',
  图片不能超过10MB: 'Pictures can have 10 MB at most',
  图片需要先上传: 'Please upload the pictures first',
  二维码内容过长: 'This is too long for a QR code',
  '没有配置公众号，网页不能设置微信分享': 'WeChat sharing is not set up for this site',
  页面配置不存在: 'There is no such page layout',
  预览链接已过期: 'This preview link has expired',
}
