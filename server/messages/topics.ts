/** What the assistant can answer about messages and help. */
import { page, PEOPLE } from './assistant-topic'
import { LEAST_LEVEL_NAME } from '../eggs/given-eggs'
import { defineFamily } from '../family'
import { inEnglish } from '../translation'

export default defineFamily({
  topics: [
    {
      place: 140,
      asked: ['金蛋红包怎么用？', 'How do egg packets work?'],
      named: /红包|packet|red envelope/,
      unless: /红包雨|红包券/,
      answer: [
        `升到${LEAST_LEVEL_NAME}以后，在和好友的私信里可以发金蛋红包，对方点一下就领到。24 小时没有领，金蛋会退回给发的人。`,
        `From ${inEnglish(LEAST_LEVEL_NAME)} on, send one in a chat with a friend, who collects it with a tap. After 24 hours without that, the gold eggs go back to the giver.`,
      ],
      page: page('user/message/index', '打开消息', 'Open messages'),
    },
    {
      place: 270,
      asked: ['怎么联系人工客服？', 'How do I reach a person?'],
      named:
        /人工|真人|[找打].{0,3}客服|联系.{0,3}(?:客服|你们)|客服.{0,4}(?:电话|在哪|怎么)|投诉|(?:talk|speak|chat).{0,10}(?:human|person|someone|agent)|customer service|contact (?:you|us|support)|reach a person|real person/,
      answer: ['把问题写给我们，会有人看。', 'Write to us, and somebody will read it.'],
      page: PEOPLE,
    },
    {
      place: 280,
      asked: ['怎么关掉通知？', 'How do I turn off notifications?'],
      named:
        /(?:[关开]|屏蔽|设置).{0,4}(?:通知|推送|提醒)|(?:通知|推送|消息|提醒).{0,4}(?:太多|怎么关|关掉|关闭)|(?:turn o|mute|stop|disable).{0,12}(?:notif|push|messages)|notification settings/,
      about: /通知|推送|notif/,
      answer: ['每一类通知都可以单独开关。', 'Each kind of notification has a switch of its own.'],
      page: page('user/notification/settings', '通知设置', 'Notification settings'),
    },
  ],
})
