/** The welfare chest: one free opening a day, further ones for a watched video, and steps for tasks done today. */
import { randomBytes } from 'node:crypto'
import { REFUSED } from '@/api/codes'
import { TASK_REFUSED, TASK_STATUS } from '@/api/codes/task'
import { defineFamily, refuse, type Database } from '../family'
import { brandOwner } from '../samples/brands'
import { SAMPLE_RECORDS, SAMPLE_TASKS } from '../samples/tasks'
import { dayAfter, dayText, HOUR, momentOf, timeText } from '../time'
import { book, earnedAnew, takeBack } from '../eggs/ledger'
import { tellReward } from '../eggs/reward-news'
import { levelOf } from '../eggs/levels'
import { memberById } from '../members/members'
import { countedSince } from './task-figures'

/**
 * In seconds, like `VIDEO_SECONDS`. Moments are in milliseconds, so both are multiplied by 1000
 * before they meet one.
 */
const COOLDOWN = 60
const VIDEO_SECONDS = 15
const FREE_REWARD = 6
const VIDEO_REWARDS = [8, 10, 10, 9, 10]
/**
 * Each step pays on its own, on top of the lower ones: five tasks in a day bring 5 + 15 + 30 = 50.
 */
export const LADDER = [
  { count: 1, reward_integral: 5 },
  { count: 3, reward_integral: 15 },
  { count: 5, reward_integral: 30 },
]

interface Opening {
  seq: number
  reward: number
  key: string
  opened_at: number
}

/**
 * Sorted by `seq`, because `chestStatus` takes the last row for the latest opening.
 */
const openingsToday = (db: Database, memberId: number, now: number) =>
  db.all<Opening>('SELECT seq, reward, key, opened_at FROM chest_opening WHERE member_id = :memberId AND day = :day ORDER BY seq', {
    memberId,
    day: dayText(now),
  })

/**
 * Read from the present growth at each call, so a member who rises a level during the day has the
 * new limit at once.
 */
const limitOf = (db: Database, memberId: number) => levelOf(memberById(db, memberId).growth).privileges.ad_watch_daily_quota

/**
 * Nothing of this is stored: it is worked out from the openings of the day. `openChest` decides by
 * the same result, so what the member is shown and what is paid can't drift apart.
 */
export function chestStatus(db: Database, memberId: number, now: number) {
  const openings = openingsToday(db, memberId, now)
  const limit = limitOf(db, memberId)
  const next = openings.length + 1
  // Without an opening today this is -Infinity, which makes the remaining cooldown 0 and
  // `next_open_at` empty. The cooldown doesn't reach over midnight, as yesterday's openings aren't
  // looked at.
  const opensAt = (openings[openings.length - 1]?.opened_at ?? -Infinity) + COOLDOWN * 1000
  // The limit goes first, so a limit of 0 would refuse even the free opening. With a limit of 5
  // and 5 openings, `next` is 6 and the day is over.
  const action = next > limit ? 'limit' : next === 1 ? 'free' : 'video'
  // The remaining seconds are rounded up, so they reach 0 no sooner than the cooldown ends: 1
  // millisecond left still reads as 1 second. For a video, `can_open` speaks of limit and
  // cooldown, not of the token, which `useWatch` checks.
  return {
    next_action: action,
    next_reward: next === 1 ? FREE_REWARD : rewardFor(next),
    next_seq: next,
    opened_today_count: openings.length,
    opened_today: openings.length,
    countdown_seconds: COOLDOWN,
    cooldown_remaining: Math.max(0, Math.ceil((opensAt - now) / 1000)),
    next_open_at: opensAt > now ? timeText(opensAt) : '',
    video_reward_min: Math.min(...VIDEO_REWARDS),
    video_reward_max: Math.max(...VIDEO_REWARDS),
    daily_limit: limit,
    ad_unit_id: 'welfare-chest',
    can_open: action !== 'limit' && opensAt <= now,
  }
}

/**
 * Counted by `seq` itself, not from the first video: opening 2 pays the entry at index 2, which is
 * 10, opening 3 pays 9, and opening 5 wraps round to index 0 and pays 8.
 */
const rewardFor = (seq: number) => VIDEO_REWARDS[seq % VIDEO_REWARDS.length]!

/** Proves later that the video was shown to this member, and when it can have begun at the earliest. */
export function watchToken(db: Database, memberId: number, now: number): string {
  // An unused token is given again with its old `issued_at`. If each call made a new one, asking
  // for the status again would start the 15 seconds anew.
  const open = db.one<{ token: string }>('SELECT token FROM video_watch WHERE member_id = :memberId AND used_at IS NULL', { memberId })
  if (open) return open.token
  const token = randomBytes(16).toString('hex')
  db.insert('video_watch', { token, member_id: memberId, issued_at: now })
  return token
}

function useWatch(db: Database, memberId: number, token: string, now: number): void {
  // One statement both checks and spends the token, so it can't be used twice. An unknown,
  // foreign, spent or too young one changes no row. Issued at moment T, it works from T + 15,000
  // milliseconds on.
  const { changes } = db.run(
    'UPDATE video_watch SET used_at = :now WHERE token = :token AND member_id = :memberId AND used_at IS NULL AND issued_at <= :latest',
    { now, token, memberId, latest: now - VIDEO_SECONDS * 1000 },
  )
  if (!changes) refuse(TASK_REFUSED.notMet, '完整看完视频才能打开')
}

/** A repeated key gives the first answer again, and nothing more. */
export function openChest(db: Database, memberId: number, key: string, token: string, now: number): { reward: number; seq: number } {
  // The spent token, the opening and the booking belong together: if a later step fails, the
  // earlier ones must not stay.
  return db.transaction(() => {
    // Looked up before limit and cooldown, because a repeated request would otherwise be refused
    // by the very opening that it made. The day isn't asked for: a key from yesterday gives
    // yesterday's answer and opens nothing today.
    const before = db.one<Opening>('SELECT * FROM chest_opening WHERE member_id = :memberId AND key = :key', { memberId, key })
    if (before) return before
    const { next_action, next_seq: seq, next_reward: reward, cooldown_remaining } = chestStatus(db, memberId, now)
    if (next_action === 'limit') refuse(TASK_REFUSED.full, '今天的宝箱已经开完，明天再来')
    // Must stay ahead of `useWatch`, which spends the token: waiting too short a time should not
    // cost a watched video.
    if (cooldown_remaining) refuse(TASK_REFUSED.notMet, `还要等 ${cooldown_remaining} 秒`)
    if (next_action === 'video') useWatch(db, memberId, token, now)
    db.insert('chest_opening', { member_id: memberId, day: dayText(now), seq, reward, key, opened_at: now })
    book(
      db,
      { memberId, amount: reward, kind: 'chest', title: `第 ${seq} 个福利宝箱`, source: `chest:${memberId}:${dayText(now)}:${seq}` },
      now,
    )
    return { reward, seq }
  })
}

export function ladderOf(db: Database, memberId: number, now: number) {
  const day = dayText(now)
  // From the midnight at which the day begins to the next one, by the clocks of China. Any moment
  // of a day therefore gives the figures of the whole day.
  const done = countedSince(db, memberId, momentOf(day), momentOf(dayAfter(day, 1)))
  const claimed = new Set(
    db
      .all<{ count: number }>('SELECT count FROM ladder_claim WHERE member_id = :memberId AND day = :day', { memberId, day })
      .map(({ count }) => count),
  )
  return LADDER.map((step) => ({
    ...step,
    done,
    claimed: claimed.has(step.count),
    can_claim: done >= step.count && !claimed.has(step.count),
  }))
}

const stepTitle = (count: number) => `今天完成 ${count} 个任务`

/**
 * Claiming and taking back both get the source here, so that they mean the same booking. The plain
 * text would repeat when a step is paid a second time on one day.
 */
const stepSource = (db: Database, memberId: number, day: string, count: number) => earnedAnew(db, `ladder:${memberId}:${day}:${count}`)

/** A task of that day came to nothing: steps that it no longer reaches go back. */
export function takeBackSteps(db: Database, memberId: number, at: number, titleOf: (step: string) => string, now: number): void {
  // The day of the task counts, not the present one: a task of yesterday that fails today touches
  // yesterday's steps.
  const day = dayText(at)
  // The task must already be out of the count when this runs. If three tasks become two, the step
  // of three goes back and the step of one stays.
  for (const { count, done, claimed } of ladderOf(db, memberId, at)) {
    if (!claimed || done >= count) continue
    takeBack(db, stepSource(db, memberId, day, count), titleOf(stepTitle(count)), now)
    // Without its row the step counts as unclaimed, so another task on that day can earn it again.
    db.run('DELETE FROM ladder_claim WHERE member_id = :memberId AND day = :day AND count = :count', { memberId, day, count })
  }
}

export function claimLadder(db: Database, memberId: number, count: number, now: number): number {
  return db.transaction(() => {
    // An unknown count is refused here. Below, `done` is at least the count or the refusal names
    // the difference: 1 of 3 tasks done asks for 2 more.
    const step = ladderOf(db, memberId, now).find((step) => step.count === count) ?? refuse(REFUSED.badRequest, '奖励不存在')
    if (step.claimed) refuse(TASK_REFUSED.rewardClaimed, '奖励已经领取')
    if (!step.can_claim) refuse(TASK_REFUSED.notMet, `今天再完成 ${count - step.done} 个任务就能领`)
    db.insert('ladder_claim', { member_id: memberId, day: dayText(now), count })
    book(
      db,
      {
        memberId,
        amount: step.reward_integral,
        kind: 'task',
        title: stepTitle(count),
        source: stepSource(db, memberId, dayText(now), count),
      },
      now,
    )
    return step.reward_integral
  })
}

/** Those that the sample members reached today, with the moment of the last task. */
function sampleSteps(now: number) {
  // Keeps finished records that fall on the present day: at 02:00, one from 3 hours ago belongs to
  // yesterday. Screenshot tasks of a brand that has an owner don't count.
  const today = SAMPLE_RECORDS.filter(([, , taskId, status, hours]) => {
    const { verify, brand } = SAMPLE_TASKS.find(({ id }) => id === taskId)!
    const isOfShop = verify === 'screenshot_ocr' && !!brandOwner(brand)
    return (
      !isOfShop && [TASK_STATUS.done, TASK_STATUS.claimed].some((done) => done === status) && dayText(now - hours * HOUR) === dayText(now)
    )
  })
  return [...new Set(today.map(([, member_id]) => member_id))].flatMap((member_id) => {
    // One entry for each task, so the length is the number of tasks and the smallest figure the
    // latest of them. Tasks 1, 4 and 6 hours ago reach the steps of 1 and 3, both dated 1 hour
    // ago.
    const hours = today.filter((record) => record[1] === member_id).map((record) => record[4])
    return LADDER.filter(({ count }) => count <= hours.length).map((step) => ({
      ...step,
      member_id,
      day: dayText(now),
      at: now - Math.min(...hours) * HOUR,
    }))
  })
}

/** The steps of the day that the last task has reached pay themselves. */
function paySteps(db: Database, memberId: number, action: string, now: number): void {
  if (action !== 'task') return
  // The ladder is read once, before anything is paid. That is enough, as claiming one step doesn't
  // change whether another can be claimed.
  for (const { count, can_claim } of ladderOf(db, memberId, now))
    if (can_claim) tellReward(db, memberId, stepTitle(count), claimLadder(db, memberId, count, now))
}

export default defineFamily({
  onAction: paySteps,
  // Must describe the same steps as the rows of `firstData`: a booking without its claim could be
  // claimed again, and a claim without its booking would never have been paid.
  openingEggs: (now) =>
    sampleSteps(now).map(({ member_id, day, count, reward_integral: amount, at: created_at }) => ({
      member_id,
      amount,
      kind: 'task',
      title: stepTitle(count),
      source: `ladder:${member_id}:${day}:${count}`,
      created_at,
    })),
  firstData: (now) => ({ ladder_claim: sampleSteps(now).map(({ member_id, day, count }) => ({ member_id, day, count })) }),
  tables: `
    CREATE TABLE chest_opening (id INTEGER PRIMARY KEY, member_id INTEGER NOT NULL, day TEXT NOT NULL, seq INTEGER NOT NULL, reward INTEGER NOT NULL, key TEXT NOT NULL, opened_at INTEGER NOT NULL, UNIQUE (member_id, day, seq), UNIQUE (member_id, key));
    CREATE TABLE video_watch (token TEXT PRIMARY KEY, member_id INTEGER NOT NULL, issued_at INTEGER NOT NULL, used_at INTEGER);
    CREATE TABLE ladder_claim (member_id INTEGER NOT NULL, day TEXT NOT NULL, count INTEGER NOT NULL, PRIMARY KEY (member_id, day, count));
  `,
  personal: {
    chest_opening: 'delete',
    video_watch: 'delete',
    ladder_claim: 'delete',
  },
})
