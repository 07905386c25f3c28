/**
 * The legal documents. These are short, honest placeholders: the operator replaces them with texts that its lawyers
 * have checked, in the same form, before the app is opened to members.
 */
import { DISTRIBUTOR_LEVELS, FURTHER_PERCENT } from '@/api/codes/distribution'

/**
 * Both language versions are records keyed by this union, so a kind added here must be given a
 * text in each before the code compiles.
 */
export type DocumentKind = 'agreement' | 'privacy' | 'distribution'

/**
 * `t` tells the shapes apart: checking it narrows the item, so `b` can be read only on a paragraph
 * and `n` only on a list item. A card has no `c`; its rows are in `fs`, where `u` is an optional
 * third text beside `k` and `v`. List items that have an order carry their number in `n`
 * themselves, so inserting one means renumbering those after it.
 */
export type DocumentItem =
  | { t: 'h3'; c: string }
  | { t: 'p'; c: string; b?: boolean }
  | { t: 'li'; c: string; n?: number }
  | { t: 'note'; c: string }
  | { t: 'card'; fs: { k: string; v: string; u?: string }[] }

export interface DocumentSection {
  /**
   * Left out on the opening section of each document, which holds the notice and the introduction.
   * Numbers such as "一、" are part of the heading text and have to be kept in sequence by hand.
   */
  h?: string
  items: DocumentItem[]
}

const PLACEHOLDER: DocumentItem = { t: 'note', c: '这是示例文本。正式上线前，由运营方替换为经过法务审核的版本。' }

/**
 * Level names, percentages and friend counts come from the distribution codes, so the agreement
 * follows a change there. Amounts inside sentences, such as the ¥10 minimum, do not and must be
 * edited here and in the English text. A level with `friends` 0 needs no purchases, so its row
 * says that an approved application is enough.
 */
export const documents: Record<DocumentKind, DocumentSection[]> = {
  agreement: [
    { items: [PLACEHOLDER, { t: 'p', c: '使用 Pembrik 前，请先读一读下面的约定。登录即表示你同意它们。' }] },
    {
      h: '一、账号',
      items: [
        { t: 'li', n: 1, c: '一个手机号对应一个账号，请妥善保管你的密码和验证码。' },
        { t: 'li', n: 2, c: '你可以随时在“隐私设置”里申请注销账号。' },
      ],
    },
    {
      h: '二、金蛋',
      items: [
        { t: 'li', n: 1, c: '金蛋通过做任务、签到、游戏和活动获得，用于在商城兑换商品。' },
        { t: 'li', n: 2, c: '金蛋不是货币。用不正当方式得到的金蛋会被收回。' },
      ],
    },
    {
      h: '三、兑换与订单',
      items: [
        { t: 'p', c: '商品由合作品牌提供。下单前会写明需要的金蛋和现金，提交后以订单为准。' },
        { t: 'h3', c: '取消与退换' },
        { t: 'li', c: '未发货的订单可以取消，金蛋和现金按原路退回。' },
        { t: 'li', c: '收到的商品有问题，请在订单里申请售后。' },
      ],
    },
    { h: '四、社区', items: [{ t: 'p', c: '请友善交流，不发布违法、侵权或骚扰他人的内容。' }] },
  ],
  privacy: [
    { items: [PLACEHOLDER, { t: 'p', c: '我们只收集提供服务所需要的信息，并告诉你用在哪里。', b: true }] },
    {
      h: '一、我们会用到什么',
      items: [
        {
          t: 'card',
          fs: [
            { k: '手机号', v: '登录和找回账号' },
            { k: '收货地址', v: '把兑换的商品寄给你' },
            { k: '位置', v: '只在你允许后，用来展示附近的门店和城市内容' },
            { k: '相册和相机', v: '只在你选择图片或扫码时使用' },
          ],
        },
      ],
    },
    {
      h: '二、你可以决定的事',
      items: [
        { t: 'li', n: 1, c: '关闭个性化推荐。' },
        { t: 'li', n: 2, c: '导出或删除你的个人数据。' },
        { t: 'li', n: 3, c: '撤回授权，或注销账号。' },
      ],
    },
    {
      h: '三、保存与保护',
      items: [
        { t: 'p', c: '信息保存在境内，仅在提供服务所需的时间内保留。身份证号等敏感信息经过处理后保存，证件照片在审核后 30 天删除。' },
      ],
    },
    {
      h: '四、和谁共享',
      items: [
        {
          t: 'card',
          fs: [
            { k: '支付服务方', v: '完成付款与退款', u: '订单号、金额、支付账户标识' },
            { k: '物流服务方', v: '配送兑换的商品', u: '收货人姓名、手机号、收货地址' },
            {
              k: '合作品牌与门店',
              v: '到店核销、排队与预约，寄送商品，会员服务',
              u: '昵称、核销码、预约信息；寄送商品时的收货人姓名、手机号、收货地址；成为其会员后，隐去中间几位的手机号、储值余额、大致的金蛋数和最近的付款',
            },
            { k: '消息推送服务', v: '把订单和活动消息送达你的手机', u: '设备型号、推送标识' },
          ],
        },
      ],
    },
  ],
  distribution: [
    { items: [PLACEHOLDER, { t: 'p', c: '成为分销员后，朋友花钱买东西，你就有佣金。下面写明谁得多少，什么时候得。' }] },
    {
      h: '一、你得多少',
      items: [
        { t: 'p', c: '佣金按商品实付的钱算：优惠券减掉的、金蛋和运费不算在内，不到一分的舍去。' },
        {
          t: 'card',
          fs: [
            ...DISTRIBUTOR_LEVELS.map(({ name, friends, percent }) => ({
              k: name,
              v: `你邀请的朋友下单，得 ${percent}%`,
              u: friends ? `有 ${friends} 位朋友买过东西，并且过了退货期（试用装不算）` : '通过申请就是',
            })),
            { k: '朋友邀请的人', v: `下单得 ${FURTHER_PERCENT[0]}%` },
            { k: '再下一层邀请的人', v: `下单得 ${FURTHER_PERCENT[1]}%` },
          ],
        },
      ],
    },
    {
      h: '二、什么时候得',
      items: [
        { t: 'li', n: 1, c: '朋友付款后，你马上看到这笔佣金，但还不能提现。' },
        { t: 'li', n: 2, c: '订单过了退货期，佣金到账，满 ¥10 可以提现。提现前要通过实名认证。' },
        { t: 'li', n: 3, c: '订单取消或退款，这笔佣金就没有了。' },
      ],
    },
    {
      h: '三、哪些没有佣金',
      items: [
        { t: 'li', c: '自己买的东西。' },
        { t: 'li', c: '会员自己经营的店铺卖的东西。' },
        { t: 'li', c: '你成为分销员以前的订单。' },
        { t: 'li', c: '注销账号时还没到账的订单，和以后的订单。' },
      ],
    },
  ],
}
