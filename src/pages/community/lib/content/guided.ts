/** How the guided editor helps to begin. */

/** The kinds in the order of their categories on the server, whose ids count from 1. */
export const POST_KINDS = [
  { id: 'review', icon: 'list' },
  { id: 'grass', icon: 'heart-filled' },
  { id: 'shop', icon: 'location-filled' },
  { id: 'knowledge', icon: 'info-filled' },
  { id: 'daily', icon: 'calendar-filled' },
  { id: 'brand', icon: 'shop-filled' },
].map((kind, index) => ({ ...kind, categoryId: index + 1, name: `communityPublishPage.st${kind.id[0]!.toUpperCase()}${kind.id.slice(1)}` }))

/** Each begins the text with a few questions, and chooses a kind. */
export const TEMPLATES = (
  [
    ['shop-filled', 'shop'],
    ['star-filled', 'review'],
    ['gift-filled', 'grass'],
    ['camera-filled', 'daily'],
  ] as const
).map(([icon, kind], index) => ({
  id: index + 1,
  icon,
  categoryId: POST_KINDS.find(({ id }) => id === kind)!.categoryId,
  name: `communityPublishPage.qt${index + 1}Name`,
  note: `communityPublishPage.qt${index + 1}Desc`,
  text: `communityPublishPage.qt${index + 1}Text`,
}))
