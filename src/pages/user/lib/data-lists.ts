/** The two appendices of the privacy policy. The shared list is the operator's to complete for its own service kits. */

export const PRIVACY_POLICY_VERSION = 'V2.0'
export const PRIVACY_POLICY_EFFECTIVE_DATE = '2026-10-25'

export interface CollectedDataRow {
  scene: string
  items: string
  necessary: string
  way: string
}
export interface SharedDataRow {
  name: string
  info: string
  purpose: string
  method: string
  policy: string
}

export const collected = (scene: string, items: string, necessary: string, way: string): CollectedDataRow => ({
  scene,
  items,
  necessary,
  way,
})

export const COLLECTED_DATA_LIST = {
  title: '已收集个人信息清单',
  intro:
    '本清单依据《信息安全技术 个人信息安全规范》和工业和信息化部的要求，按业务功能列出我们实际收集的个人信息。我们遵循最小必要原则，只在你使用某项功能时收集它需要的信息。',
  rows: [
    collected(
      '注册与登录',
      '手机号、短信验证码、微信 OpenID 与 UnionID、昵称、头像',
      '是（手机号或微信登录二选一）',
      '你主动填写，或授权微信登录',
    ),
    collected('个人资料', '昵称、头像、性别、生日', '否', '你主动填写'),
    collected('实名认证', '真实姓名、身份证号码', '提现等特定功能必需', '你单独同意后主动填写'),
    collected('开店与达人认证', '公司资料、联系人、身份证照片（审核后 30 天删除）', '对应功能必需', '你主动填写和上传'),
    collected('学生认证', '姓名、学校、院系、学号、学生证照片（审核后 30 天删除）', '校园权益必需', '你主动填写和上传'),
    collected('提现与银行卡', '持卡人姓名、身份证号码、银行卡号、开户行、银行预留手机号、短信验证码', '提现功能必需', '你主动填写'),
    collected('商品兑换与订单', '收货人姓名、手机号、收货地址、订单与物流信息', '实物兑换必需', '你主动填写，系统生成'),
    collected('支付', '支付渠道、支付流水号、支付结果', '是', '微信支付返回'),
    collected('任务与金蛋', '任务完成记录、签到记录、金蛋收支、提现记录', '是', '系统记录'),
    collected('智能尺码', '身高、体重、胸围、腰围、臀围、体型与穿着偏好', '否', '你单独同意后主动填写'),
    collected('社区与评价', '你发布的文字、图片、视频、评分、评论和互动记录', '否', '你主动发布'),
    collected('扫码与上传', '相机拍摄或相册选择的图片、扫码结果', '对应功能必需', '你主动操作'),
    collected('门店与打卡', '粗略或精确位置', '否', '你授权后获取'),
    collected('运动', '跑步路线、时间和距离，微信步数', '否', '你授权后获取'),
    collected('消息通知', '设备型号、系统版本、OAID、Android ID、Wi-Fi 连接信息、推送标识', '是（推送功能）', '系统与推送服务组件收集'),
    collected('广告任务', '设备标识、粗略位置、已安装应用列表、广告展示与点击数据', '是（广告任务）', '广告组件收集'),
    collected('安全与运维', 'IP 地址、访问时间、页面访问记录、崩溃堆栈、设备型号', '是', '系统自动收集'),
    collected('客服与反馈', '联系方式、问题描述、订单号、截图、会话记录', '否', '你主动提供'),
  ],
}

export const shared = (name: string, info: string, purpose: string, method: string, policy: string): SharedDataRow => ({
  name,
  info,
  purpose,
  method,
  policy,
})

export const SHARED_DATA_LIST = {
  title: '与第三方共享个人信息清单',
  intro: '我们只在实现功能所必需时，与下列各方共享信息，并要求对方按约定使用和保护。',
  rows: [
    shared('支付服务方', '订单号、金额、支付账户标识', '完成付款与退款', '后台接口传输', '以支付页面展示的隐私政策为准'),
    shared('物流服务方', '收货人姓名、手机号、收货地址', '配送兑换的商品', '后台接口传输', '以运单页面展示的隐私政策为准'),
    shared(
      '合作品牌与门店',
      '昵称、核销码、预约信息；寄送商品时的收货人姓名、手机号、收货地址；成为其会员后，隐去中间几位的手机号、储值余额、大致的金蛋数和最近的付款',
      '到店核销、排队与预约，寄送商品，会员服务',
      '门店工作台查看',
      '《Pembrik隐私政策》第四节',
    ),
    shared('消息推送服务', '设备型号、推送标识', '把订单和活动消息送达你的手机', '组件本地收集', '《Pembrik隐私政策》第四节'),
  ],
}
