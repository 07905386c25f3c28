/**
 * Creators: members who were let into the programme. How many follow them, how much they wrote and how it was liked says
 * which level they have; it is read from the community itself, so nobody has to keep it up to date.
 */
import { DAREN_REFUSED } from '@/api/codes/daren'
import { defineFamily, refuse, type Database, type RowOf } from '../family'
import { SAMPLE_CREATORS } from '../samples/members'
import { DAY } from '../time'
import { cardsOf } from './daren-cards'
import { memberById } from '../members/members'
import { notify } from '../messages/notifications'

/** What people make of a member's words. */
export interface CreatorFigures {
  fans: number
  contents: number
  likes: number
}

export interface CreatorLevel {
  level: number
  name: string
  description: string
  /** Multiplies every commission in yuan, see creators/commission. */
  multiplier: number
  /** In yuan: the most that leaves at a time, and in a day. */
  withdrawLimit: number
  dailyWithdrawLimit: number
  /** How long applications and work wait for an answer. */
  reviewTime: number
  /** Undefined for the first level, which all creators have. */
  needs?: CreatorFigures
}

const level = (
  level: number,
  name: string,
  description: string,
  multiplier: number,
  [withdrawLimit, dailyWithdrawLimit]: [number, number],
  minutes: number,
  needs?: [fans: number, contents: number, likes: number],
): CreatorLevel => ({
  level,
  name,
  description,
  multiplier,
  withdrawLimit,
  dailyWithdrawLimit,
  reviewTime: minutes * 60_000,
  ...(needs && { needs: { fans: needs[0], contents: needs[1], likes: needs[2] } }),
})

export const CREATOR_LEVELS = [
  level(1, '新芽达人', '写下第一篇，让人认识你', 1, [200, 500], 2),
  level(2, '进阶达人', '有人开始等你的下一篇', 1.1, [500, 1000], 2, [3, 3, 15]),
  level(3, '人气达人', '说去哪儿，就有人跟着去', 1.2, [1000, 2000], 1, [8, 8, 40]),
  level(4, '资深达人', '品牌愿意先来找你', 1.35, [2000, 5000], 1, [20, 20, 120]),
  level(5, '星耀达人', '一座城的口味，听你的', 1.5, [5000, 10_000], 1, [60, 50, 500]),
]

/** Who applies without an invitation needs more than this of each. */
export const ADMISSION: CreatorFigures = { fans: 1, contents: 3, likes: 10 }

/** What the member wrote, also in a quarter of the walks, as the square counts it. */
export const OWN_POSTS =
  "post p WHERE p.member_id = :memberId AND p.brand_id = 0 AND p.source IN ('user', 'citywalk_zone') AND p.review <> 'rejected'"

/** Since then, or in all. */
export function figuresOf(db: Database, memberId: number, since = 0): CreatorFigures {
  const count = (sql: string) => db.value<number>(`SELECT COUNT(*) FROM ${sql}`, { memberId, since })!
  return {
    fans: count("follow WHERE kind = 'member' AND target_id = :memberId AND created_at >= :since"),
    contents: count(`${OWN_POSTS} AND p.created_at >= :since`),
    likes: count(`post_like l JOIN ${OWN_POSTS} AND p.id = l.post_id AND p.created_at >= :since`),
  }
}

export interface Creator extends CreatorFigures {
  member_id: number
  certified: boolean
  joined_at: number
  level: CreatorLevel
}

type Row = RowOf<typeof TABLES, 'creator'>

/** The highest level that such figures bring. */
export const creatorLevelFor = ({ fans, contents, likes }: CreatorFigures): CreatorLevel =>
  CREATOR_LEVELS.filter(({ needs }) => !needs || (fans >= needs.fans && contents >= needs.contents && likes >= needs.likes)).pop()!

export function creatorOf(db: Database, memberId: number | undefined): Creator | undefined {
  const row = memberId ? db.one<Row>('SELECT * FROM creator WHERE member_id = :memberId', { memberId }) : undefined
  if (!row) return undefined
  const figures = figuresOf(db, row.member_id)
  return { ...row, certified: !!row.certified, ...figures, level: creatorLevelFor(figures) }
}

export const isCreator = (db: Database, memberId: number | undefined) =>
  !!memberId && db.has('SELECT 1 FROM creator WHERE member_id = :memberId', { memberId })

/** For what only creators may see and do. */
export const ownCreator = (db: Database, memberId: number): Creator =>
  creatorOf(db, memberId) ?? refuse(DAREN_REFUSED.notCreator, '你还不是达人，先申请加入吧')

/** How any record of a member says that they are a creator. */
export function creatorMarks(db: Database, memberId: number) {
  const creator = creatorOf(db, memberId)
  return {
    is_daren: Number(!!creator),
    daren_status: Number(!!creator),
    daren_level: creator?.level.level ?? 0,
    daren_level_text: creator?.level.name ?? '',
    ...(creator && { likes_count: creator.likes, content_count: creator.contents }),
  }
}

/** What announcements ask of whoever applies. */
export const creatorFacts = (db: Database, memberId: number) => ({
  level: creatorOf(db, memberId)?.level.level ?? 0,
  accounts: cardsOf(db, memberId).map(({ platform, fans_count }) => ({ platform, followers: fans_count ?? 0 })),
})

/** Condition for the member `m`. */
export const IS_CREATOR = 'm.disabled_at IS NULL AND m.id IN (SELECT member_id FROM creator)'

type Welcome = (db: Database, memberId: number, now: number) => void
const welcomes: Welcome[] = []
/** What comes to whoever has just become a creator, such as the first invitations of brands. Part of the same transaction. */
export const welcomeCreators = (welcome: Welcome) => void welcomes.push(welcome)

export function admitCreator(db: Database, memberId: number, now: number): void {
  if (isCreator(db, memberId)) return
  db.transaction(() => {
    db.insert('creator', { member_id: memberId, joined_at: now })
    for (const welcome of welcomes) welcome(db, memberId, now)
    notify(
      db,
      memberId,
      {
        category: 'system',
        title: '你是达人了',
        content: `${memberById(db, memberId).nickname}，欢迎加入。去接第一条品牌通告吧。`,
        route: '/pages/user/daren/index',
        bizType: 'daren',
      },
      now,
    )
  })
}

const TABLES = `
  CREATE TABLE creator (member_id INTEGER PRIMARY KEY, certified INTEGER NOT NULL DEFAULT 0, joined_at INTEGER NOT NULL);
  CREATE TABLE creator_invite (member_id INTEGER PRIMARY KEY, reason TEXT NOT NULL, created_at INTEGER NOT NULL)`

export default defineFamily({
  tables: TABLES,
  personal: {
    creator: 'delete',
    creator_invite: 'delete',
  },
  firstData: (now) => ({
    creator: SAMPLE_CREATORS.map((member_id, i) => ({
      member_id,
      certified: Number(member_id === 11),
      joined_at: now - (90 - i * 9) * DAY,
    })),
    creator_invite: [{ member_id: 1, reason: '【消费达人】累计消费和订单数量已达到达人邀请门槛', created_at: now - 2 * DAY }],
  }),
})
