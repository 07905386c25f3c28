/** The head of the feed, kept for each order, so that the tab has something to show before the server answers. */
import type { ContentRecord } from '@/api/modules/content'
import { isPlainObject } from '@/utils/fields'
import { readStorageSafe, writeStorageSafe } from '@/utils/storage'
import { currentMember } from './member'

export const FRESH_MS = 5 * 60 * 1000
const KEPT = 8

interface Entry {
  ts: number
  list: ContentRecord[]
  /** Likes and follows in the list are this member's. */
  member: string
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
      _children: record._children
        .slice(0, 3)
        .map((child) => ({ ...child, title: cut(child.title, 80), content_summary: cut(child.content_summary, 120) })),
    }),
  }
}

export function saveFeed(sort: string, list: ContentRecord[], ts = Date.now()): void {
  if (!list.length) return
  const entry = { ts, list: list.slice(0, KEPT).map(trimmed), member: currentMember() }
  memory.set(sort, entry)
  writeStorageSafe(keyOf(sort), entry)
}

function readStored(sort: string): Entry | undefined {
  const entry = readStorageSafe<Entry | undefined>(keyOf(sort), undefined)
  return isPlainObject(entry) && Array.isArray(entry.list) && Number.isFinite(entry.ts) ? entry : undefined
}

export function readFeed(sort: string): Entry | undefined {
  const entry = memory.get(sort) ?? readStored(sort)
  return entry?.list.length && entry.member === currentMember() ? entry : undefined
}

/** A like or a new post shows in the kept lists too, which stay as old as they are. */
export function changeFeed(sorts: readonly string[], change: (list: ContentRecord[]) => ContentRecord[]): void {
  for (const sort of sorts) {
    const entry = readFeed(sort)
    if (entry) saveFeed(sort, change(entry.list), entry.ts)
  }
}
