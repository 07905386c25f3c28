/** What creators have achieved: gold eggs for each step, badges to wear, and a place beside the others. */
import { REFUSED } from '@/api/codes'
import type { CreatorAchievement, darenApi } from '@/api/modules/daren'
import { EARNED, unseenWorksOf } from '../commission'
import { creatorOf, IS_CREATOR, isCreator, ownCreator, type Creator } from '../creators'
import { isBooked, hadReward } from '../../eggs/ledger'
import { bookReward } from '../../eggs/reward-news'
import { answers, defineFamily, listPage, membersOnly, refuse, type Database } from '../../family'
import { yuan } from '@/utils/money'
import { DAY } from '../../time'

/** A creator, with what the work for brands has brought so far; `earned` in yuan. */
type Course = Creator & Record<'works' | 'earned', number>

function courseOf(db: Database, creator: Creator): Course {
  const { works, sum } = db.one<{ works: number; sum: number }>(
    `SELECT COUNT(*) FILTER (WHERE kind = 'task') AS works, COALESCE(SUM(amount), 0) AS sum FROM commission WHERE member_id = :id AND ${EARNED}`,
    { id: creator.member_id },
  )!
  return { ...creator, works: works + unseenWorksOf(db, creator.member_id), earned: yuan(sum) }
}

const COUNTS = {
  works: ({ works }: Course) => works,
  earned: ({ earned }: Course) => earned,
  fans: ({ fans }: Course) => fans,
  likes: ({ likes }: Course) => likes,
  contents: ({ contents }: Course) => contents,
  certified: ({ certified }: Course) => Number(certified),
  level: ({ level }: Course) => level.level,
}
type Count = keyof typeof COUNTS

/** What is reached is named by its place in the ledger: new ones go to the end. */
const ACHIEVEMENTS: [category: string, count: Count, target: number, reward: number, icon: string, words: [string, string, string]][] = [
  ['task', 'works', 1, 20, 'flag-filled', ['第一单', '完成第一份品牌合作', '去通告广场挑一条和你对味的']],
  ['task', 'works', 5, 50, 'checkbox-filled', ['稳稳交稿', '完成 5 份品牌合作', '按要求拍，一次就过']],
  ['task', 'works', 20, 200, 'hand-up-filled', ['老搭档', '完成 20 份品牌合作', '合作过的品牌会再来找你']],
  ['income', 'earned', 1, 10, 'wallet-filled', ['第一笔佣金', '佣金累计 1 元', '作品确认后，佣金就会到账']],
  ['income', 'earned', 500, 80, 'shop-filled', ['小有进账', '佣金累计 500 元', '等级越高，每一单的佣金加成越多']],
  ['income', 'earned', 5000, 500, 'vip-filled', ['靠笔吃饭', '佣金累计 5000 元', '等级越高，每一单的佣金加成越多']],
  ['social', 'fans', 3, 10, 'staff-filled', ['有人在听', '有 3 位粉丝', '回复评论，是让人记住你的开始']],
  ['social', 'likes', 20, 20, 'heart-filled', ['被人喜欢', '内容一共获赞 20 次', '写自己真的喜欢的东西']],
  ['social', 'fans', 20, 100, 'sound-filled', ['一呼十应', '有 20 位粉丝', '固定的更新，会带来固定的读者']],
  ['special', 'contents', 10, 50, 'compose', ['写下去', '发布 10 篇内容', '写得多了，自然会写得好']],
  ['special', 'certified', 1, 50, 'medal-filled', ['认证达人', '通过达人认证', '在达人主页申请认证']],
]

/** Names for what all achievements have brought together. */
const RANKS: [from: number, name: string][] = [
  [0, '初来乍到'],
  [50, '小有名气'],
  [200, '声名渐起'],
  [600, '有口皆碑'],
]

const BADGES: [count: Count, target: number, grade: string, icon: string, name: string, description: string][] = [
  ['level', 1, 'bronze', 'star-filled', '新芽', '加入了达人计划'],
  ['contents', 3, 'bronze', 'compose', '笔耕', '发布了 3 篇内容'],
  ['fans', 5, 'silver', 'staff-filled', '知音', '有 5 位粉丝'],
  ['likes', 20, 'silver', 'heart-filled', '暖心', '获赞 20 次'],
  ['works', 10, 'gold', 'flag-filled', '守信', '完成 10 份品牌合作'],
  ['certified', 1, 'gold', 'medal-filled', '认证', '通过了达人认证'],
  ['fans', 50, 'diamond', 'fire-filled', '人气', '有 50 位粉丝'],
  ['level', 5, 'legendary', 'vip-filled', '星耀', '到达最高的达人等级'],
]

function badgesOf(db: Database, course: Course) {
  const worn = db.all<{ badge_id: number }>('SELECT badge_id FROM creator_badge WHERE member_id = :member_id', {
    member_id: course.member_id,
  })
  return BADGES.map(([count, target, grade, icon, name, description], index) => {
    const id = index + 1
    const has_badge = Number(COUNTS[count](course) >= target)
    const is_equipped = has_badge && Number(worn.some(({ badge_id }) => badge_id === id))
    return { id, badge_config_id: id, name, description, icon, grade, has_badge, status: has_badge, is_equipped }
  })
}

/** Steps are paid once, as soon as the creator sees them; what was reached stays reached. */
function achievementsOf(db: Database, course: Course, now: number) {
  const { member_id: memberId } = course
  let rewarded = 0
  const list = ACHIEVEMENTS.map(([category, count, target, reward_points, icon, [name, description, tips]], index): CreatorAchievement => {
    const id = index + 1
    const source = `creator-achievement:${memberId}:${id}`
    const value = COUNTS[count](course)
    const isPaid = isBooked(db, source)
    if (!isPaid && value >= target && !hadReward(db, memberId, source)) {
      bookReward(db, { memberId, amount: reward_points, kind: 'activity', title: `达人成就：${name}`, source }, now)
      rewarded += reward_points
    }
    const unlocked = isPaid || value >= target
    const current = unlocked ? target : value
    const progress = Math.floor((current / target) * 100)
    return { id, name, description, tips, icon, category, unlocked, current, target, progress, reward_points }
  })
  const reached = list.filter(({ unlocked }) => unlocked)
  const total_points = reached.reduce((sum, { reward_points = 0 }) => sum + reward_points, 0)
  const place = RANKS.filter(([from]) => total_points >= from).length - 1
  const [[from, current_level_name], next] = [RANKS[place]!, RANKS[place + 1]?.[0]]
  return {
    list,
    rewarded,
    stats: {
      total: reached.length,
      total_points,
      current_level_name,
      level_progress: next ? Math.floor(((total_points - from) / (next - from)) * 100) : 100,
      points_to_next_level: next ? next - total_points : 0,
    },
  }
}

const NOTHING = { total: 0, total_points: 0, current_level_name: '', level_progress: 0, points_to_next_level: 0 }

/** What each board counts for the member `m` since then. */
const BOARDS = {
  income: `(SELECT SUM(amount) / 100.0 FROM commission WHERE member_id = m.id AND ${EARNED} AND created_at >= :since)`,
  tasks: `(SELECT COUNT(*) FROM commission WHERE member_id = m.id AND kind = 'task' AND created_at >= :since)
    + (SELECT COUNT(*) FROM unseen_work WHERE member_id = m.id AND kind = 'announcement' AND created_at >= :since)`,
  fans: "(SELECT COUNT(*) FROM follow WHERE kind = 'member' AND target_id = m.id AND created_at >= :since)",
  growth: '(SELECT SUM(amount) FROM growth_log WHERE member_id = m.id AND created_at >= :since)',
}

interface Place {
  user_id: number
  nickname: string
  avatar: string
  value: number
  rank: number
}

export default defineFamily({
  tables: 'CREATE TABLE creator_badge (member_id INTEGER NOT NULL, badge_id INTEGER NOT NULL, PRIMARY KEY (member_id, badge_id))',
  personal: { creator_badge: 'delete' },
  firstData: () => ({ creator_badge: [{ member_id: 2, badge_id: 4 }] }),
  spoken: {
    '/daren/achievement': 'list.name list.description list.tips stats.current_level_name',
    '/daren/badges': 'list.name list.description',
  },
  routes: {
    'GET /daren/achievement': answers<typeof darenApi.getDarenAchievements>(({ db, memberId, now }) => {
      const creator = creatorOf(db, memberId)
      return creator ? db.transaction(() => achievementsOf(db, courseOf(db, creator), now)) : { list: [], rewarded: 0, stats: NOTHING }
    }),
    'GET /daren/badges': answers<typeof darenApi.getDarenBadges>(({ db, memberId }) => {
      const creator = creatorOf(db, memberId)
      return { list: creator ? badgesOf(db, courseOf(db, creator)) : [] }
    }),
    'POST /daren/badges/toggle': answers<typeof darenApi.toggleDarenBadge>(({ db, memberId, input }) => {
      const badge = badgesOf(db, courseOf(db, ownCreator(db, memberId))).find(({ id }) => id === input.id('badge_config_id'))
      if (!badge) return refuse(REFUSED.notThere, '没有这枚勋章')
      if (!badge.has_badge) refuse(REFUSED.badRequest, '这枚勋章还没有获得')
      const is_equipped = Number(input.flag('equip'))
      if (is_equipped) db.run('INSERT OR IGNORE INTO creator_badge VALUES (:memberId, :id)', { memberId, id: badge.id })
      else db.run('DELETE FROM creator_badge WHERE member_id = :memberId AND badge_id = :id', { memberId, id: badge.id })
      return { is_equipped }
    }),
    'GET /daren/ranking': answers<typeof darenApi.getDarenRanking>(
      membersOnly(({ db, memberId, input, now }) => {
        const board = input.oneOf('type', ['income', 'tasks', 'fans', 'growth'], 'income')
        const days = { week: 7, month: 30, all: 0 }[input.oneOf('period', ['week', 'month', 'all'], 'week')]
        const places = `SELECT *, ROW_NUMBER() OVER (ORDER BY value DESC, user_id) AS rank FROM (
          SELECT m.id AS user_id, m.nickname, m.avatar, ${BOARDS[board]} AS value FROM member m WHERE ${IS_CREATOR}) WHERE value > 0`
        const since = days && now - days * DAY
        const withLevel = (place: Place) => ({ ...place, level: creatorOf(db, place.user_id)?.level.level })
        const ownPlace =
          isCreator(db, memberId) && db.one<Place>(`SELECT * FROM (${places}) WHERE user_id = :memberId`, { since, memberId })
        return {
          ...listPage(db, `${places} ORDER BY rank`, { since }, input.page(20), withLevel),
          ...(ownPlace && { my_ranking: withLevel(ownPlace) }),
        }
      }),
    ),
  },
})
