/** One post in full, as its own page shows it. */
import type { ContentAuthor, ContentRecord, RelatedItem } from '@/api/modules/content'
import { withoutTokens } from '@/utils/emoji/table'
import { countOf, numberOf, textOf, withoutNulls } from '@/utils/fields'
import { t } from '@/utils/i18n'
import { normalizeCommunityImageUrl } from './images'

/** A present 0 counts: only what is missing is looked for under the next name. */
export const figureOf = (record: ContentRecord, of: 'like' | 'comment' | 'share'): number =>
  numberOf(record[`${of}_count`], record.stats?.[`${of}_count`], record[`${of}Count`])

/** For pages on which the figures in `stats` count first. */
export const countedByStats = (post: ContentRecord): ContentRecord => ({ ...post, ...withoutNulls(post.stats ?? {}) })

type Written = Pick<
  ContentRecord,
  'author' | 'user' | 'author_id' | 'author_name' | 'user_id' | 'user_nickname' | 'user_avatar' | '_user_type' | 'brand_id' | 'homepage_id'
>

const writerOf = ({ author, user }: Written) => author ?? user ?? undefined
const writerIdOf = (post: Written): number => countOf(post.user_id, writerOf(post)?.id, post.author_id)

/** Who wrote a post: in a record of their own, or in fields beside the words. */
export const authorOf = (post: Written): ContentAuthor => ({
  ...writerOf(post),
  id: writerIdOf(post),
  nickname: textOf(post.author_name, writerOf(post)?.nickname, post.user_nickname),
  avatar: normalizeCommunityImageUrl(writerOf(post)?.avatar || post.user_avatar),
})

/** All posts of one author have the same, and a brand is not the member who speaks for it. Empty where nobody is named. */
export function authorKey(post: Written): string {
  const brandId = post._user_type === 'brand' && countOf(post.brand_id, post.homepage_id)
  const id = brandId || writerIdOf(post)
  return id ? `${brandId ? 'brand' : 'user'} ${id}` : ''
}

/** Whom one follows there. Servers that number no brands know them by the member who speaks. */
export const followKey = (post: Written): string => authorKey(post.brand_id ? post : { ...post, _user_type: 'user' })

export interface ContentDetail extends ContentRecord {
  author: ContentAuthor
  user: ContentAuthor
  user_id: number
  _user_type: string
  title: string
  content: string
  task_title: string
  tags: string[]
  topics: { id: number; name: string }[]
  related: RelatedItem[]
  images: string[]
  latitude?: number
  longitude?: number
}

const listOf = <Item,>(value: Item[] | undefined): Item[] => (Array.isArray(value) ? value : [])

/** Pictures in the text lie where those of posts do, and stand alike. How wide one is, and what it is called, its writer has said. */
export const withPictures = (markup: string, style = 'margin:4px 0;border-radius:4px') =>
  markup.replace(/<img\b([^>]*)>/gi, (_, attributes: string) => {
    const keptAttributes = attributes
      .replace(/\s+style\s*=\s*"[^"]*"/i, '')
      .replace(
        /(\s)src\s*=\s*(?:"([^"]*)"|'([^']*)')/i,
        (_all, blank, double, single) => `${blank}src="${normalizeCommunityImageUrl(double ?? single)}"`,
      )
      .replace(/\s*\/?\s*$/, '')
    return `<img${keptAttributes} style="${style}">`
  })

/** Words without a tag are plain: their lines stay lines. */
const markupOf = (text: string) => (/<[^>]+>/.test(text) ? withPictures(text) : text.replaceAll('<', '&lt;').replace(/\r?\n/g, '<br/>'))

export function normalizeContentDetail(record: ContentRecord | null | undefined): ContentDetail | undefined {
  if (!record) return undefined
  const found = authorOf(record)
  const author = { ...found, nickname: found.nickname || t('communityPage.anonymous') }
  const tags = listOf(record.tags)
  return {
    ...record,
    author,
    user: { ...author },
    user_id: author.id,
    _user_type: record._user_type || 'user',
    title: record.title || '',
    // A tag that is no topic has no page.
    topics: record.topics ?? tags.map((name) => ({ id: 0, name })),
    content: markupOf(withoutTokens(record.content || record.summary || '')),
    task_title: record.task_title || record.task_name || '',
    tags,
    related: listOf(record.related).map((item) => ({ ...item, cover_image: normalizeCommunityImageUrl(item.cover_image) })),
    images: listOf(record.images).map(normalizeCommunityImageUrl).filter(Boolean),
    product: record.product && { ...record.product, image: normalizeCommunityImageUrl(record.product.image) },
    latitude: numberOf(record.latitude) || undefined,
    longitude: numberOf(record.longitude) || undefined,
  }
}
