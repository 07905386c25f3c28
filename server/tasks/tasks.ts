/**
 * Tasks and who takes part in them. A record of participation goes its way by these steps alone:
 *   joined → submitted → reviewing → done, or → rejected → joined again; joined → done.
 * What is done has paid itself. Older records may still be claimable, until they are claimed.
 */
import { PROVED, TASK_REFUSED, TASK_STATUS, type TaskStatus } from '@/api/codes/task'
import { defineFamily, refuse, type Database } from '../family'
import { Refusal } from '../refusal'
import { SAMPLE_PROOFS } from '../samples/merchant-tasks'
import { recordsAfter, SAMPLE_TASKS, taskBookings } from '../samples/tasks'
import { DAY, dayAfter, dayText, HOUR, lastMoment, momentOf, timeText } from '../time'
import { countActions, forgetAction, recordAction } from '../members/actions'
import { checkAudience, FOR_EVERYBODY, IS_BEHIND_DOORS } from '../creators/creator-tasks'
import { grow, ungrow } from '../eggs/growth'
import { book, SHOP_REWARD, takeBack } from '../eggs/ledger'
import { levelOf } from '../eggs/levels'
import { tellReward } from '../eggs/reward-news'
import { memberById } from '../members/members'
import { checkPause } from '../members/pauses'
import { notify } from '../messages/notifications'
import { isOfShop } from './shop-tasks'
import { worksFor } from '../staff/staff'
import { hadBefore } from '../members/former-logins'
import { isUnseen, payPlace, takeFromBudget } from './task-budgets'
import { takeBackSteps } from './welfare'
import { TABLES, type Task, type Participation } from './task'
import { hasCome } from '../members/sample-members'
import { OWN_SHOPS } from '../brands/left-alone'

export function roundOf(period: Task['period'], now: number): string {
  const today = dayText(now)
  return period === 'daily' ? today : period === 'weekly' ? dayAfter(today, -((new Date(today).getUTCDay() + 6) % 7)) : ''
}

export const taskById = (db: Database, id: number): Task =>
  db.one<Task>('SELECT * FROM task WHERE id = :id', { id }) ?? refuse(TASK_REFUSED.missing, '任务不存在')

const PAUSED = '任务暂停了，过几天再来看看'
const SHOP_PAUSED = '门店暂停营业，过些时候再来'
const isOver = ({ ends_at }: Task, now: number) => ends_at > 0 && ends_at <= now
export const isBehindDoors = (db: Database, id: number) => db.has(`SELECT 1 FROM task WHERE id = :id AND ${IS_BEHIND_DOORS}`, { id })

/** Unknown to those who may not see it: what is paused or not published yet is for who takes part or works there. */
export function taskFor(db: Database, id: number, visitorId = 0, now: number): Task {
  checkAudience(db, id, visitorId)
  const task = taskById(db, id)
  const takesPart = () => db.has('SELECT 1 FROM participation WHERE task_id = :id AND member_id = :visitorId', { id, visitorId })
  const isShut = !task.hidden && !isOver(task, now) && isBehindDoors(db, id)
  if ((!task.hidden && !isShut) || worksFor(db, visitorId, task.brand_id) || takesPart()) return task
  if (isShut) refuse(TASK_REFUSED.notMet, SHOP_PAUSED)
  return task.hidden === 1 && !isOver(task, now) ? refuse(TASK_REFUSED.notMet, PAUSED) : refuse(TASK_REFUSED.missing, '任务不存在')
}

export const participationIn = (db: Database, task: Task, memberId: number, now: number) =>
  db.one<Participation>('SELECT * FROM participation WHERE task_id = :id AND member_id = :memberId AND round = :round', {
    id: task.id,
    memberId,
    round: roundOf(task.period, now),
  })

/** A record of this member, whatever id somebody sends. */
export const ownRecord = (db: Database, id: number, memberId: number) =>
  db.one<Participation>('SELECT * FROM participation WHERE id = :id AND member_id = :memberId', { id, memberId }) ??
  refuse(TASK_REFUSED.missing, '任务记录不存在')

export function move(
  db: Database,
  record: Participation,
  status: TaskStatus,
  now: number,
  fields: Partial<Pick<Participation, 'proof' | 'reason' | 'has_place' | 'joined_at'>> = {},
): void {
  db.update('participation', record.id, { status, changed_at: now, ...fields })
}

export function joinTask(db: Database, taskId: number, memberId: number, now: number): Participation {
  return db.transaction(() => {
    checkAudience(db, taskId, memberId)
    const task = taskById(db, taskId)
    if (task.starts_at > now) refuse(TASK_REFUSED.notMet, '任务还没有开始')
    if (isOver(task, now)) refuse(TASK_REFUSED.over, '任务已经结束')
    if (task.hidden) refuse(TASK_REFUSED.notMet, PAUSED)
    if (worksFor(db, memberId, task.brand_id)) refuse(TASK_REFUSED.notMet, '自己店里的任务，留给客人来做')
    if (levelOf(memberById(db, memberId).growth).level < task.level) refuse(TASK_REFUSED.notMet, `达到 V${task.level} 才能参加`)
    if (hadBefore(db, memberId, 'task', taskId)) refuse(TASK_REFUSED.joined, '每人一次，你以前的账号已经做过')
    const record = participationIn(db, task, memberId, now)
    if (record && record.status !== TASK_STATUS.rejected) refuse(TASK_REFUSED.joined, '你已经参加了这个任务')
    if (!record?.has_place) {
      if (isBehindDoors(db, taskId)) refuse(TASK_REFUSED.notMet, SHOP_PAUSED)
      const lapsed = 'SELECT since, until, 0 AS used FROM task_lapse WHERE member_id = :memberId AND task_id = :taskId'
      checkPause(db, task.title, lapsed, { memberId, taskId }, now)
      if (!db.run('UPDATE task SET taken = taken + 1 WHERE id = :taskId AND (quota = 0 OR taken < quota)', { taskId }).changes)
        refuse(TASK_REFUSED.full, '名额已满')
    }
    if (record) {
      // Why it was refused stays until it is handed in again.
      const joined_at = record.has_place ? record.joined_at : now
      move(db, record, TASK_STATUS.joined, now, { proof: '', has_place: record.has_place + 1, joined_at })
      return ownRecord(db, record.id, memberId)
    }
    return ownRecord(
      db,
      db.insert('participation', {
        task_id: taskId,
        member_id: memberId,
        round: roundOf(task.period, now),
        status: TASK_STATUS.joined,
        joined_at: now,
        changed_at: now,
      }),
      memberId,
    )
  })
}

function pay(db: Database, record: Participation, task: Task, now: number, bound = isUnseen(db, task)): void {
  const isShops = isOfShop(db, task.id)
  book(
    db,
    {
      memberId: record.member_id,
      amount: task.reward,
      kind: task.coin === 'ad' ? 'ad_reward' : 'task',
      title: task.title,
      source: `${isShops ? SHOP_REWARD : ''}task:${record.id}`,
      account: task.coin,
      brandId: task.brand_id,
      bound,
    },
    now,
  )
  if (!isShops) grow(db, record.member_id, 'task', task.title, now, `task:${record.id}`)
}

/** What the ledger and the record of growth say about it. */
const UNDONE = {
  returned: (title: string) => [`退货收回：${title}`, `退货：${title}`] as const,
  deleted: (title: string) => [`删除动态收回：${title}`, `删除动态：${title}`] as const,
  unsaid: (title: string) => [`删除评论收回：${title}`, `删除评论：${title}`] as const,
}

/** What the member did came to nothing. A task that has too little left to count is open again, and its reward goes back. */
export function undoAction(
  db: Database,
  memberId: number,
  name: string,
  subject: string,
  now: number,
  how: keyof typeof UNDONE = 'returned',
): void {
  const at = forgetAction(db, memberId, name, subject)
  if (at === undefined) return
  for (const task of db.all<Task>('SELECT * FROM task WHERE action IN (:name, :exact)', { name, exact: `${name}:${subject}` })) {
    const record = participationIn(db, task, memberId, at)
    if (!record || !PROVED.includes(record.status)) continue
    const { round } = record
    const [since, until] = round ? [momentOf(round), momentOf(dayAfter(round, task.period === 'weekly' ? 7 : 1))] : [0]
    if (countActions(db, memberId, task.action, since!, until) >= task.target) continue
    takeBack(db, `task:${record.id}`, UNDONE[how](task.title)[0], now)
    ungrow(db, `task:${record.id}`, UNDONE[how](task.title)[1], now)
    db.run('DELETE FROM participation WHERE id = :id', { id: record.id })
    db.run('UPDATE task SET taken = taken - 1 WHERE id = :id', { id: task.id })
    takeBackSteps(db, memberId, record.changed_at, (step) => UNDONE[how](step)[0], now)
  }
}

/** How many tasks the member has proved since then; whether the reward was fetched already does not matter. */
export const finishedSince = (db: Database, memberId: number, since: number) =>
  db.value<number>(
    `SELECT COUNT(*) FROM participation WHERE member_id = :memberId AND status IN (${PROVED.join()}) AND changed_at >= :since`,
    { memberId, since },
  )!

/** The task is proved, and pays itself. Whoever did not ask for the check hears of it with the next answer. */
export function complete(db: Database, record: Participation, task: Task, now: number, hasAsked = false): void {
  db.transaction(() => {
    pay(db, record, task, now)
    move(db, record, TASK_STATUS.done, now, { reason: '' })
    if (!hasAsked) tellReward(db, record.member_id, task.title, task.reward, task.coin)
    recordAction(db, record.member_id, 'task', String(task.id), now)
  })
}

/** For what was done when rewards still had to be fetched. */
export function claimReward(db: Database, recordId: number, memberId: number, now: number): Task {
  return db.transaction(() => {
    const record = ownRecord(db, recordId, memberId)
    if (record.status === TASK_STATUS.done || record.status === TASK_STATUS.claimed) refuse(TASK_REFUSED.rewardClaimed, '奖励已经领取')
    if (record.status === TASK_STATUS.expired) refuse(TASK_REFUSED.over, '任务已过期')
    if (record.status !== TASK_STATUS.claimable) refuse(TASK_REFUSED.notMet, '任务还没有完成，暂时不能领取')
    const task = taskById(db, record.task_id)
    pay(db, record, task, now)
    // The day on which it was done stays: a reward fetched later must not count for another day.
    db.update('participation', record.id, { status: TASK_STATUS.claimed })
    return task
  })
}

/** What the merchant said, under the name that fits the decision. */
export function decisionWords(record: Participation | undefined) {
  const isApproved = !!record && PROVED.includes(record.status)
  const words = record?.reason ?? ''
  return { reject_reason: isApproved ? '' : words, approval_note: isApproved ? words : '' }
}

/** The merchant's answer to what was handed in. */
export function review(db: Database, recordId: number, approved: boolean, reason: string, now: number): void {
  db.transaction(() => {
    const record =
      db.one<Participation>('SELECT * FROM participation WHERE id = :recordId', { recordId }) ??
      refuse(TASK_REFUSED.missing, '任务记录不存在')
    if (!([TASK_STATUS.submitted, TASK_STATUS.reviewing, TASK_STATUS.appealing] as TaskStatus[]).includes(record.status))
      refuse(TASK_REFUSED.notMet, '这条记录不在审核中')
    const task = taskById(db, record.task_id)
    if (approved) {
      payPlace(db, task, record, now)
      complete(db, record, task, now)
      db.update('participation', recordId, { reason })
    } else move(db, record, TASK_STATUS.rejected, now, { reason })
    notify(
      db,
      record.member_id,
      {
        category: 'task',
        title: approved ? '任务审核通过' : '任务没有通过审核',
        content: approved
          ? reason
            ? `「${task.title}」已通过，${task.reward} 枚金蛋已到账。店家说：${reason}`
            : `「${task.title}」已通过，${task.reward} 枚金蛋已到账。`
          : task.ends_at && task.ends_at < now
            ? `「${task.title}」：${reason || '商家没有写原因'}。`
            : task.quota && record.has_place !== 1
              ? `「${task.title}」：${reason || '商家没有写原因'}。改好后还可以参加，名额先到先得。`
              : `「${task.title}」：${reason || '商家没有写原因'}。改好后可以再交一次${task.quota ? '，名额为你留 3 天' : ''}。`,
        route: `/pages/task/detail?id=${task.id}`,
        bizType: 'task',
        bizId: task.id,
      },
      now,
    )
  })
}

/**
 * For work that waits when its shop closes for good, beyond what the owner may give in a day: it was set aside, so it is paid,
 * but in eggs that go to nobody else. Or an owner could empty the shop into a second account.
 */
function payAtClosing(db: Database, recordId: number, now: number): boolean {
  return db.transaction(() => {
    const record = db.one<Participation>('SELECT * FROM participation WHERE id = :recordId', { recordId })!
    const task = taskById(db, record.task_id)
    if (!takeFromBudget(db, task, recordId)) return false
    pay(db, record, task, now, true)
    move(db, record, TASK_STATUS.claimed, now)
    const content = `「${task.title}」的店铺关了，${task.reward} 枚金蛋已到账，只能用来兑换。`
    const route = `/pages/task/detail?id=${task.id}`
    notify(db, record.member_id, { category: 'task', title: '任务审核通过', content, route, bizType: 'task', bizId: task.id }, now)
    return true
  })
}

export const PLACE_HOURS = 24

/** A place waits a day for the work, and three for a better one, once; as long again from when the member has joined again. */
export const placeDays = ({ has_place }: Participation) => (has_place > 1 ? 3 : 1)
function freePlaces(db: Database, now: number): void {
  const heldPlaces = db.all<Participation & Pick<Task, 'title'>>(
    `SELECT p.*, t.title FROM participation p JOIN task t ON t.id = p.task_id
    WHERE (p.status = ${TASK_STATUS.joined} AND p.changed_at < :now - IIF(p.has_place > 1, 3, 1) * ${PLACE_HOURS * HOUR} OR p.status = ${TASK_STATUS.rejected} AND (p.has_place > 1 OR p.changed_at < :now - ${3 * DAY}))
      AND p.has_place AND t.quota > 0 AND (t.ends_at = 0 OR t.ends_at >= :now) AND t.id ${FOR_EVERYBODY}`,
    { now },
  )
  for (const { id, task_id, member_id, title, status, joined_at } of heldPlaces) {
    if (status === TASK_STATUS.joined) {
      db.run('DELETE FROM participation WHERE id = :id', { id })
      // Else somebody goes to the shop for it, and finds that they no longer take part.
      const content = `「${title}」没有按时完成，名额不再为你保留。`
      const route = `/pages/task/detail?id=${task_id}`
      notify(db, member_id, { category: 'task', title: '名额收回了', content, route, bizType: 'task', bizId: task_id }, now)
    } else db.update('participation', id, { has_place: 0 })
    db.run('UPDATE task SET taken = MAX(0, taken - 1) WHERE id = :task_id', { task_id })
    db.insert('task_lapse', { task_id, member_id, since: joined_at, until: now })
  }
}

/** Much is late at midnight, and others must not wait for all of it. */
const AT_ONCE = 200
/** Ends what nobody finished in time, and gives places that were only held back to others. */
function passTime(db: Database, now: number): void {
  db.run('UPDATE task SET hidden = 0 WHERE hidden = 2 AND starts_at <= :now', { now })
  freePlaces(db, now)
  const late = db.all<{ id: number; task_id: number; held: number }>(
    `
    SELECT p.id, t.id AS task_id, t.quota > 0 AND (t.ends_at = 0 OR t.ends_at >= :now) AS held FROM participation p JOIN task t ON t.id = p.task_id
    WHERE p.status = ${TASK_STATUS.joined} AND (
      (t.ends_at > 0 AND t.ends_at < :now)
      OR (t.period = 'daily' AND p.round < :day) OR (t.period = 'weekly' AND p.round < :week)) LIMIT ${AT_ONCE}`,
    { now, day: roundOf('daily', now), week: roundOf('weekly', now) },
  )
  // Begun anew, a task is open to whoever had joined it and didn't finish.
  const again = db.all<(typeof late)[number]>(
    `SELECT p.id, t.id AS task_id, 1 AS held FROM task t CROSS JOIN participation p ON p.task_id = t.id AND p.status = ${TASK_STATUS.expired}
    WHERE t.period = 'once' AND t.ends_at > :now`,
    { now },
  )
  for (const { id, task_id, held: hasPlace } of [...late, ...again]) {
    if (hasPlace) {
      db.run('DELETE FROM participation WHERE id = :id', { id })
      db.run('UPDATE task SET taken = MAX(0, taken - 1) WHERE id = :task_id', { task_id })
    } else {
      db.update('participation', id, { status: TASK_STATUS.expired, changed_at: now })
    }
  }
}

/** For an account that closes: its work can't be looked at any more, and would keep the place and the shop's eggs for ever. */
function giveUpTasks(db: Database, memberId: number): void {
  const open = [TASK_STATUS.joined, TASK_STATUS.submitted, TASK_STATUS.reviewing, TASK_STATUS.appealing].join()
  for (const { id, task_id, has_place } of db.all<Participation>(
    `SELECT * FROM participation WHERE member_id = :memberId AND status IN (${open})`,
    { memberId },
  )) {
    db.run('DELETE FROM participation WHERE id = :id', { id })
    if (has_place) db.run('UPDATE task SET taken = MAX(0, taken - 1) WHERE id = :task_id', { task_id })
  }
}

/** Nobody will look at the work any more: it is paid from what the shop has set aside. */
function endShopTasks(db: Database, brandId: number, now: number): void {
  db.run('UPDATE task SET hidden = 1, ends_at = :last WHERE brand_id = :brandId AND (ends_at = 0 OR ends_at > :last)', {
    brandId,
    last: now - 1,
  })
  const joined = `SELECT p.member_id, t.id, t.title FROM participation p JOIN task t ON t.id = p.task_id
    WHERE t.brand_id = :brandId AND p.status = ${TASK_STATUS.joined}`
  // When it paused, they heard that their place waits for them.
  for (const { member_id, id, title } of db.all<Task & Pick<Participation, 'member_id'>>(joined, { brandId })) {
    const notice = { title: '名额收回了', content: `「${title}」的店铺关了。`, route: `/pages/task/detail?id=${id}` }
    notify(db, member_id, { ...notice, category: 'task', bizType: 'task', bizId: id }, now)
  }
  const waiting = [TASK_STATUS.submitted, TASK_STATUS.reviewing, TASK_STATUS.appealing].join()
  for (const { id } of db.all<{ id: number }>(
    `SELECT p.id FROM participation p JOIN task t ON t.id = p.task_id WHERE t.brand_id = :brandId AND p.status IN (${waiting}) ORDER BY p.id`,
    { brandId },
  ))
    try {
      review(db, id, true, '', now)
    } catch (error) {
      if (!(error instanceof Refusal)) throw error
      if (!payAtClosing(db, id, now)) review(db, id, false, '店铺关了', now)
    }
}

export default defineFamily({
  spoken: { '/': 'next_period_start waiting_note' },
  deeds: { tasks: 'member_id, joined_at AS at FROM participation' },
  noticeKinds: [{ category: 'task', type: 'task', name: '任务审核', note: '结果、到账的金蛋和收回的名额', place: 10 }],
  tables: TABLES,
  personal: { participation: { proof: '' }, task_lapse: 'delete' },
  once: {
    task: `SELECT task_id AS id FROM participation WHERE member_id = :memberId AND round = '' AND status IN (${PROVED.join()})`,
  },
  onLeave: giveUpTasks,
  onShopClosed: endShopTasks,
  openingEggs: taskBookings,
  renews: {
    task: `ends_at = 0 OR ends_at > :now OR brand_id IN ${OWN_SHOPS}`,
    participation: `${hasCome()} OR task_id IN (SELECT id FROM task WHERE brand_id IN ${OWN_SHOPS})`,
  },
  firstData: (now, _, begun) => ({
    task: SAMPLE_TASKS.map(({ brand, days, ...task }) => ({
      ...task,
      brand_id: brand,
      starts_at: now - 45 * DAY,
      // Offered again it lasts: nothing begins anew every other day.
      ends_at: days && lastMoment(now, days > 0 && now > begun ? Math.max(days, 14) : days),
      created_at: now - (task.tags.includes('new') ? 2 : 30) * DAY - task.id * 60_000,
    })),
    participation: recordsAfter(Math.floor((now - begun) / (7 * DAY))).map(([id, member_id, task_id, status, hours]) => {
      const { period } = SAMPLE_TASKS.find((task) => task.id === task_id)!
      const at = now - hours * 3600_000
      const reason = status !== TASK_STATUS.rejected ? '' : task_id === 16 ? '照片里看不到汤圆，换一张清楚的再试试' : '照片里看不到店里的茶'
      const proof = SAMPLE_PROOFS[id] ? JSON.stringify({ images: [], links: [], ...SAMPLE_PROOFS[id], at: timeText(at) }) : ''
      return { id, member_id, task_id, status, round: roundOf(period, at), reason, proof, joined_at: at - 3600_000, changed_at: at }
    }),
  }),
  passTime: (db, now) => db.transaction(() => passTime(db, now)),
})
