/** What the assistant can answer about sport. */
import { page } from '../messages/assistant-topic'
import { defineFamily } from '../family'

export default defineFamily({
  topics: [
    {
      place: 400,
      asked: ['怎么参加运动挑战？', 'How do I join a challenge?'],
      named: /(?:运动|骑行|跑步|徒步|走路).{0,3}挑战|挑战.{0,4}(?:怎么|在哪|哪里|报名)|\bchallenges?\b/,
      unless: /游戏|店|\bgames?\b|\bshop/,
      about: /挑战|骑行|跑步|\bride|\brun/,
      answer: [
        '打开“运动挑战”，挑一个报名，再从它的页面开始记录骑行：这样记下的里程才算数。',
        'Open "Challenges", sign up for one, and start recording your ride from its page: only then it counts.',
      ],
      page: page('challenge/list', '运动挑战', 'Challenges'),
    },
    {
      place: 410,
      asked: ['怎么在运动地图上圈地？', 'How do I claim ground on the sport map?'],
      named: /圈地|占地|占领|地盘|运动(?:地图|轨迹)|(?:claim|win).{0,8}ground|sport map/,
      answer: [
        '记录一次走路、跑步或骑行，绕一圈回到起点，圈里的地就是你的。',
        'Record a walk, run or ride and end where you began: the ground inside is yours.',
      ],
      page: page('territory/map', '运动地图', 'My ground'),
    },
    {
      place: 420,
      asked: ['怎么同步步数？', 'How do I sync my steps?'],
      named: /步数|微信运动|\bsteps\b.{0,10}(?:count|sync|walk)|(?:sync|count).{0,10}\bsteps\b/,
      answer: [
        '步数来自微信运动：在微信小程序里打开“步数同步”，点一下就好。',
        'Steps come from WeChat. Open "Step sync" in the WeChat mini program, and tap once.',
      ],
      page: page('step-sync/index', '步数同步', 'Step sync'),
    },
  ],
})
