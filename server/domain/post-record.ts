/** Posts as the app reads them: who speaks, what it is about, and for deeds the card that leads there. */
import type { RelatedItem, TopicRecord } from '@/api/modules/community'
import type { Database } from '../family'
import { yuan } from '../money'
import { SAMPLE_SPOTS } from '../samples/cities'
import { dayText, timeText } from '../time'
import { brandById, brandTag } from './brands'
import { followerCount, isFollowing } from './follows'
import { COUNTS } from './game-boards'
import { gameOf } from './game-rows'
import { levelOf } from './levels'
import { cardOf, memberById } from './members'
import type { Product } from './products'
import { signinsOf, streakOf } from './signin'
import type { Task } from './tasks'
import { hasAvatarFrame } from './unlocks'

/**
 * Kept as JSON in post.related. Only type and id are stored; title, picture and price are looked
 * up by relatedItem each time the post is read.
 */
export interface Related {
  type: 'product' | 'task'
  target_id: number
}

/**
 * A row of post with one addition: likes is no column but is counted by WITH_LIKES, so a plain
 * SELECT * does not give a complete Post.
 */
export interface Post {
  id: number
  /**
   * 0 for a post that stands by itself, otherwise the id of the post it is grouped under.
   */
  parent_id: number
  member_id: number
  /** A brand speaks through its owner. */
  brand_id: number
  title: string
  content: string
  /**
   * Images, tags and related are JSON text. postRecord parses them without a fallback, so even an
   * empty one must be written as [].
   */
  images: string
  tags: string
  location: string
  related: string
  /** "user" for words, else what kind of deed `subject` is. */
  source: string
  /**
   * Which table this id belongs to depends on source: a round for game_reward, a participation for
   * task, an order for exchange, a spot for citywalk_checkin. The readers for checkin and
   * signature go by the member instead.
   */
  subject: number
  pinned: number
  created_at: number
  likes: number
}

/** Posts as `postRecord` reads them; conditions name the table `p`. */
export const WITH_LIKES = 'SELECT p.*, (SELECT COUNT(*) FROM post_like l WHERE l.post_id = p.id) AS likes FROM post p'

/** What a member wrote, without the deeds that stand in the feed by themselves. */
export const OWN_WORDS = `${WITH_LIKES} WHERE p.member_id = :memberId AND p.brand_id = 0 AND p.source = 'user' ORDER BY p.created_at DESC, p.id DESC`

/** Undefined for what is no longer there. */
export function relatedItem(db: Database, { type, target_id }: Related): RelatedItem | undefined {
  // Reads the product as it is now, so an old post shows today's name and price.
  if (type === 'product') {
    const product = db.one<Product>('SELECT * FROM product WHERE id = :target_id', { target_id })
    return (
      product && {
        type,
        target_id,
        title: product.name,
        cover_image: product.image,
        integral_price: product.points,
        cash_price: yuan(product.cash),
        route: `/pages/exchange/detail?id=${target_id}`,
      }
    )
  }
  // The type comes out of stored JSON, so a value other than the two known ones is possible; it
  // ends as undefined like a deleted task, and postRecord drops it from the list.
  const task = type === 'task' ? db.one<Task>('SELECT * FROM task WHERE id = :target_id', { target_id }) : undefined
  return (
    task && {
      type,
      target_id,
      title: task.title,
      cover_image: task.cover,
      integral_price: task.reward,
      cash_price: 0,
      route: `/pages/task/detail?id=${target_id}`,
    }
  )
}

/** What a member did: a card that is read from the records of the deed itself. */
const DEEDS: Record<string, { label: string; read: (db: Database, post: Post, now: number) => Partial<TopicRecord> | undefined }> = {
  game_reward: {
    label: '小游戏',
    // The inner query counts members, not rounds: somebody who played the same game three times
    // adds one to played_count. COUNTS is a condition pasted into the SQL, so it has to fit the
    // table game_round there.
    read: (db, { subject }) => {
      const round = db.one<{ code: string; reward_eggs: number; played_count: number }>(
        `
        SELECT r.game AS code, r.reward AS reward_eggs,
          (SELECT COUNT(DISTINCT member_id) FROM game_round o WHERE o.game = r.game AND ${COUNTS}) AS played_count
        FROM game_round r WHERE r.id = :subject`,
        { subject },
      )
      return round && { game: { ...round, name: gameOf(round.code).name, icon_url: '', route: '' } }
    },
  },
  task: {
    label: '完成任务',
    // The subject is the participation, and the task is reached through it. An ends_at of 0 means
    // the task has no end, which is why it is tested before the comparison; otherwise such a task
    // would look long over.
    read: (db, { subject }, now) => {
      const task = db.one<Task>('SELECT t.* FROM participation r JOIN task t ON t.id = r.task_id WHERE r.id = :subject', { subject })
      return (
        task && {
          card: {
            kind: 'task',
            title: task.title,
            task_id: task.id,
            reward_eggs: task.reward,
            degraded: task.ends_at > 0 && task.ends_at < now,
          },
        }
      )
    },
  },
  exchange: {
    label: '兑换好物',
    // Name, picture and cost come from the order, which keeps what was true when it was placed.
    // Only the route leads to the product as it is today. Without cash the field is an empty text,
    // not "0".
    read: (db, { subject }) => {
      const order = db.one<{ product_id: number; name: string; image: string; points: number; cash: number }>(
        'SELECT * FROM purchase WHERE id = :subject',
        { subject },
      )
      return (
        order && {
          card: {
            kind: 'exchange',
            title: order.name,
            image: order.image,
            cost_eggs: order.points,
            cash: order.cash ? String(yuan(order.cash)) : '',
            route: `/pages/exchange/detail?id=${order.product_id}`,
          },
        }
      )
    },
  },
  checkin: {
    label: '每日签到',
    // The streak is counted for the day of the post, not for today, so an old post does not grow
    // with later sign-ins. A streak of 1 gets the plain title, and a day without a matching row
    // shows 0 eggs.
    read: (db, { member_id, created_at }) => {
      const day = dayText(created_at)
      const rows = signinsOf(db, member_id)
      const { length } = streakOf(new Set(rows.map((row) => row.day)), day)
      return {
        card: {
          kind: 'checkin',
          title: length > 1 ? `连续签到 ${length} 天` : '签到',
          reward_eggs: rows.find((row) => row.day === day)?.points ?? 0,
          route: '/pages/ai/signin/index',
        },
      }
    },
  },
  citywalk_checkin: {
    label: '城市漫步',
    // Spots come from the sample list, not from the database. An id that is not in it gives no
    // card, and the post is shown without one.
    read: (_, { subject }) => {
      const spot = SAMPLE_SPOTS.find(({ id }) => id === subject)
      return (
        spot && {
          card: { kind: 'citywalk', title: spot.name, sub: `${spot.city} · 走到这里打了卡`, route: `/pages/citywalk/spot?id=${spot.id}` },
        }
      )
    },
  },
  signature: {
    label: '个性签名',
    // Nickname, avatar, fans and topics are all read at this moment, so the card follows the
    // member's later changes. Topics counts posts in words only, not deeds.
    read: (db, { member_id }) => {
      const { nickname, avatar } = memberById(db, member_id)
      const topics = db.one<{ count: number }>("SELECT COUNT(*) AS count FROM post WHERE member_id = :member_id AND source = 'user'", {
        member_id,
      })!.count
      return { user_card: { user_id: member_id, nickname, avatar, fans: followerCount(db, 'member', member_id), topics, route: '' } }
    },
  },
}

/**
 * Needs an entry for each sign in the pattern of markupOf. That replaces in a single pass, so the
 * & of an inserted entity is not escaped again: a<b&c becomes a&lt;b&amp;c.
 */
const ENTITIES: Record<string, string> = { '&': '&amp;', '<': '&lt;', '>': '&gt;', '"': '&quot;', "'": '&#039;', '\n': '<br>' }
/** The app reads the words of posts as markup: what a member types must come out as typed. */
export const markupOf = (text: string) => text.replace(/[&<>"'\n]/g, (sign) => ENTITIES[sign]!)

/**
 * Calls itself for the posts grouped under this one. Without a viewerId nothing is marked as
 * liked.
 */
export function postRecord(db: Database, post: Post, viewerId: number | undefined, now: number): TopicRecord {
  const member = memberById(db, post.member_id)
  // For a brand, member is still the owner and user_id stays the owner's, but name and logo are
  // the brand's, and level, VIP mark and avatar frame are switched off. Following then refers to
  // the brand, not to the owner.
  const brand = post.brand_id ? brandById(db, post.brand_id) : undefined
  // Undefined for "user" and for any source without an entry: such a post gets no card, an empty
  // label and no children.
  const deed = DEEDS[post.source]
  // Only a deed without a parent looks for children. A child has a parent_id, so the recursion
  // ends after one level. Its likes are set to 0 here rather than counted.
  const children =
    deed && !post.parent_id ? db.all<Post>('SELECT *, 0 AS likes FROM post WHERE parent_id = :id ORDER BY created_at', { id: post.id }) : []
  // The order of the spreads matters: fields from the deed come after the common ones and would
  // win over them. A signature post without content shows the member's present signature. The
  // group count includes the post itself, so 2 children give 3; with none, spreading the 0 adds no
  // fields at all.
  return {
    id: post.id,
    _table_source: 'topics',
    _user_type: brand ? 'brand' : 'user',
    user_id: member.id,
    user_nickname: brand?.name ?? member.nickname,
    user_avatar: brand?.logo ?? cardOf(member).avatar,
    user_has_avatar_frame: !brand && hasAvatarFrame(db, member.id),
    user_level: brand ? 0 : levelOf(member.growth).level,
    is_vip: Number(!brand && member.vip_ends_at > now),
    ...(brand && brandTag(brand)),
    title: post.title,
    content: markupOf(post.content || (post.source === 'signature' ? member.signature : '')),
    images: JSON.parse(post.images),
    tags: JSON.parse(post.tags),
    location: post.location,
    related: (JSON.parse(post.related) as Related[]).map((item) => relatedItem(db, item)).filter((item) => item !== undefined),
    like_count: post.likes,
    is_liked: !!viewerId && !!db.one('SELECT 1 FROM post_like WHERE post_id = :id AND member_id = :viewerId', { id: post.id, viewerId }),
    is_followed: brand ? isFollowing(db, viewerId, 'brand', brand.id) : isFollowing(db, viewerId, 'member', member.id),
    pinned: !!post.pinned,
    source_type: post.source,
    source_label: deed?.label ?? '',
    created_at: timeText(post.created_at),
    ...deed?.read(db, post, now),
    ...(children.length && {
      _grouped: true,
      grouped_count: children.length + 1,
      _children: children.map((child) => postRecord(db, child, viewerId, now)),
    }),
  }
}
