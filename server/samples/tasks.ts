/** Tasks of every kind, and how far the sample members are with them. */
import { HOUR } from '../time'
import type { OpeningBooking } from '../family'
import { TASK_STATUS } from '@/api/codes/task'
import { brandOwner } from './brands'
import { SAMPLE_CREATOR_TASKS } from './creator-tasks'
import { SAMPLE_CREATORS, SAMPLE_MEMBERS } from './members'
import { MERCHANT_RECORDS, MERCHANT_STEPS } from './merchant-tasks'
import type { SampleTask } from './task'

/**
 * Holds what task() has a default for. The eight names left out are parameters of task() itself,
 * so an `extra` written in place cannot overwrite the id, or the path that is built for the cover.
 * A required field added to SampleTask turns up here by itself, as optional, and task() then needs
 * a default for it before its result is a whole SampleTask again.
 */
type Extra = Partial<Omit<SampleTask, 'id' | 'brand' | 'type' | 'title' | 'description' | 'reward' | 'verify' | 'cover'>>
/**
 * Spreads `extra` last, so whatever it names wins over the defaults above it; without it a task is
 * done once, by one action, and pays eggs. A cover with a slash is a path below the images:
 * 'products/cups' becomes /static/images/products/cups.png. One without a slash is a short name
 * among the task covers: 'coffee' becomes /static/images/covers/task-coffee.png. The empty lists
 * are made anew on each call, but a list handed in through `extra` is kept as it is and may be
 * shared with other tasks.
 */
const task = (
  id: number,
  brand: number,
  type: string,
  title: string,
  reward: number,
  verify: string,
  cover: string,
  description: string,
  extra: Extra = {},
): SampleTask => ({
  id,
  brand,
  type,
  title,
  description,
  reward,
  verify,
  cover: `/static/images/${cover.includes('/') ? cover : `covers/task-${cover}`}.png`,
  period: 'once',
  target: 1,
  action: '',
  stay: 0,
  url: '',
  quota: 0,
  taken: 0,
  level: 0,
  days: 0,
  tags: [],
  steps: [],
  coin: 'eggs',
  ...extra,
})

/**
 * The id given here has to repeat the `brand` of the task, since nothing derives one from the
 * other. Tasks of type 'follow' write it a third time, in their action: task 13 has brand 1,
 * 'follow:brand:1' and brandPage(1). Change all of them together.
 */
const brandPage = (id: number) => `/pages/venue/brand/index?id=${id}`
const COMMUNITY = '/pages/tab-community/index'
/**
 * Several tasks hold this very array, so changing it in place would change the steps of all of
 * them. Task 23 takes only the first entry and goes on with steps of its own; the claiming of the
 * task must therefore stay in front, and a step put before it would show up there as well.
 */
const STORE_STEPS: SampleTask['steps'] = [
  ['领取任务', '名额为你保留 24 小时'],
  ['到店消费', '付款时出示会员码，店员会确认'],
  ['拍照上传', '拍到杯子或袋子就行，通常 10 分钟内审核完'],
]

/**
 * Creator tasks get this list when brandOwner() finds nobody for their brand. For the others
 * SEEN_BY_MERCHANT keeps the first two steps and takes its ending from the third step on of
 * MERCHANT_STEPS. Both cuts go by position, so a step inserted or moved here also changes what
 * those tasks show, and the last step must stay the third.
 */
const CREATOR_STEPS: SampleTask['steps'] = [
  ['领取任务', '名额为你保留到任务结束'],
  ['完成创作', '按要求发布到指定的平台'],
  ['交上作品', '链接或截图都可以，通常 10 分钟内审核完'],
]

/** Where people decide, nobody can promise ten minutes. */
const SEEN_BY_MERCHANT = [...CREATOR_STEPS.slice(0, 2), ...MERCHANT_STEPS.slice(2)]

/**
 * Records point at these tasks by id, and taskBookings takes the first task that matches, so an id
 * must be unique, also among the creator tasks spread in at the end. Some ids are repeated by
 * hand: FIRST_STEPS names 10, 11 and 12, BEGUN names 30, 23, 15 and 16, and the url of task 36
 * carries both its id and its target of 10000. `taken` is written down as well and not counted
 * from the records: task 1 says 162, far more than the sample members could account for.
 */
export const SAMPLE_TASKS = [
  task(1, 1, 'store_visit', '喝一杯桂花拿铁，拍张照片', 60, 'screenshot_ocr', 'coffee', '到任一家慢渡咖啡点一杯桂花拿铁，拍一张照片。', {
    quota: 200,
    taken: 162,
    days: 2,
    tags: ['hot', 'recommend'],
    steps: STORE_STEPS,
  }),
  task(2, 2, 'browse', '看一看新出炉的面包', 8, 'browse_auto', 'bread', '在麦口袋的主页停留 30 秒。', {
    period: 'daily',
    stay: 30,
    url: brandPage(2),
    tags: ['hot'],
  }),
  task(3, 0, 'content', '发一张今天的街景', 12, 'post_auto', 'street', '在社区发一张照片，写一句话就好。', {
    period: 'daily',
    action: 'photo',
    url: COMMUNITY,
  }),
  task(4, 0, 'signin', '签到后再得一份', 5, 'signin_auto', 'signin', '今天签到一次就完成。', {
    period: 'daily',
    action: 'signin',
    url: '/pages/ai/signin/index',
  }),
  task(5, 3, 'content', '给折角书店写一句推荐', 30, 'screenshot_ocr', 'covers/post-books', '写下你在折角书店遇见的一本书，附一张照片。', {
    quota: 300,
    taken: 214,
    days: 9,
    tags: ['recommend'],
  }),
  task(6, 0, 'browse', '看看今天有什么券', 10, 'browse_auto', 'review', '在领券中心停留 20 秒，喜欢的顺手领走。', {
    period: 'daily',
    stay: 20,
    url: '/pages/exchange/coupon/index',
  }),
  task(7, 0, 'browse', '翻一翻大家都在换什么', 6, 'browse_auto', 'products/teapot-close', '在好物热榜停留 15 秒。', {
    period: 'daily',
    stay: 15,
    url: '/pages/exchange/hot-rank',
    tags: ['new'],
  }),
  task(8, 0, 'content', '这周记下 3 个瞬间', 25, 'post_auto', 'street', '在社区发 3 次照片，哪天都行。', {
    period: 'weekly',
    target: 3,
    action: 'photo',
    url: COMMUNITY,
  }),
  task(9, 0, 'share', '把 Pembrik 分享给一位朋友', 20, 'share_verify', 'share', '分享任意一个任务给好友。', {
    period: 'weekly',
    action: 'share',
  }),
  task(10, 0, 'profile', '完善个人资料', 50, 'profile_auto', 'profile', '填好头像、昵称和手机号。', {
    url: '/pages/user/profile',
    tags: ['newbie'],
  }),
  task(11, 0, 'realname', '完成实名认证', 80, 'realname_auto', 'profile', '通过实名认证后就能提现。', {
    url: '/pages/user/realname',
    tags: ['newbie'],
  }),
  task(12, 0, 'login', '第一次来坐坐', 20, 'login_auto', 'profile', '登录就算完成。', { url: 'native://login-verify', tags: ['newbie'] }),
  task(13, 1, 'follow', '收藏慢渡咖啡', 15, 'brand_collect', 'products/drip-close', '在慢渡咖啡的主页点「关注」。', {
    action: 'follow:brand:1',
    url: brandPage(1),
  }),
  task(14, 7, 'follow', '收藏一盏茶社', 15, 'brand_collect', 'products/tea-close', '在一盏茶社的主页点「关注」。', {
    action: 'follow:brand:7',
    url: brandPage(7),
    tags: ['new'],
  }),
  task(15, 3, 'store_visit', '到折角书店坐一会儿', 40, 'screenshot_ocr', 'book', '找个靠窗的位子，拍下你正在读的那一页。', {
    quota: 120,
    taken: 45,
    days: 20,
    steps: STORE_STEPS,
  }),
  task(
    16,
    13,
    'dianping',
    '写一条真实的汤圆评价',
    50,
    'screenshot_ocr',
    'products/tangyuan',
    '吃过再写，好坏都可以说。上传评价截图或链接。',
    {
      action: 'review:brand:13',
      quota: 100,
      taken: 63,
      days: 12,
    },
  ),
  task(17, 11, 'survey', '下一部老电影你来选', 18, 'survey_review', 'survey', '回答 3 个小问题。', {
    action: 'survey:1',
    url: '/pages/task/survey?id=1',
    days: 5,
    tags: ['new'],
  }),
  task(18, 0, 'ad', '看一段小视频', 10, 'ad_reward_auto', 'video', '完整看完 3 段视频，得广告币。', {
    period: 'daily',
    target: 3,
    coin: 'ad',
  }),
  task(19, 5, 'browse', '认识一种好养的植物', 8, 'browse_auto', 'products/succulent-close', '在窗台植物的主页停留 15 秒。', {
    stay: 15,
    url: brandPage(5),
  }),
  task(20, 9, 'browse', '看看这周的新本子', 8, 'browse_auto', 'products/notebook-close', '在纸飞机文具的主页停留 15 秒。', {
    stay: 15,
    url: brandPage(9),
    days: 6,
  }),
  task(
    21,
    4,
    'store_visit',
    '摸一摸刚出窑的杯子',
    70,
    'screenshot_ocr',
    'products/cups-close',
    '到小河粗陶工作室，和喜欢的杯子合一张影。',
    {
      quota: 40,
      taken: 40,
      days: 15,
      steps: MERCHANT_STEPS,
    },
  ),
  task(22, 7, 'store_visit', '后院喝一盏龙井', 120, 'screenshot_ocr', 'products/cups', '点一盏龙井，坐满半小时。', {
    quota: 60,
    taken: 18,
    level: 4,
    days: 30,
    tags: ['recommend'],
    steps: MERCHANT_STEPS,
  }),
  task(23, 10, 'store_visit', '沿江骑行 10 公里', 200, 'screenshot_ocr', 'walk', '租一辆车，骑到奥体再回来，上传轨迹截图。', {
    quota: 50,
    taken: 22,
    days: 25,
    tags: ['hot'],
    steps: [
      STORE_STEPS[0]!,
      ['租一辆车', '出示会员码，头盔免费'],
      ['骑满 10 公里', '沿江都是专用道'],
      ['上传轨迹', '任何骑行软件的截图都可以'],
    ],
  }),
  task(24, 8, 'store_visit', '吃一碗杨梅冰', 45, 'screenshot_ocr', 'covers/brand-yeguo', '杨梅季限定。', {
    quota: 150,
    taken: 150,
    days: -3,
    steps: STORE_STEPS,
  }),
  task(25, 14, 'store_visit', '周日木工课', 90, 'screenshot_ocr', 'products/blocks-close', '带孩子来做一只小板凳。', {
    quota: 24,
    taken: 9,
    days: 11,
    tags: ['new'],
    steps: STORE_STEPS,
  }),
  task(
    26,
    0,
    'exchange',
    '到商城换一件好物',
    30,
    'exchange_auto',
    'products/mug-parcel',
    '用金蛋还是用钱都行，寄出或用掉后金蛋自己到账。',
    {
      period: 'weekly',
      action: 'exchange',
      url: '/pages/tab-exchange/index',
    },
  ),
  task(27, 6, 'browse', '下雨前看一眼新伞', 8, 'browse_auto', 'products/umbrella-close', '在晴雨伞铺的主页停留 15 秒。', {
    period: 'weekly',
    stay: 15,
    url: brandPage(6),
  }),
  task(28, 3, 'follow', '收藏折角书店', 15, 'brand_collect', 'products/bookbag-close', '在折角书店的主页点「关注」。', {
    action: 'follow:brand:3',
    url: brandPage(3),
  }),
  task(29, 0, 'browse', '逛一逛兑换商城', 5, 'browse_auto', 'products/headphones-close', '在兑换页停留 15 秒，看看攒够了能换什么。', {
    stay: 15,
    url: '/pages/tab-exchange/index',
    tags: ['newbie'],
  }),
  task(30, 2, 'store_visit', '带走一只乡村面包', 40, 'screenshot_ocr', 'bread', '买一只乡村面包，拍下切开的样子。', {
    quota: 180,
    taken: 77,
    days: 8,
    steps: STORE_STEPS,
  }),
  task(31, 0, 'game', '玩一局小游戏', 8, 'game_auto', 'game', '大厅里任选一个，玩完一局就完成。', {
    period: 'daily',
    action: 'game',
    url: '/pages/game/index',
    tags: ['hot'],
  }),
  task(32, 0, 'game', '连连看玩满 5 局', 20, 'game_auto', 'game', '这周玩完 5 局连连看，哪天都行。', {
    period: 'weekly',
    target: 5,
    action: 'game:link_game',
    url: '/pages/game/detail?id=link_game',
  }),
  task(
    33,
    7,
    'content',
    '写一写你喝到的茶',
    45,
    'screenshot_ocr',
    'products/tea-parcel',
    '哪一款都行，说说香气和心情，配上自己拍的照片。',
    {
      quota: 80,
      taken: 12,
      days: 21,
      steps: MERCHANT_STEPS,
    },
  ),
  task(34, 7, 'dianping', '说说在茶社的半小时', 35, 'screenshot_ocr', 'products/tea', '喝过再写，好坏都可以说。上传评价的截图。', {
    quota: 60,
    taken: 9,
    days: 16,
    steps: MERCHANT_STEPS,
  }),
  task(35, 4, 'store_checkin', '来工作室看一次开窑', 55, 'screenshot_ocr', 'checkin', '每周六下午开窑，拍下你最喜欢的那一件。', {
    quota: 30,
    taken: 6,
    days: 18,
    steps: MERCHANT_STEPS,
  }),
  task(36, 0, 'steps', '今天走满一万步', 10, 'step_auto', 'walk', '走够了，把微信运动的步数同步过来就完成。', {
    period: 'daily',
    target: 10_000,
    url: '/pages/step-sync/index?task_id=36&target_steps=10000',
  }),
  task(37, 2, 'member', '加入麦口袋会员', 15, 'join_membership', 'products/toast-close', '免费加入，不用办卡。', {
    action: 'member:brand:2',
    url: '/pages/venue/brand/member?brand_id=2',
    tags: ['new'],
  }),
  ...SAMPLE_CREATOR_TASKS.map(({ id, brand, title, reward, cover, description, quota, taken, days }) =>
    task(id, brand, 'content', title, reward, 'screenshot_ocr', cover, description, {
      quota,
      taken,
      days,
      steps: brandOwner(brand) ? SEEN_BY_MERCHANT : CREATOR_STEPS,
    }),
  ),
]

/** Who has been here for long took the first steps on their first day. */
const FIRST_STEPS = [2, 3, 4, 5, 6, 7, 8, 10, 11].flatMap((member) =>
  [10, ...(member === 6 ? [] : [12]), ...(SAMPLE_CREATORS.includes(member) ? [11] : [])].map((task): SampleRecord => [
    300 + member * 3 + (task % 3),
    member,
    task,
    4,
    (SAMPLE_MEMBERS[member - 1]!.days - 1) * 24,
  ]),
)

/** [id, member, task, status, hours ago]; the numbers of the statuses stand in tasks/tasks. */
type SampleRecord = [id: number, member: number, task: number, status: number, hours: number]
/**
 * Ids must not meet across the lists joined here. FIRST_STEPS computes 300 + member * 3 + task %
 * 3: tasks 12, 10 and 11 leave 0, 1 and 2, so member 2 gets ids from 306 to 308 and the highest
 * possible, for member 11, is 335. The rows by hand use 1 to 42, and recordsAfter adds 91 to 94.
 * FIRST_STEPS leaves out member 1, whose beginnings are rows 1 and 2, and the login of member 6,
 * which is row 36; adding either there would give the same task twice.
 */
export const SAMPLE_RECORDS: SampleRecord[] = [
  ...FIRST_STEPS,
  [1, 1, 12, 11, 125 * 24],
  [2, 1, 10, 11, 124 * 24],
  [3, 1, 29, 4, 120 * 24],
  [4, 1, 13, 11, 90 * 24],
  [5, 1, 24, 11, 40 * 24],
  [6, 1, 5, 11, 50],
  [7, 1, 19, 4, 30],
  [8, 1, 16, 5, 60],
  [9, 1, 23, 2, 20],
  [10, 1, 30, 3, 26],
  [11, 1, 20, 4, 5],
  [12, 1, 15, 1, 4],
  [13, 1, 31, 12, 3 * 24],
  [14, 2, 1, 11, 70],
  [15, 2, 23, 11, 100],
  [16, 2, 22, 11, 300],
  [17, 2, 30, 11, 20],
  [18, 3, 1, 11, 30],
  [19, 3, 22, 11, 200],
  [20, 3, 16, 11, 90],
  [21, 4, 1, 11, 15],
  [22, 4, 5, 11, 48],
  [23, 4, 25, 4, 6],
  [24, 5, 23, 11, 150],
  [25, 5, 15, 11, 44],
  [26, 6, 5, 11, 33],
  [27, 10, 22, 2, 10],
  [28, 8, 15, 11, 18],
  [29, 10, 1, 1, 3],
  [30, 11, 22, 11, 260],
  [31, 11, 1, 11, 28],
  [32, 11, 30, 11, 52],
  [33, 1, 6, 4, 2],
  [34, 1, 9, 1, 0],
  [35, 1, 18, 1, 0],
  [36, 6, 12, 11, 94 * 24],
  [37, 2, 202, 1, 20],
  [38, 2, 206, 2, 9],
  [39, 2, 204, 4, 3],
  [40, 2, 208, 11, 6],
  [41, 2, 210, 12, 90],
  [42, 3, 201, 1, 12],
  ...MERCHANT_RECORDS,
]

/** What several begin at the same time: each week it is something else. */
const BEGUN = [30, 23, 15, 16]
/**
 * Puts four fresh records behind the fixed ones and returns a new array, so SAMPLE_RECORDS stays
 * as it is. The task goes round with the weeks: week 0 gives task 30, week 1 task 23, week 3 task
 * 16, and week 4 task 30 again. `weeks` must be a whole number from 0 up, as other values find no
 * entry in BEGUN and the `!` hides that from the type check. The ids 91 to 94 are the same in
 * every week; the members began 3, 7, 11 and 15 hours ago.
 */
export const recordsAfter = (weeks: number): SampleRecord[] => [
  ...SAMPLE_RECORDS,
  ...[4, 7, 9, 10].map((member, at): SampleRecord => [91 + at, member, BEGUN[weeks % BEGUN.length]!, TASK_STATUS.joined, 3 + 4 * at]),
]

/**
 * Turns finished work into entries for the balance. Only records whose status is claimed or done
 * count, so one that is merely joined pays nothing. It reads SAMPLE_RECORDS and not recordsAfter,
 * whose additions are all just joined; the result therefore depends on `now` alone and not on the
 * week.
 */
export const taskBookings = (now: number): OpeningBooking[] =>
  SAMPLE_RECORDS.filter(([, , , status]) => status === TASK_STATUS.claimed || status === TASK_STATUS.done).map(
    ([id, member_id, task_id, , hours]) => {
      // Each record that gets this far must name a task in SAMPLE_TASKS, creator tasks and
      // MERCHANT_RECORDS included: without a match `find` gives undefined and taking it apart
      // throws. The reward is read from the task and not kept in the record, so a new reward for a
      // task also changes what old records have paid.
      const { reward, title, brand: brand_id } = SAMPLE_TASKS.find((task) => task.id === task_id)!
      // `source` carries the id of the record, not of the task, so that two members with the same
      // task stay apart: records 14 and 18 both belong to task 1 and would give task:14 and
      // task:18. Hours count back from `now`, so a record of 20 hours lies at now - 20 * HOUR.
      return { member_id, amount: reward, kind: 'task', title, source: `task:${id}`, created_at: now - hours * HOUR, brand_id }
    },
  )
