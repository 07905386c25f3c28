/** Finding tasks: all lists of them ask here. */
import { DAY } from '../time'
import { listPage, type Call } from '../family'
import { FOR_EVERYBODY } from '../creators/creator-tasks'
import { FOUND, holds, idsWith } from '../shared/find-words'
import { lockedSteps } from './first-steps'
import { PEOPLE, roundsNow, statusesOf, taskRecords, TASKS_FOR_MEMBER, viewerOf } from './task-record'
import type { Task } from './task'

/** Kinds that go across the others, each with its condition. */
export const TASK_GROUPS: Record<string, string> = { daily: "period = 'daily'", newbie: "tags LIKE '%newbie%'", brand: 'brand_id > 0' }

/** Kinds of tasks; an id is the place in this list. */
export const TASK_CATEGORIES = [
  ['daily', '每日任务', '每天都能做一次'],
  ['newbie', '新人任务', '几步就熟悉 Pembrik'],
  ['brand', '品牌任务', '认识附近的店'],
  ['browse', '看一看', '打开页面停留一会儿'],
  ['store_visit', '到店', '去附近的店里坐坐'],
  ['store_checkin', '签到打卡', '到店签到就有奖励'],
  ['content', '写一写', '发一张照片，写一句话'],
  ['dianping', '评价', '写下真实的体验'],
  ['follow', '收藏品牌', '收藏喜欢的店'],
  ['game', '小游戏', '玩一局就有金蛋'],
  ['share', '分享', '把好任务告诉朋友'],
  ['survey', '问卷', '回答几个小问题'],
  ['signin', '每日签到', '每天来一次'],
  ['profile', '个人资料', '让大家认识你'],
  ['realname', '实名认证', '提现需要它'],
  ['login', '新人', '第一次来的礼物'],
  ['ad', '看视频', '看完得广告币'],
  ['exchange', '兑换', '用金蛋换好物'],
  ['steps', '走路', '走够步数就有金蛋'],
  ['member', '品牌会员', '成为喜欢的店的会员'],
].map(([code, name, description], i) => ({ id: i + 1, code: code!, name: name!, description: description! }))

/** The tasks of one kind, as a condition on t; a kind that nobody knows holds none. */
export function conditionOf(code: string): string {
  if (code === 'all' || Object.hasOwn(TASK_GROUPS, code)) return code === 'all' ? '1' : `t.${TASK_GROUPS[code]}`
  return code === 'platform' ? 't.brand_id = 0' : TASK_CATEGORIES.some((category) => category.code === code) ? `t.type = '${code}'` : '0'
}

export const LATE_DAYS = 7
/** In SQL: begun in these days. */
export const LATELY = `joined_at > :now - ${LATE_DAYS * DAY}`
/** How many have begun a task `t` then. */
export const BEGUN_LATELY = `(SELECT COUNT(DISTINCT member_id) FROM participation WHERE task_id = t.id AND ${LATELY})`

export const TASK_ORDERS = {
  latest: 't.created_at DESC',
  new: 't.created_at DESC',
  reward: 't.reward DESC',
  popularity: `${PEOPLE} DESC`,
  hot: `${BEGUN_LATELY} DESC, ${PEOPLE} DESC`,
  deadline: 't.ends_at = 0, t.ends_at',
}
/** What still has places stands first, then what many do. */
export const USUAL_ORDER = "(t.quota > 0 AND t.taken >= t.quota), t.tags LIKE '%hot%' DESC, t.period <> 'daily', t.id"

/** What has no word of its own in the lists. */
const OF_OTHER_KINDS = "t.type NOT IN ('browse', 'dianping', 'game', 'share', 'signin', 'store_visit', 'survey')"

/** Whoever works for a brand leaves its tasks to guests. */
export const OF_OTHER_SHOPS = 't.brand_id NOT IN (SELECT value FROM json_each(:workplaces))'

/** Stands last, whatever the order. */
const IS_OVER = '(t.ends_at > 0 AND t.ends_at < :now)'

/** The condition on a task `t` that the member's build can show: others than the mini program could not prove steps. */
export const openIn = (headers: Call['headers']) =>
  `(t.id ${FOR_EVERYBODY}${headers['x-client-host'] === 'mini-program' ? " OR t.verify = 'step_auto' AND NOT t.hidden" : ''})`

export function findTasks(
  { db, input, visitorId, now, headers }: Pick<Call, 'db' | 'input' | 'visitorId' | 'now' | 'headers'>,
  defaultOrder = USUAL_ORDER,
  where = '1',
) {
  const viewer = viewerOf(db, visitorId)
  const category = TASK_CATEGORIES.find(({ id }) => String(id) === input.text('category', ''))
  const type = category?.code ?? input.text('task_type', input.text('type', ''))
  const conditions: [unknown, string][] = [
    [input.has('keyword'), `(t.id ${FOUND} OR ${holds('b.name')})`],
    // Who looks for one by its name finds it all the same.
    [!input.has('keyword'), 't.id NOT IN (SELECT value FROM json_each(:locked))'],
    [input.has('brand_id'), 't.brand_id = :brand'],
    [input.has('task_period'), 't.period = :period'],
    [input.text('task_category', '') === '1' || type === 'platform', 't.brand_id = 0'],
    [input.text('task_category', '') === '2' || type === 'brand', 't.brand_id > 0'],
    [type === 'hot', "t.tags LIKE '%hot%'"],
    [type === 'newbie', "t.tags LIKE '%newbie%'"],
    [type === 'daily' || type === 'weekly', 't.period = :type'],
    [type === 'other', OF_OTHER_KINDS],
    [type && !['all', 'platform', 'brand', 'hot', 'reward', 'new', 'newbie', 'daily', 'weekly', 'other'].includes(type), 't.type = :type'],
    [
      input.text('status', 'all') === 'available',
      `p.id IS NULL AND (t.ends_at = 0 OR t.ends_at > :now) AND (t.quota = 0 OR t.taken < t.quota)
        AND t.level <= :level AND ${OF_OTHER_SHOPS}`,
    ],
    [input.has('status') && statusesOf(input.text('status')).length, `p.status IN (${statusesOf(input.text('status', '')).join()})`],
  ]
  const found = `${TASKS_FOR_MEMBER} WHERE ${openIn(headers)} AND ${[where, ...conditions.filter(([isAsked]) => isAsked).map(([, sql]) => sql)].join(' AND ')}`
  const values = {
    ...roundsNow(viewer, now),
    now,
    level: viewer.level,
    workplaces: viewer.workplaces,
    locked: lockedSteps(db, viewer, now),
    type: type === 'check_in' ? 'signin' : type,
    keyword: input.text('keyword', ''),
    found: input.has('keyword') ? idsWith(db, input.text('keyword'), 'task', ['title', 'description']) : null,
    brand: input.has('brand_id') ? input.integer('brand_id') : 0,
    period: input.text('task_period', ''),
  }
  const order = input.pick('sort', TASK_ORDERS) ?? input.pick('sort_by', TASK_ORDERS) ?? defaultOrder
  const page = listPage<Task>(db, `SELECT t.* ${found} ORDER BY ${IS_OVER}, ${order}`, values, input.page())
  return {
    ...page,
    list: taskRecords(db, page.list, viewer, now),
    open_total: page.total - db.value<number>(`SELECT COUNT(*) ${found} AND ${IS_OVER}`, values)!,
  }
}
