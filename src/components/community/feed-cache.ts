/**
 * The head of the tab's feed, kept for each order, so that it has something to show before the server answers. What is done
 * to a post on another page is told here: `changePosts`, `removePosts`, `addPost`; a follow tells of itself. Lists on screen
 * join with `followPosts`; those of `usePagedList` also read again when they come back.
 */
import { onScopeDispose } from 'vue'
import type { ContentRecord } from '@/api/modules/content'
import { followKey } from '@/subjects/community/content'
import { onFollow } from '@/subjects/community/follows'
import { normalizeTopics, type TopicItem } from '@/subjects/community/topic'
import { isPlainObject, rowsOf } from '@/utils/fields'
import { getLocale } from '@/utils/i18n'
import { readStorageSafe, writeStorageSafe } from '@/utils/storage'
import { currentAuthor } from './member'

export const SORTS = ['hot', 'new', 'popular'] as const
export type Sort = (typeof SORTS)[number]

export const FRESH_MS = 5 * 60 * 1000
const KEPT = 8

interface Entry {
  ts: number
  list: ContentRecord[]
  /** Likes and follows in the list are this member's, and so are name and picture on their own posts. */
  member: string
  /** Some of its words are the server's. */
  language: string
}

const memory = new Map<string, Entry>()
const keyOf = (sort: string) => `community_feed_v8_${sort}`

/** A cut text says so, and does not end within a tag or an entity. */
const cut = (text: string | undefined, length: number) =>
  text && text.length > length ? `${text.slice(0, length - 1).replace(/(?:<[^>]*|&[#\w]*)$/, '')}…` : text

function trimmed(record: ContentRecord): ContentRecord {
  const isWalk = record.source_type?.startsWith('citywalk_')
  return {
    ...record,
    title: cut(record.title, 80),
    content: cut(record.content, 240),
    images: record.images?.slice(0, isWalk ? 4 : 3),
    related: record.related?.slice(0, 2),
    ...(record._children && {
      _children: rowsOf(record._children)
        .slice(0, 3)
        .map((child) => ({ ...child, title: cut(child.title, 80), content_summary: cut(child.content_summary, 120) })),
    }),
  }
}

/** An empty answer does not take away what there is to show meanwhile. */
export const saveFeed = (sort: string, list: ContentRecord[]) => void (list.length && keep(sort, list, Date.now()))

function keep(sort: string, list: ContentRecord[], ts: number): void {
  const entry = { ts, list: rowsOf(list).slice(0, KEPT).map(trimmed), member: currentAuthor(), language: getLocale() }
  memory.set(sort, entry)
  writeStorageSafe(keyOf(sort), entry)
}

function readStored(sort: string): Entry | undefined {
  const entry = readStorageSafe<Entry | undefined>(keyOf(sort), undefined)
  return isPlainObject(entry) && Array.isArray(entry.list) && Number.isFinite(entry.ts) ? entry : undefined
}

export function readFeed(sort: string): Entry | undefined {
  const entry = memory.get(sort) ?? readStored(sort)
  return entry?.list.length && entry.member === currentAuthor() && entry.language === getLocale() ? entry : undefined
}

type Posts<Post> = (posts: Post[]) => Post[]
/** What hits a post as the server sends it as well as one that a page has read. */
type Meant = (post: ContentRecord | TopicItem) => boolean
type Changes = Partial<Record<'is_liked' | 'is_followed', boolean> & Record<'like_count' | 'comment_count' | 'share_count', number>>

interface Feed {
  apply: (change: Posts<TopicItem>) => void
  takesNew?: boolean
}
/** Those on screen, and those on pages below. */
const feeds = new Set<Feed>()

/** Keeps a list of posts in step: followPosts(change => (items.value = change(items.value))) */
export function followPosts(apply: Feed['apply'], { takesNew }: { takesNew?: boolean } = {}): void {
  const feed = { apply, takesNew }
  feeds.add(feed)
  onScopeDispose(() => feeds.delete(feed))
}

/** What is kept changes too, and stays as old as it is. */
function changeKept(change: Posts<ContentRecord>): void {
  for (const sort of SORTS) {
    const entry = readFeed(sort)
    if (entry) keep(sort, change(entry.list), entry.ts)
  }
}

/** Only after the server has confirmed it. */
export function changePosts(isMeant: Meant, changes: Changes): void {
  const change = <Post extends ContentRecord | TopicItem>(posts: Post[]) =>
    posts.map((post) => (isMeant(post) ? { ...post, ...changes } : post))
  changeKept(change)
  feeds.forEach(({ apply }) => apply(change))
}

onFollow((whom, is_followed) => changePosts((post) => followKey(post) === whom, { is_followed }))

export function removePosts(isMeant: Meant): void {
  const change = <Post extends ContentRecord | TopicItem>(posts: Post[]) => posts.filter((post) => !isMeant(post))
  changeKept(change)
  feeds.forEach(({ apply }) => apply(change))
}

/** A post of the member's own stands on top. */
export function addPost(record: ContentRecord): void {
  changeKept((posts) => [record, ...posts])
  feeds.forEach(({ apply, takesNew }) => takesNew && apply((posts) => [...normalizeTopics([record]), ...posts]))
}
