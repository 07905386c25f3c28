/** The texts of a guide, put together from its places, what matters to the writer and their own words. */
import type { GuidePlace } from '@/api/modules/guide'
import { textsOf } from '@/utils/i18n'
import { distanceBetween } from '@/utils/location'
import './texts-edit'

export const say = textsOf('guideEdit')

export const WISHES = ['easy', 'photo', 'food', 'quiet', 'art', 'date', 'family', 'budget'] as const
export type Wish = (typeof WISHES)[number]

export interface GuideDraft {
  city: string
  places: GuidePlace[]
  /** In the order of the table. */
  wishes: Wish[]
  note: string
  /** What was pasted. */
  reference: string
}

const namesOf = ({ wishes }: GuideDraft, most: number) => wishes.slice(0, most).map((wish) => say(wish))
const cut = (text: string, most: number) => [...text].slice(0, most).join('')

/** In metres a minute; no way is straight. */
const PACE = 80
const DETOUR = 1.35
export function estimateOf(places: GuidePlace[]): string {
  if (places.length < 2) return say('estimateMore')
  const points = places.map(({ lat, lng }) => ({ latitude: Number(lat), longitude: Number(lng) }))
  const ways = points.slice(1).map((point, index) => distanceBetween(points[index]!, point))
  const metres = ways.filter(Number.isFinite).reduce((sum, way) => sum + way, 0)
  return metres > 0 ? say('estimate', { n: Math.max(1, Math.round((DETOUR * metres) / PACE)) }) : say('estimateNone')
}

export const titleOf = (draft: GuideDraft): string =>
  say('titleOf', { city: draft.city || say('aCity'), what: namesOf(draft, 2).join(' · ') || say('stroll') })

export const summaryOf = (draft: GuideDraft): string =>
  [...(draft.wishes.length ? namesOf(draft, 3) : [say('stroll')]), draft.places.length && say('summaryOf', { n: draft.places.length })]
    .filter(Boolean)
    .join(' · ')

export const routeOf = ({ places }: GuideDraft): string => places.map(({ name }) => name).join('  →  ') || say('anyRoute')

const PREVIEW = 72
export function notePreview({ note, wishes }: GuideDraft): string {
  const text = note.trim()
  if (text) return [...text].length > PREVIEW ? `${cut(text, PREVIEW)}…` : text
  return (
    wishes
      .slice(0, 2)
      .map((wish) => say(`${wish}Desc`))
      .join(say('semicolon')) || say('noNote')
  )
}

const REFERENCE = 260
export function composeGuideText({ city, places, wishes, note, reference }: GuideDraft): string {
  const names = places.map(({ name }) => name)
  const [first, ...others] = names
  const opening = first
    ? say('opening', { first, others: (others.length ? others : [first]).join(say('comma')) })
    : say('openingFree', { city: city || say('thisCity') })
  const way = first ? `${say('order', { places: names.join(' → ') })}\n${estimateOf(places)}` : say('orderFree')
  const wishLines = wishes.length ? wishes.map((wish) => say('wish', { name: say(wish), words: say(`${wish}Copy`) })) : [say('freeWish')]
  return [
    opening,
    way,
    `\n${say('wishes')}\n${wishLines.map((line) => `- ${line}`).join('\n')}`,
    note.trim() && `\n${say('record', { note: note.trim() })}`,
    reference && `\n\n${say('reference', { text: cut(reference, REFERENCE) })}`,
  ]
    .filter(Boolean)
    .join('\n')
    .trim()
}

/** What a friend sees; `published` is the title of the guide, once there is one. */
export const cardOf = (draft: GuideDraft, published: string) => {
  const { city, places, wishes } = draft
  return {
    title: published || say('shareTitle'),
    promo: places.length ? say('sharePromo', { n: places.length }) : namesOf(draft, 2).join(' · ') || say('stroll'),
    note: namesOf(draft, 3).join(' / ') || say('shareNote'),
    metas: [
      city || say('aCity'),
      places.length ? say('stopsN', { n: places.length }) : say('freeRoute'),
      wishes.length ? say('wishesN', { n: wishes.length }) : say('template'),
    ],
  }
}
