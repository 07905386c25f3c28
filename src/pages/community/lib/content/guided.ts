/** How the guided editor helps to begin. */
import type { ContentCategory } from '@/api/modules/content'
import { sayBothWays } from '@/utils/i18n'
import { capital } from '@/utils/tables'

/** `own` stands for a kind that the server has no category for: no post is sent with a number below 0. */
const POST_KINDS = (
  [
    { id: 'review', icon: 'list' },
    { id: 'grass', icon: 'heart-filled' },
    { id: 'shop', icon: 'location-filled' },
    { id: 'knowledge', icon: 'info-filled' },
    { id: 'daily', icon: 'calendar-filled' },
    { id: 'brand', icon: 'shop-filled' },
  ] as const
).map((kind, index) => ({ ...kind, own: -1 - index, name: `communityPublishPage.st${capital(kind.id)}` as const }))

export const kindsAmong = (categories: ContentCategory[]) =>
  POST_KINDS.map((kind) => {
    const names = sayBothWays(kind.name)
    return { ...kind, categoryId: categories.find(({ name, title }) => names.includes(name || title))?.id ?? kind.own }
  })

/** Each begins the text with a few questions, and chooses a kind. */
export const TEMPLATES = (
  [
    ['shop-filled', 'shop', 1],
    ['star-filled', 'review', 2],
    ['gift-filled', 'grass', 3],
    ['camera-filled', 'daily', 4],
  ] as const
).map(([icon, kind, id]) => ({
  id,
  icon,
  kind,
  name: `communityPublishPage.qt${id}Name` as const,
  note: `communityPublishPage.qt${id}Desc` as const,
  text: `communityPublishPage.qt${id}Text` as const,
}))
