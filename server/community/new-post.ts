/** What a member writes, whichever page sends it: checked, not too much at once, and counted as a post. */
import { REFUSED } from '@/api/codes'
import { refuse, type Call, type Database, type Values } from '../family'
import { countActions, recordAction } from '../members/actions'
import { HOUR } from '../time'
import { relatedItem, type Related } from './post-record'
import { POST_CATEGORIES } from './posts'
import { needOpen } from '../members/publishing'

const MOST_LETTERS = 10_000
const MOST_PICTURES = 9
const MOST_TAGS = 5
/** Or one member could fill everybody's feed. */
const MOST_AN_HOUR = 20

/** Only what the item is, as JSON text: its name and price are read where they are kept. */
function relatedIn({ db, input }: Call): Related[] {
  const text = input.text('related_content', '')
  if (!text) return []
  try {
    const { type, target_id } = JSON.parse(text) as Related
    if (relatedItem(db, { type, target_id: Number(target_id) }, undefined)) return [{ type, target_id: Number(target_id) }]
  } catch {
    /* refused below */
  }
  return refuse(REFUSED.badRequest, '关联的内容已经不在了')
}

function categoryIn({ input }: Call): number {
  const id = input.integer('category_id', 0)
  return !id || POST_CATEGORIES.some((category) => category.id === id) ? id : refuse(REFUSED.badRequest, '参数不正确：category_id')
}

/** A part of a position. */
export function degrees({ input }: Call, name: string, most: number): number {
  const value = input.number(name)
  return Math.abs(value) <= most ? value : refuse(REFUSED.badRequest, `参数不正确：${name}`)
}

/** Tasks that ask for a picture count only posts that have one. */
export function recordPost(db: Database, memberId: number, id: number, images: string[], now: number): void {
  recordAction(db, memberId, 'post', `post:${id}`, now)
  if (images.length) recordAction(db, memberId, 'photo', `post:${id}`, now)
}

/** `where` says from where it comes, and what it belongs to. Returns the post's number. */
export function writePost(call: Call, where: Values): number {
  const { db, memberId, input, now } = call
  needOpen(db, 'community')
  const tags = input
    .list<unknown>('tags', [])
    .map((tag) => (typeof tag === 'string' ? tag.trim().slice(0, 20) : ''))
    .filter(Boolean)
  const post = {
    member_id: memberId,
    title: input.text('title', '', 50),
    content: input.text('content', undefined, MOST_LETTERS),
    images: input.pictures('images', MOST_PICTURES),
    tags: [...new Set(tags)].slice(0, MOST_TAGS),
    category_id: categoryIn(call),
    assisted: input.flag('is_ai_generated'),
    ...where,
    related: relatedIn(call),
    created_at: now,
  }
  const published = countActions(db, memberId, 'post', now - HOUR) + countActions(db, memberId, 'removed', now - HOUR)
  if (published >= MOST_AN_HOUR) refuse(REFUSED.tooOften, '发得太快了，过一会儿再来')
  return db.transaction(() => {
    const id = db.insert('post', post)
    recordPost(db, memberId, id, post.images, now)
    return id
  })
}
