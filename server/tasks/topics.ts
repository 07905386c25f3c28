/** What the assistant can answer about tasks. */
import type { TextPair } from '@/utils/i18n'
import { TASK_STATUS } from '@/api/codes/task'
import { type Asker, page } from '../messages/assistant-topic'
import { defineFamily } from '../family'
import { inEnglish } from '../translation'
import { BASE_REWARD, MAKEUP } from './signin'

const MY_TASKS = page('task/my-tasks', '我的任务', 'My tasks')
const MOST_NAMED = 3

function ownTasks({ db, memberId }: Asker): TextPair {
  const rows = db.all<{ title: string; reward: number; status: number }>(
    `SELECT t.title, t.reward, p.status FROM participation p JOIN task t ON t.id = p.task_id
    WHERE p.member_id = :memberId AND p.status IN (${TASK_STATUS.joined}, ${TASK_STATUS.claimable}) ORDER BY p.changed_at DESC`,
    { memberId },
  )
  const [done, open] = [TASK_STATUS.claimable, TASK_STATUS.joined].map((status) => rows.filter((row) => row.status === status))
  if (!rows.length) return ['你手上没有任务。打开“任务”，挑一个就能开始。', 'You have no tasks right now. Open "Tasks" and choose one.']
  const names = (list: typeof rows, language: 0 | 1) =>
    list
      .slice(0, MOST_NAMED)
      .map(({ title }) => (language ? `"${inEnglish(title)}"` : `“${title}”`))
      .join(language ? ', ' : '、')
  return [
    [
      done!.length && `${done!.length} 个奖励等你领取：${names(done!, 0)}。`,
      open!.length && `${open!.length} 个任务在进行：${names(open!, 0)}。`,
    ]
      .filter(Boolean)
      .join('\n'),
    [
      done!.length && `To collect: ${names(done!, 1)} (${done!.length}).`,
      open!.length && `Under way: ${names(open!, 1)} (${open!.length}).`,
    ]
      .filter(Boolean)
      .join('\n'),
  ]
}

export default defineFamily({
  topics: [
    {
      place: 10,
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
      place: 20,
      asked: ['漏签了怎么补？', 'How do I make up a missed day?'],
      named: /补签|漏签|[忘断没漏].{0,3}签到?|签到.{0,4}[断忘漏]|(?:miss|make up).{0,16}(?:day|check[ -]?in)|streak/,
      answer: [
        `最近 ${MAKEUP.days} 天漏掉的可以补签，每次 ${MAKEUP.cost} 枚金蛋，每月最多 ${MAKEUP.perMonth} 次。`,
        `A day missed within the last ${MAKEUP.days} can be made up for ${MAKEUP.cost} gold eggs, up to ${MAKEUP.perMonth} times a month.`,
      ],
      page: page('ai/signin/makeup', '去补签', 'Make up a day'),
    },
    {
      place: 150,
      asked: ['我的任务做到哪了？', 'How are my tasks going?'],
      named: /我的任务|任务.{0,4}(?:到哪|进度)|奖励.{0,4}没领|没领.{0,4}奖励|my tasks|rewards? (?:is|are) waiting|which rewards/,
      unless: /取消|放弃|通过|拒|驳回|cancel|reject|refuse|approved/,
      about: /任务|task/,
      answer: ownTasks,
      page: MY_TASKS,
    },
    {
      place: 160,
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
      place: 170,
      asked: ['怎么参加任务？', 'How do I join a task?'],
      named:
        /怎么.{0,3}(?:参加|[做接找]|领取?).{0,3}任务(?!.{0,3}(?:奖励|金蛋))|哪些任务.{0,4}(?:我能|可以|能做)|有什么任务|how.{0,12}(?:join|do|start|find).{0,6}tasks?|how do tasks work/,
      unless: /我的|发布|my tasks/,
      about: /任务|task/,
      answer: [
        '打开“任务”，挑一个点进去领取，照着步骤做完，再回来提交或核验。',
        'Open "Tasks", choose one and join it. Follow its steps, then come back to hand it in.',
      ],
      page: page('tab-task/index', '去看任务', 'See the tasks'),
    },
    {
      place: 180,
      asked: ['任务的金蛋怎么领？', 'How do I collect the reward of a task?'],
      named: /怎么领.{0,6}(?:奖励|金蛋)|(?:奖励|金蛋).{0,3}(?:怎么|在哪|去哪|哪里).{0,2}领|(?:collect|claim).{0,16}(?:reward|eggs)/,
      unless: /红包|packet/,
      answer: [
        '任务通过后，金蛋自动到账。“我的任务”的“待领取”里有的，点一下领取。',
        'Once a task is approved, its eggs arrive by themselves. What stands under "To collect" in "My tasks" waits for a tap.',
      ],
      page: MY_TASKS,
    },
  ],
})
