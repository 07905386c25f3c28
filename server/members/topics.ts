/** What the assistant can answer about accounts. */
import { INVITE_REWARD } from '@/api/codes/invites'
import { page } from '../messages/assistant-topic'
import { defineFamily } from '../family'

const LOOKS = page('user/personalization', '外观与语言', 'Appearance and language')

export default defineFamily({
  topics: [
    {
      place: 70,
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
      place: 110,
      asked: ['怎么实名认证？', 'How do I verify my real name?'],
      named: /实名|身份(?:认证|验证)|real[ -]?name|verify my (?:identity|id\b)|identity (?:check|verification)/,
      about: /认证|身份|verif|identity/,
      answer: [
        '填写姓名和身份证号，通过后会有消息告诉你。',
        'Enter your name and your ID number. A message tells you once it is approved.',
      ],
      page: page('user/realname', '去实名认证', 'Verify my name'),
    },
    {
      place: 120,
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
      place: 130,
      asked: ['怎么邀请好友？', 'How do I invite friends?'],
      named: /邀请|拉新|invit|refer a friend/,
      unless: /达人|店员|员工|creator|staff/,
      answer: [
        `把你的邀请链接发给好友。对方注册后完成第一个平台任务（登录不算），你得 ${INVITE_REWARD.task} 枚金蛋；第一次兑换过了退货期，再得 ${INVITE_REWARD.exchange} 枚。`,
        `Send friends your link. You get ${INVITE_REWARD.task} gold eggs for the first platform task of each who joins (logging in doesn't count), and ${INVITE_REWARD.exchange} for their first exchange once it can no longer be returned.`,
      ],
      page: page('user/invite', '邀请好友', 'Invite friends'),
    },
    {
      place: 260,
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
      place: 290,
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
      place: 300,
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
      place: 310,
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
      place: 350,
      asked: ['怎么修改个人资料？', 'How do I edit my profile?'],
      named:
        /(?:[改换]|编辑|设置).{0,5}(?:头像|昵称|名字|资料|生日)|(?:头像|昵称|资料|生日).{0,3}怎么[改换]|(?:change|edit|update).{0,8}(?:profile|photo|avatar|nickname|name|birthday)/,
      unless: /实名|real name/,
      about: /资料|头像|昵称|profile/,
      answer: ['头像、昵称和生日都在“个人资料”里改。', 'Photo, name and birthday are all in your profile.'],
      page: page('user/profile', '个人资料', 'My profile'),
    },
    {
      place: 360,
      asked: ['忘记密码怎么办？', 'I forgot my password'],
      named: /(?:忘|找回|重置|[改换]).{0,5}密码|密码.{0,4}(?:忘|[改换]|找回|重置)|(?:forg[eo]t|reset|change|lost).{0,10}password/,
      unless: /支付|pay/,
      about: /密码|登录|password|log ?in/,
      answer: [
        '登录时可以用短信验证码，不用密码。在这里改密码，要先输入当前密码。',
        'You can log in with a code by SMS instead. Changing the password here takes the current one.',
      ],
      page: page('user/password', '修改密码', 'Change my password'),
    },
    {
      place: 370,
      asked: ['支付密码怎么设置？', 'How do I set a payment password?'],
      named: /支付密码|payment password/,
      about: /密码|password/,
      answer: ['提现时要用支付密码，在这里设置或修改。', 'It is needed for withdrawals. Set or change it here.'],
      page: page('account-security/pay-password', '支付密码', 'Payment password'),
    },
  ],
})
