/** How the guided editor helps to begin. */
import { capital } from '@/utils/tables'

/** The kinds in the order of their categories on the server, whose ids count from 1. */
export const POST_KINDS = (
  [
    { id: 'review', icon: 'list' },
    { id: 'grass', icon: 'heart-filled' },
    { id: 'shop', icon: 'location-filled' },
    { id: 'knowledge', icon: 'info-filled' },
    { id: 'daily', icon: 'calendar-filled' },
    { id: 'brand', icon: 'shop-filled' },
  ] as const
).map((kind, index) => ({ ...kind, categoryId: index + 1, name: `communityPublishPage.st${capital(kind.id)}` as const }))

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
  categoryId: POST_KINDS.find(({ id }) => id === kind)!.categoryId,
  name: `communityPublishPage.qt${id}Name` as const,
  note: `communityPublishPage.qt${id}Desc` as const,
  text: `communityPublishPage.qt${id}Text` as const,
}))
