/**
 * What the assistant knows: each topic with the words that name it for sure, and the page where it is done. Rules are read from
 * where they are kept; what a page tells better, with the member's own figures, is left to that page.
 */
import type { TextPair } from '@/utils/i18n'
import { INVITE_REWARD } from '../../src/api/codes/invites'
import { LEAST_LEVEL } from '../../src/api/codes/level'
import { BASE_REWARD, MAKEUP } from '../tasks/signin'

/**
 * Only asked and answer are required, so a reader has to cope with the others being absent. For
 * the check-in topic, 签到 as the whole message fits named; 酒店签到在哪 fits it too, but also unless;
 * 签到有奖励吗 reaches only about. The patterns are case-sensitive and their English parts are in lower
 * case, so "Check in" misses that topic until the message is lower-cased. They have no g flag, so
 * test keeps no position from one message to the next. An answer is an array when its text is
 * ready, and a string when it must still be worked out.
 */
export interface Topic {
  /** The question, as it is offered. */
  asked: TextPair
  /** Says for sure that this is meant. */
  named?: RegExp
  /** These words turn it into another question. */
  unless?: RegExp
  /** Says only that it may be meant. */
  about?: RegExp
  /** A word stands for what the member has at this moment. */
  answer: TextPair | 'eggs' | 'tasks' | 'orders' | 'level'
  /**
   * Absent where the answer says all there is: whether gold eggs expire, and what they are.
   * Whoever shows a topic must therefore do without a link. The four topics whose answer is a
   * word, for eggs, tasks, orders and level, all have a page, so the member can look up the
   * details behind the figures. The url starts with a slash, because uni-app takes a path without
   * one as relative to the page that is open, and an answer can't know which page that is. The
   * name is the text of the link, Chinese first and English second, like the other pairs.
   */
  page?: { url: string; name: TextPair }
}

/**
 * Takes the path without its prefix: user/wallet becomes /pages/user/wallet. The cast is needed
 * because a bare array of two strings would be inferred as string[], which is no pair. The test in
 * build/ways-in.test.ts reads this file as text. It finds the template with its gap and fills in
 * each quoted word of the file, so a path that stands here in quotes counts as a way to that page.
 * Paths pieced together, or kept in another file than this template, would no longer count, and a
 * path to a page that isn't open yet makes that test fail.
 */
const page = (url: string, chinese: string, english: string) => ({ url: `/pages/${url}`, name: [chinese, english] as TextPair })

/**
 * Shared by the topics on refunds, returns, cancelling and the whereabouts of an order. Their
 * answers quote the Chinese and English names given here, so a new name has to be carried into
 * those texts as well. The borders between the four lie in the patterns: 我的订单怎么取消 fits the
 * whereabouts through 我的订单, but 取消 is among that topic's exceptions, and the cancelling topic
 * names it for sure. Likewise 退货 is excepted from refunds and belongs to returns. 什么时候到 asks for a
 * parcel, while 什么时候到账 asks for money and is kept out by the lookahead after 到.
 */
const MY_ORDERS = page('trade/order/list', '我的订单', 'My orders')
/**
 * Shared by the topics on progress, on a refused task, on collecting a reward and on eggs that
 * didn't arrive. They sound alike, so the exceptions matter: 我的任务被拒了 fits the progress topic
 * through 我的任务, but 拒 rules it out there, and the topic on refused tasks names it. 奖励还没领 belongs
 * to progress, which is answered with what the member has at the moment, while 怎么领奖励 asks for the
 * way and gets a fixed text. Two of the fixed texts send the member to 待领取, "To collect", so they
 * depend on what that page calls its list.
 */
const MY_TASKS = page('task/my-tasks', '我的任务', 'My tasks')
/**
 * Shared by the topics on joining a task and on earning eggs. This page is in the tab bar of
 * pages.config.ts, as is tab-exchange/index further down. In uni-app such a page is opened with
 * switchTab, and navigateTo fails on it, so whatever follows these links has to tell the two kinds
 * apart. The name alone doesn't tell: tab-booking/index, used below, is not in that bar. In the
 * joining topic a lookahead sets the reward aside: 怎么领任务 asks to join, while 怎么领任务金蛋 is left to
 * the topic on collecting, because 金蛋 follows within three characters.
 */
const TASKS = page('tab-task/index', '去看任务', 'See the tasks')
/**
 * Shared by the topics on language and on dark mode, whose answers quote this name in both
 * languages; rename it there too. The verbs of the two overlap, and what follows them decides:
 * 换成英文 is a matter of language, 换成深色模式 one of appearance. A bare 深色 or "dark" is only a hint,
 * since it may as well describe a product, and the word boundaries around "dark" keep longer words
 * such as "darker" from counting. Neither topic has exceptions, so a word added to one pattern
 * should be tried against sentences meant for the other.
 */
const LOOKS = page('user/personalization', '外观与语言', 'Appearance and language')
/**
 * The one link here that other modules can import; the topic on reaching a person uses it as well.
 * That topic has neither exceptions nor mere hints: 人工, 投诉 or "customer service" anywhere in a
 * message names it for sure, whatever else is said. So a message can fit it together with another
 * topic, as 退款要找人工 fits refunds too. The topic on phone numbers lists 客服 among its exceptions,
 * because 客服电话 would otherwise touch it through 电话, though nobody there wants to change a number.
 * Several answers tell members to turn to these people, so the page must stay within reach.
 */
export const PEOPLE = page('user/customer-service/index', '联系人工客服', 'Write to our people')

/**
 * Put together once, when the module loads; the amounts from the imported rules are fixed from
 * then on. The 24 hours of the packets and the 100 eggs to ¥1 are written out in both languages
 * and must be changed by hand. Patterns overlap, so try a new one against its neighbours. 忘记支付密码
 * fits the login password, but 支付 is excepted there and the payment password names it. 金蛋怎么换成钱
 * fits the exchange of goods, but 钱 is excepted there and withdrawal names it. 为什么自动退出登录 is a
 * complaint, so logging out excepts 自动 and 为什么.
 */
export const TOPICS: Topic[] = [
  {
    asked: ['怎么签到？', 'How do I check in?'],
    named:
      /(?:怎么|在哪|去哪|哪里).{0,4}签到|签到.{0,3}(?:在哪|哪里|入口|怎么[签弄做])|^(?:我[要想])?签到$|(?:how|where).{0,12}check[ -]?in|daily check[ -]?in/,
    unless: /门店|到店|酒店|活动|store|shop|hotel|event/,
    about: /签到|check[ -]?in/,
    answer: [
      `每天签到一次，至少得 ${BASE_REWARD} 枚金蛋。连续签到还有别的奖励。`,
      `Check in once a day for at least ${BASE_REWARD} gold eggs. Days in a row bring more.`,
    ],
    page: page('ai/signin/index', '去签到', 'Check in'),
  },
  {
    asked: ['漏签了怎么补？', 'How do I make up a missed day?'],
    named: /补签|漏签|[忘断没漏].{0,3}签到?|签到.{0,4}[断忘漏]|(?:miss|make up).{0,16}(?:day|check[ -]?in)|streak/,
    answer: [
      `最近 ${MAKEUP.days} 天漏掉的可以补签，每次 ${MAKEUP.cost} 枚金蛋，每月最多 ${MAKEUP.perMonth} 次。`,
      `A day missed within the last ${MAKEUP.days} can be made up for ${MAKEUP.cost} gold eggs, up to ${MAKEUP.perMonth} times a month.`,
    ],
    page: page('ai/signin/makeup', '去补签', 'Make up a day'),
  },
  {
    asked: ['怎么退款？', 'How do I get a refund?'],
    named: /退款|退钱|refund|money back/,
    unless: /退货|换货|红包|packet/,
    about: /退(?!出|订)/,
    answer: [
      '还没有发货的订单，在“我的订单”里直接取消，金蛋和现金都会退回。已经发货或收到的，打开订单点“申请售后”，进度会写在那里。',
      'Until it is shipped, cancel the order under "My orders" and get your gold eggs and money back. After that, open the order and tap "Return or refund". It also shows how far your request has come.',
    ],
    page: MY_ORDERS,
  },
  {
    asked: ['怎么退货或换货？', 'How do I return something?'],
    named:
      /退货|换货|退换|收到.{0,8}(?:坏|破|错|不对|有问题)|(?:东西|商品).{0,3}[坏破]了|\breturn (?:an?|my|the|it|this|something)\b|how do(?:es)? (?:a )?returns? work|arrived (?:broken|damaged)/,
    answer: [
      '打开“我的订单”里的那笔订单，点“申请售后”，选退货或换货，写上原因。没有这个按钮的订单不能退换，有问题可以找客服。',
      'Open the order under "My orders", tap "Return or refund" and say what is wrong. An order without this button can\'t be returned; our people can tell you more.',
    ],
    page: MY_ORDERS,
  },
  {
    asked: ['怎么取消订单？', 'How do I cancel an order?'],
    named: /取消.{0,6}(?:订单|下单|购买|兑换)|(?:订单|下单|买|兑换).{0,8}取消|cancel.{0,14}order|order.{0,14}cancel/,
    answer: [
      '还没有发货就可以在“我的订单”里取消，金蛋和现金都会退回。',
      'Until it is shipped, cancel it under "My orders". Your gold eggs and your money come back.',
    ],
    page: MY_ORDERS,
  },
  {
    asked: ['我的订单到哪了？', 'Where is my order?'],
    named:
      /到哪|(?:什么时候|几时|何时)能?(?:到(?!账)|发货|收到)|(?:快递|物流|包裹).{0,6}(?:查|哪|几天|多久|没到)|没(?:收到货|到货|发货)|我的(?:订单|快递|包裹)|my (?:orders?|parcel|package|delivery)|where(?: is|'s) my|track (?:an?|my|the)|when (?:will|does).{0,24}(?:arrive|ship|come)/,
    unless:
      /取消|[改换退]|地址|任务|提现|金蛋|红包|验证码|短信|券|奖励|发票|cancel|change|refund|return|address|task|withdraw|eggs?|packet|code|coupon|voucher|reward|money|level|invoice/,
    about: /订单|快递|物流|包裹|发货|order|parcel|deliver|shipp/,
    answer: 'orders',
    page: MY_ORDERS,
  },
  {
    asked: ['收货地址怎么改？', 'How do I change my address?'],
    named: /(?:[改换]|更改|填错|写错).{0,6}地址|地址.{0,8}[改换错]|(?:change|edit|wrong).{0,14}address|address.{0,14}(?:change|wrong)/,
    about: /地址|address/,
    answer: [
      '以后用的地址在“收货地址”里改。已经下的订单不能改地址：还没有发货就先取消，再重新下单；已经发货请尽快告诉客服。',
      'Addresses for later orders are under "My addresses". An order keeps its own: until it is shipped, cancel it and order again. After that, tell our people soon.',
    ],
    page: page('user/address', '收货地址', 'My addresses'),
  },
  {
    asked: ['怎么提现？', 'How do I withdraw?'],
    named: /提现|取现|变现|[换兑]成?现?钱|withdraw|cash out/,
    unless: /取消|佣金|达人|店|红包|cancel|commission|creator|shop|packet/,
    about: /提现|现金|withdraw|cash/,
    answer: [
      '在“钱包”里点“提现”。要先实名认证，设好支付密码。每次能提多少、多久到账，钱包里都写着。',
      'Tap "Withdraw" in your wallet. It needs your real name and a payment password. The wallet says how much you can take out, and when it arrives.',
    ],
    page: page('user/wallet', '打开钱包', 'Open the wallet'),
  },
  {
    asked: ['我是什么等级，怎么升级？', 'What level am I, and how do I rise?'],
    named: /什么等级|几级|我的等级|等级.{0,4}(?:多少|在哪|怎么)|怎么.{0,4}升.{0,2}级|^升级$|what.{0,8}level|my level|level up|next level/,
    unless: /达人|商家|店|版本|应用|游戏|creator|shop|game|\bapp\b/,
    about: /等级|升级|level/,
    answer: 'level',
    page: page('user-extra/member/levels', '会员等级', 'Member levels'),
  },
  {
    asked: ['我的优惠券在哪里？', 'Where are my coupons?'],
    named:
      /[券卷].{0,4}(?:在哪|哪里|去哪|怎么[用领])|(?:在哪|哪里|去哪|怎么).{0,3}[用领看找].{0,3}(?:优惠|代金)?[券卷]|我的优惠[券卷]|(?:where|how|find|use|my).{0,16}(?:coupon|voucher)/,
    unless: /顾客|客人|发|customers|guests/,
    about: /券|优惠|coupon|voucher/,
    answer: [
      '领到的券都在“我的优惠券”里，每张都写着能用在哪里、到哪天为止。下单时也能选。',
      'They are under "My coupons". Each says where it can be used and until when. You can also choose one when you order.',
    ],
    page: page('exchange/coupon/my-coupons', '我的优惠券', 'My coupons'),
  },
  {
    asked: ['怎么实名认证？', 'How do I verify my real name?'],
    named: /实名|身份(?:认证|验证)|real[ -]?name|verify my (?:identity|id\b)|identity (?:check|verification)/,
    about: /认证|身份|verif|identity/,
    answer: ['填写姓名和身份证号，通过后会有消息告诉你。', 'Enter your name and your ID number. A message tells you once it is approved.'],
    page: page('user/realname', '去实名认证', 'Verify my name'),
  },
  {
    asked: ['怎么换手机号？', 'How do I change my phone number?'],
    named:
      /(?:[改换绑]|变更|更改|绑定).{0,4}(?:手机号|电话|号码)|绑定?手机|(?:手机号|电话|号码)码?.{0,6}(?:[改换绑]|变了|停用|不用了)|(?:change|new|update|add).{0,12}(?:phone|mobile)/,
    unless: /客服|兑换/,
    about: /手机|电话|phone|mobile/,
    answer: [
      '填写新手机号，收到验证码后确认。账号和金蛋都不变。',
      'Enter the new number and confirm it with the code that we send there. Your account and gold eggs stay the same.',
    ],
    page: page('account-security/bind-phone', '更换手机号', 'Change my number'),
  },
  {
    asked: ['怎么邀请好友？', 'How do I invite friends?'],
    named: /邀请|拉新|invit|refer a friend/,
    unless: /达人|店员|员工|creator|staff/,
    answer: [
      `把你的邀请链接发给好友。对方注册后完成第一个任务，你得 ${INVITE_REWARD.task} 枚金蛋；第一次兑换过了退货期，再得 ${INVITE_REWARD.exchange} 枚。`,
      `Send friends your link. You get ${INVITE_REWARD.task} gold eggs for the first task of each who joins, and ${INVITE_REWARD.exchange} for their first exchange once it can no longer be returned.`,
    ],
    page: page('user/invite', '邀请好友', 'Invite friends'),
  },
  {
    asked: ['金蛋红包怎么用？', 'How do egg packets work?'],
    named: /红包|packet|red envelope/,
    unless: /红包雨|红包券/,
    answer: [
      `${LEAST_LEVEL} 级起，在和好友的私信里可以发金蛋红包，对方点一下就领到。24 小时没有领，金蛋会退回给发的人。`,
      `From level ${LEAST_LEVEL} on, send one in a chat with a friend, who collects it with a tap. After 24 hours without that, the gold eggs go back to the giver.`,
    ],
    page: page('user/message/index', '打开消息', 'Open messages'),
  },
  {
    asked: ['我的任务做到哪了？', 'How are my tasks going?'],
    named: /我的任务|任务.{0,4}(?:到哪|进度)|奖励.{0,4}没领|没领.{0,4}奖励|my tasks|rewards? (?:is|are) waiting|which rewards/,
    unless: /取消|放弃|通过|拒|驳回|cancel|reject|refuse|approved/,
    about: /任务|task/,
    answer: 'tasks',
    page: MY_TASKS,
  },
  {
    asked: ['任务为什么没有通过？', "Why wasn't my task approved?"],
    named:
      /任务.{0,8}(?:[没不未]有?通过|被拒|驳回)|(?:[没不未]有?通过|被拒|驳回).{0,6}任务|task.{0,24}(?:reject|refuse|not approved|declined)|(?:reject|refuse|approve).{0,12}task|wasn't my task/,
    answer: [
      '打开“我的任务”里的那个任务，原因写在里面。觉得不对，可以在那里申诉。',
      'Open the task under "My tasks": the reason is there. If it seems wrong, you can appeal there too.',
    ],
    page: MY_TASKS,
  },
  {
    asked: ['怎么参加任务？', 'How do I join a task?'],
    named:
      /怎么.{0,3}(?:参加|[做接找]|领取?).{0,3}任务(?!.{0,3}(?:奖励|金蛋))|哪些任务.{0,4}(?:我能|可以|能做)|有什么任务|how.{0,12}(?:join|do|start|find).{0,6}tasks?|how do tasks work/,
    unless: /我的|发布|my tasks/,
    about: /任务|task/,
    answer: [
      '打开“任务”，挑一个点进去领取，照着步骤做完，再回来提交或核验。',
      'Open "Tasks", choose one and join it. Follow its steps, then come back to hand it in.',
    ],
    page: TASKS,
  },
  {
    asked: ['任务的金蛋怎么领？', 'How do I collect the reward of a task?'],
    named: /怎么领.{0,6}(?:奖励|金蛋)|(?:奖励|金蛋).{0,3}(?:怎么|在哪|去哪|哪里).{0,2}领|(?:collect|claim).{0,16}(?:reward|eggs)/,
    unless: /红包|packet/,
    answer: [
      '任务通过后，到“我的任务”的“待领取”里点一下领取。有的任务会自动到账。',
      'Once a task is approved, collect its eggs under "To collect" in "My tasks". Some arrive by themselves.',
    ],
    page: MY_TASKS,
  },
  {
    asked: ['我的金蛋去哪了？', 'Where did my gold eggs go?'],
    named: /金蛋.{0,6}(?:少了|不见|没了|去哪|扣了)|eggs?.{0,12}(?:gone|disappear|\bgo\b)/,
    answer: ['每一笔进出都写在金蛋明细里。', 'The egg record lists all that came and went.'],
    page: page('user/integral', '金蛋明细', 'Egg record'),
  },
  {
    asked: ['金蛋没有到账怎么办？', 'My gold eggs are missing'],
    named:
      /(?:金蛋|奖励).{0,6}(?:没有?[到收给发]|不到账|未到)|没(?:收到|到账).{0,4}(?:金蛋|奖励)|(?:eggs?|reward).{0,16}(?:missing|not arrive|didn't|haven't)|missing.{0,12}(?:eggs|reward)/,
    answer: [
      '有的任务要先审核，通过后在“待领取”里点一下领取。仍然没有，请把任务名称告诉客服。',
      'Some tasks are checked first. Then collect the reward under "To collect". If it is still missing, tell our people the name of the task.',
    ],
    page: MY_TASKS,
  },
  {
    asked: ['怎么得到金蛋？', 'How do I get gold eggs?'],
    named:
      /(?:怎么|哪里|多少|最快|更多).{0,6}(?:[赚挣攒]|得到?).{0,3}金蛋|[赚挣得]到?多少金蛋|金蛋.{0,3}(?:怎么|哪里|最快).{0,2}(?:[赚挣得]|来)|(?:earn|get).{0,8}(?:gold )?(?:eggs|points)/,
    unless: /没|兑换|refund|missing|back/,
    about: /金蛋|eggs|points/,
    answer: [
      '每天签到、做任务、玩小游戏、邀请好友，都有金蛋。任务页会写明每件事得多少枚。',
      'Check in every day, do tasks, play the mini games and invite friends. The task page says what each task brings.',
    ],
    page: TASKS,
  },
  {
    asked: ['我有多少金蛋？', 'How many gold eggs do I have?'],
    named:
      /[有剩].{0,3}(?:多少|几).{0,2}金蛋|金蛋.{0,3}(?:余额|还?[剩有]多少)|^(?:我的)?余额|how many.{0,12}(?:eggs|points).{0,12}(?:have|left)|^my balance|egg balance/,
    about: /金蛋|余额|eggs|balance/,
    answer: 'eggs',
    page: page('user/wallet', '打开钱包', 'Open the wallet'),
  },
  {
    asked: ['金蛋会过期吗？', 'Do gold eggs expire?'],
    named: /金蛋.{0,6}(?:过期|有效期|清零|失效)|(?:eggs|points).{0,12}expire|expire.{0,12}(?:eggs|points)/,
    answer: ['不会，金蛋一直能用。', 'No, you can use them at any time.'],
  },
  {
    asked: ['金蛋是什么？', 'What are gold eggs?'],
    named:
      /金蛋(?:是什么|是啥|什么意思|值多少)|什么是金蛋|what (?:are|is) an? ?(?:gold )?(?:eggs?|points?)|what are (?:gold )?(?:eggs|points)/,
    about: /金蛋|eggs|points/,
    answer: [
      '金蛋是 Pembrik 的积分：签到、做任务能得，在“兑换”里换东西。100 枚抵 1 元。',
      'Gold eggs are the points of Pembrik. Check-ins and tasks bring them, and "Exchange" takes them. 100 are worth ¥1.',
    ],
  },
  {
    asked: ['怎么兑换商品？', 'How do I exchange eggs for goods?'],
    named:
      /怎么.{0,4}(?:兑换|换(?:商品|东西|礼品|礼物))|(?:商品|东西|礼品).{0,3}怎么[兑换]|金蛋.{0,4}(?:能|可以|怎么)[兑换花用]|(?:redeem|exchange|spend).{0,20}(?:eggs|points|goods)|how do i redeem/,
    unless: /钱|提现|取消|money|cash|cancel/,
    about: /兑换|exchange|redeem/,
    answer: [
      '打开“兑换”，挑好商品，选规格和地址，确认后就会扣金蛋。还没有发货都能取消，金蛋全数退回。',
      'Open "Exchange", choose a product, its variant and your address, and confirm. Until it is shipped you can cancel and get every egg back.',
    ],
    page: page('tab-exchange/index', '去兑换', 'Open Exchange'),
  },
  {
    asked: ['怎么注销账号？', 'How do I close my account?'],
    named: /注销|(?:删除?|关闭).{0,4}[账帐][号户]|(?:delete|close|remove).{0,8}account/,
    about: /[账帐][号户]|account/,
    answer: [
      '在“隐私设置”里点“注销账号”。注销后，金蛋、订单和动态都没有了；完成的日期会告诉你，在那之前可以撤回。',
      'Tap "Delete account" in the privacy settings. Your gold eggs, orders and posts will be gone. You are told the day, and can change your mind until then.',
    ],
    page: page('user/privacy', '隐私设置', 'Privacy settings'),
  },
  {
    asked: ['怎么联系人工客服？', 'How do I reach a person?'],
    named:
      /人工|真人|[找打].{0,3}客服|联系.{0,3}(?:客服|你们)|客服.{0,4}(?:电话|在哪|怎么)|投诉|(?:talk|speak|chat).{0,10}(?:human|person|someone|agent)|customer service|contact (?:you|us|support)|reach a person|real person/,
    answer: ['把问题写给我们，会有人看。', 'Write to us, and somebody will read it.'],
    page: PEOPLE,
  },
  {
    asked: ['怎么关掉通知？', 'How do I turn off notifications?'],
    named:
      /(?:[关开]|屏蔽|设置).{0,4}(?:通知|推送|提醒)|(?:通知|推送|消息|提醒).{0,4}(?:太多|怎么关|关掉|关闭)|(?:turn o|mute|stop|disable).{0,12}(?:notif|push|messages)|notification settings/,
    about: /通知|推送|notif/,
    answer: ['每一类通知都可以单独开关。', 'Each kind of notification has a switch of its own.'],
    page: page('user/notification/settings', '通知设置', 'Notification settings'),
  },
  {
    asked: ['怎么换语言？', 'How do I change the language?'],
    named:
      /(?:[换改切]|设置|调成?|变成).{0,5}(?:语言|英[文语]|中文)|(?:语言|英[文语]版?|中文版?).{0,4}(?:在哪|怎么|[换改切]|设置)|有.{0,3}英[文语]|(?:change|switch|set|use).{0,20}(?:language|english|chinese)|language settings|(?:app|it) in (?:english|chinese)/,
    about: /语言|英[文语]|language/,
    answer: [
      '在“外观与语言”里选，有简体中文和英文。商家和别人写的话，还是原来的样子。',
      'Choose English or Chinese under "Appearance and language". What shops and people write stays as it is.',
    ],
    page: LOOKS,
  },
  {
    asked: ['怎么打开深色模式？', 'How do I turn on dark mode?'],
    named:
      /(?:深色|暗[黑色]|黑[暗夜]|夜间|护眼)(?:模式|外观|主题|界面)|(?:[换改]|设置).{0,5}(?:主题色?|外观)|(?:屏幕|界面|页面).{0,4}(?:太亮|刺眼)|(?:dark|night) (?:mode|theme)|(?:change|switch).{0,10}(?:theme|appearance)/,
    about: /深色|主题|外观|\bdark\b|theme/,
    answer: [
      '在“外观与语言”里选“深色”，也可以让它跟着手机变。',
      'Choose "Dark" under "Appearance and language", or let the app follow your phone.',
    ],
    page: LOOKS,
  },
  {
    asked: ['怎么退出登录？', 'How do I log out?'],
    named:
      /退出.{0,4}(?:登[录陆]|[账帐][号户])|登出|(?:[换切]|切换|换个).{0,3}[账帐][号户]|\blog(?:ging)? ?out\b|sign out|(?:switch|change|another) accounts?\b/,
    unless: /自动|总是|老是|突然|为什么|\bwhy\b|keeps?\b/,
    about: /退出|登出|log(?:ged)? ?out/,
    answer: [
      '在“设置”的最下面点“退出登录”。账号和金蛋都会留着，下次登录还在。',
      'Tap "Log out" at the end of the settings. Your account and your gold eggs stay, ready for the next time.',
    ],
    page: page('user/settings', '打开设置', 'Open the settings'),
  },
  {
    asked: ['怎么预约门店？', 'How do I book a table?'],
    named:
      /预约|预定|订[座位桌]|订.{0,3}(?:包[间厢]|座位|位子)|排队|取号|\bbook (?:an?|my|the) (?:table|seat|room|visit)|\bbookings?\b|\breservations?\b|reserve an? |queue number/,
    unless: /试用|场地|球场|活动|回收|上门|trial|court|venue|event|pick ?up/,
    about: /预约|booking|reserv/,
    answer: [
      '在“预约排队”里选好门店，就能订位子，也能先取一个号。你的预约和排队号也在那里看，不去了可以取消。',
      'Choose a store under "Bookings" to book a table or take a queue number. Yours are shown there too, and can be cancelled.',
    ],
    page: page('tab-booking/index', '预约排队', 'Bookings'),
  },
  {
    asked: ['怎么成为达人？', 'How do I become a creator?'],
    named: /(?:成为|[当做]|申请).{0,3}达人|达人.{0,3}(?:申请|怎么[当做])|(?:become|apply).{0,12}creator/,
    about: /达人|creator/,
    answer: ['在申请页填写资料，结果会用消息告诉你。', 'Fill in the application. A message tells you what comes of it.'],
    page: page('daren/apply', '申请成为达人', 'Apply'),
  },
  {
    asked: ['附近有哪些门店？', 'Which stores are near me?'],
    named: /附近.{0,6}(?:门店|店铺|店$)|门店.{0,3}(?:在哪|哪里)|(?:stores?|shops?).{0,6}near|near(?:by|est) (?:stores?|shops?)/,
    about: /门店|附近|stores?\b|nearby/,
    answer: ['门店都在这里，点开就能看到地址和营业时间。', 'All stores are here, with their addresses and hours.'],
    page: page('square/stores', '看看门店', 'See the stores'),
  },
  {
    asked: ['怎么修改个人资料？', 'How do I edit my profile?'],
    named:
      /(?:[改换]|编辑|设置).{0,5}(?:头像|昵称|名字|资料|生日)|(?:头像|昵称|资料|生日).{0,3}怎么[改换]|(?:change|edit|update).{0,8}(?:profile|photo|avatar|nickname|name|birthday)/,
    unless: /实名|real name/,
    about: /资料|头像|昵称|profile/,
    answer: ['头像、昵称和生日都在“个人资料”里改。', 'Photo, name and birthday are all in your profile.'],
    page: page('user/profile', '个人资料', 'My profile'),
  },
  {
    asked: ['忘记密码怎么办？', 'I forgot my password'],
    named: /(?:忘|找回|重置|[改换]).{0,5}密码|密码.{0,4}(?:忘|[改换]|找回|重置)|(?:forg[eo]t|reset|change|lost).{0,10}password/,
    unless: /支付|pay/,
    about: /密码|登录|password|log ?in/,
    answer: [
      '登录时可以用短信验证码，不用密码。新密码在这里设。',
      'You can log in with a code by SMS instead. A new password is set here.',
    ],
    page: page('user/password', '设置密码', 'Set a password'),
  },
  {
    asked: ['支付密码怎么设置？', 'How do I set a payment password?'],
    named: /支付密码|payment password/,
    about: /密码|password/,
    answer: ['提现时要用支付密码，在这里设置或修改。', 'It is needed for withdrawals. Set or change it here.'],
    page: page('account-security/pay-password', '支付密码', 'Payment password'),
  },
  {
    asked: ['商家怎么发布任务？', 'How does a shop publish a task?'],
    named: /(?:发布?|创建).{0,8}任务|(?:publish|create).{0,10}task/,
    about: /商家|顾客|营销|marketing|customers/,
    answer: [
      '商家在这里发布任务：选好种类，写明步骤和奖励。',
      'Shops publish tasks here: choose a kind, then add the steps and the reward.',
    ],
    page: page('merchant/task-wizard', '发布任务', 'Publish a task'),
  },
  {
    asked: ['能帮我写商品文案吗？', 'Can you write copy for a product?'],
    named: /写.{0,8}(?:文案|标题|海报|商品介绍)|write.{0,16}(?:copy|headline|poster)/,
    about: /文案|营销|marketing/,
    answer: [
      '营销助手可以：填上商品和卖点，就有一份草稿。',
      'The marketing assistant can: give it the product and its selling points, and you get a draft.',
    ],
    page: page('ai/marketing-assistant/marketing-assistant', '营销助手', 'Marketing assistant'),
  },
]

/** Asked about things that are known, but not answered by what is known of them. */
export const UNTOLD = /运费|邮费|快递费|谁出|发票|开票|invoice|shipping (?:cost|fee)|postage|who pays/
