/** Posts as the app reads them: who speaks, what it is about, and for deeds the card that leads there. */
import type { ContentAuthor, ContentRecord, RelatedItem } from '@/api/modules/content'
import type { Database } from '../family'
import { shortAmount, yuan } from '@/utils/money'
import { SAMPLE_ZONES } from '../samples/places'
import { SAMPLE_PLACES } from '../samples/walk-places'
import { dayText, timeText } from '../time'
import { brandById, brandTag } from '../brands/brands'
import { FOR_EVERYBODY } from '../creators/creator-tasks'
import { OWN_POSTS } from '../creators/creators'
import { followerCount, isFollowing } from '../friends/follows'
import { gameOf } from '../play/game-rows'
import { cardOf, memberById } from '../members/members'
import { POSTS, SEEN, type Post } from './posts'
import { buyerOf } from '../products/product-record'
import { priceFor, type Product } from '../products/products'
import { signinsOf, streakOf } from '../tasks/signin'
import type { Task } from '../tasks/task'
import { memberMarks } from './member-marks'

export interface Related {
  type: 'product' | 'task'
  target_id: number
}

/** For what it costs whoever looks at it. Undefined for what is no longer there. */
export function relatedItem(db: Database, { type, target_id }: Related, viewerId: number | undefined): RelatedItem | undefined {
  if (type === 'product') {
    const product = db.one<Product>('SELECT * FROM product WHERE id = :target_id AND on_shelf', { target_id })
    if (!product) return undefined
    const { points, cash } = priceFor(product, buyerOf(db, viewerId).level)
    return {
      type,
      target_id,
      title: product.name,
      cover_image: product.image,
      integral_price: points,
      cash_price: yuan(cash),
      route: `/pages/exchange/detail?id=${target_id}`,
    }
  }
  const task = type === 'task' ? db.one<Task>(`SELECT * FROM task WHERE id = :target_id AND id ${FOR_EVERYBODY}`, { target_id }) : undefined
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
const DEEDS: Record<string, { label: string; read: (db: Database, post: Post, now: number) => Partial<ContentRecord> | undefined }> = {
  game_reward: {
    label: '小游戏',
    read: (db, { subject }) => {
      const round = db.one<{ code: string; reward_eggs: number; played_count: number }>(
        `
        SELECT r.game AS code, r.reward AS reward_eggs, COALESCE((SELECT players FROM game_total t WHERE t.game = r.game), 0) AS played_count
        FROM game_round r WHERE r.id = :subject`,
        { subject },
      )
      return round && { game: { ...round, name: gameOf(round.code).name, icon_url: '', route: '' } }
    },
  },
  task: {
    label: '完成任务',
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
            cash: order.cash ? shortAmount(yuan(order.cash)) : '',
            route: `/pages/exchange/detail?id=${order.product_id}`,
          },
        }
      )
    },
  },
  checkin: {
    label: '每日签到',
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
    read: (_, { subject }) => {
      const spot = SAMPLE_PLACES.find(({ id }) => id === subject)
      return (
        spot && {
          location: spot.name,
          latitude: spot.latitude,
          longitude: spot.longitude,
          card: { kind: 'citywalk', title: spot.name, sub: `${spot.city} · 走到这里打了卡`, route: `/pages/citywalk/spot?id=${spot.id}` },
        }
      )
    },
  },
  /** Marked or visited on the walks, by who wants others to see that. */
  citywalk_deed: {
    label: '城市漫步',
    read: (db, { subject }) => {
      const deed = db.one<{ title: string; sub: string; route: string }>('SELECT title, sub, route FROM walk_told WHERE id = :subject', {
        subject,
      })
      return deed && { card: { kind: 'citywalk', ...deed } }
    },
  },
  /** Written in a quarter of the walks. */
  citywalk_zone: {
    label: '城市漫步',
    read: (_, { subject }) => {
      const quarter = SAMPLE_ZONES.find(({ id }) => id === subject)
      return (
        quarter && {
          card: {
            kind: 'citywalk',
            title: quarter.name,
            sub: `${quarter.city} · ${quarter.district}`,
            gallery_kind: 'ugc',
            route: `/pages/citywalk/detail?key=${quarter.zone_key}`,
          },
        }
      )
    },
  },
  /** The question is ours and comes in the reader's language, where members' titles stay as they are. */
  vote: { label: '投票', read: (_, { title }) => ({ title: '', summary: title }) },
  signature: {
    label: '个性签名',
    read: (db, { member_id }) => {
      const { nickname, avatar } = memberById(db, member_id)
      const topics = db.value<number>(`SELECT COUNT(*) FROM ${OWN_POSTS}`, { memberId: member_id })!
      return { user_card: { user_id: member_id, nickname, avatar, fans: followerCount(db, 'member', member_id), topics, route: '' } }
    },
  },
}

const ENTITIES: Record<string, string> = { '&': '&amp;', '<': '&lt;', '>': '&gt;', '"': '&quot;', "'": '&#039;', '\n': '<br>' }
/** The app reads the words of posts as markup: what a member types must come out as typed. */
export const markupOf = (text: string) => text.replace(/[&<>"'\n]/g, (sign) => ENTITIES[sign]!)

/** Who speaks: a member, a brand through its owner, or the app itself. */
function authorOf(db: Database, { member_id, brand_id }: Post, now: number): ContentAuthor {
  if (!member_id) return { id: 0, nickname: 'Pembrik', avatar: '', is_verified: 2 }
  const member = memberById(db, member_id)
  if (brand_id) {
    const { name, logo } = brandById(db, brand_id)
    return { id: member_id, nickname: name, avatar: logo, user_level: 0, is_vip: 0, is_verified: 2 }
  }
  return { ...cardOf(member), ...memberMarks(db, member, now) }
}

/** Tags that many use are topics, which have a page. */
const topicsIn = (db: Database, tags: string) =>
  db.all<{ id: number; name: string }>(
    'SELECT t.id, t.name FROM json_each(:tags) tag JOIN content_topic t ON t.name = tag.value ORDER BY tag.key',
    { tags },
  )

export function postRecord(db: Database, post: Post, viewerId: number | undefined, now: number): ContentRecord {
  const me = viewerId ?? 0
  const author = authorOf(db, post, now)
  const brand = post.brand_id ? brandById(db, post.brand_id) : undefined
  const deed = DEEDS[post.source]
  const children =
    deed && !post.parent_id ? db.all<Post>(`${POSTS} WHERE p.parent_id = :id AND ${SEEN} ORDER BY p.created_at`, { id: post.id, me }) : []
  const stats = { like_count: post.likes, comment_count: post.comments, share_count: post.shares }
  return {
    id: post.id,
    _table_source: 'topics',
    _user_type: brand ? 'brand' : 'user',
    author,
    author_id: author.id,
    author_name: author.nickname,
    user_id: author.id,
    user_nickname: author.nickname,
    user_avatar: author.avatar,
    user_has_avatar_frame: !!author.user_has_avatar_frame,
    user_level: author.user_level ?? 0,
    is_vip: author.is_vip ?? 0,
    ...(brand && brandTag(brand)),
    title: post.title,
    content: markupOf(post.content || (post.source === 'signature' ? memberById(db, post.member_id).signature : '')),
    category_id: post.category_id,
    is_ai_generated: !!post.assisted,
    images: JSON.parse(post.images),
    tags: JSON.parse(post.tags),
    topics: topicsIn(db, post.tags),
    location: post.location,
    ...(post.latitude !== null && post.longitude !== null && { latitude: post.latitude, longitude: post.longitude }),
    related: (JSON.parse(post.related) as Related[]).map((item) => relatedItem(db, item, viewerId)).filter((item) => item !== undefined),
    ...stats,
    stats,
    view_count: post.views,
    is_liked: db.has('SELECT 1 FROM post_like WHERE post_id = :id AND member_id = :me', { id: post.id, me }),
    is_followed: brand ? isFollowing(db, viewerId, 'brand', brand.id) : isFollowing(db, viewerId, 'member', post.member_id),
    pinned: !!post.pinned,
    ...(post.review === 'rejected' && { is_rejected: true }),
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

/** What a post is called in a list. A deed has no words of its own, but its card has. */
export const titleOf = ({ title, summary, card, game }: ContentRecord): string => title || summary || card?.title || game?.name || ''
