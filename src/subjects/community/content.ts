/** One post in full, as its own page shows it. */
import type { ContentAuthor, ContentRecord, RelatedItem } from '@/api/modules/content'
import { numberOf } from '@/utils/fields'
import { t } from '@/utils/i18n'
import { normalizeCommunityImageUrl } from './images'

/** A present 0 counts: only what is missing is looked for under the next name. */
export const figureOf = (record: ContentRecord, of: 'like' | 'comment' | 'share'): number =>
  numberOf(record[`${of}_count`], record.stats?.[`${of}_count`], record[`${of}Count`])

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

/** Pictures in the text lie where those of posts do, and all look alike. */
export const withPictures = (markup: string, style = 'margin:4px 0;border-radius:4px') =>
  markup.replace(/<img\b([^>]*)>/gi, (_, attributes: string) => {
    const source = /\ssrc\s*=\s*(?:"([^"]*)"|'([^']*)')/i.exec(attributes)
    return `<img src="${normalizeCommunityImageUrl(source?.[1] ?? source?.[2])}" style="${style}">`
  })

export function normalizeContentDetail(record: ContentRecord | null | undefined): ContentDetail | undefined {
  if (!record) return undefined
  const given = record.author ??
    record.user ?? {
      id: record.user_id ?? 0,
      nickname: record.user_nickname || t('communityPage.anonymous'),
      avatar: record.user_avatar,
    }
  const author = { ...given, avatar: normalizeCommunityImageUrl(given.avatar) }
  const tags = listOf(record.tags)
  return {
    ...record,
    author,
    user: { ...author },
    user_id: record.user_id ?? author.id,
    _user_type: record._user_type || 'user',
    title: record.title || '',
    // A tag that is no topic has no page.
    topics: record.topics ?? tags.map((name) => ({ id: 0, name })),
    content: withPictures(record.content || record.summary || ''),
    task_title: record.task_title || record.task_name || '',
    tags,
    related: listOf(record.related).map((item) => ({ ...item, cover_image: normalizeCommunityImageUrl(item.cover_image) })),
    images: listOf(record.images).map(normalizeCommunityImageUrl).filter(Boolean),
    product: record.product && { ...record.product, image: normalizeCommunityImageUrl(record.product.image) },
    latitude: numberOf(record.latitude) || undefined,
    longitude: numberOf(record.longitude) || undefined,
  }
}
