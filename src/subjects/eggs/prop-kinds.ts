/** The kinds of what dresses up profiles and chats. Each page has words of its own for them, whose keys end in `word`. */
import type { Ground } from '@/utils/thing-pictures'

export interface PropKind {
  id: string
  word: 'Frame' | 'Nameplate' | 'BadgeStyle' | 'Theme' | 'ChatEffect' | ''
  icon: string
  ground: Ground
}

export const PROP_KINDS: PropKind[] = [
  { id: 'frame', word: 'Frame', icon: 'image-filled', ground: 'sand' },
  { id: 'nameplate', word: 'Nameplate', icon: 'flag-filled', ground: 'sky' },
  { id: 'badge_style', word: 'BadgeStyle', icon: 'medal-filled', ground: 'clay' },
  { id: 'theme', word: 'Theme', icon: 'color-filled', ground: 'pond' },
  { id: 'chat_effect', word: 'ChatEffect', icon: 'chat-filled', ground: 'plum' },
]
/** One that came later than this app has no word: it is called what the server calls it. */
const NEWER: PropKind = { id: '', word: '', icon: 'gift-filled', ground: 'moss' }

export const propKindOf = (type: string | undefined): PropKind => PROP_KINDS.find(({ id }) => id === type) ?? NEWER

/** Its ground and what lies on it; a duck comes with some. */
export interface PropLook {
  colours: string[]
  duck?: string
  /** A frame of stars in place of leaves. */
  stars?: boolean
  /** What a nameplate puts behind the name; a sun without it. */
  icon?: 'footprints'
  /** Only a message with one of these words brings it. */
  words?: string[]
}
/** What others see of the props that a member wears, one of each kind. */
export type WornLooks = Partial<Record<'frame' | 'nameplate' | 'theme' | 'chat_effect', PropLook>>
/** What is known of a prop where it is drawn. */
export interface DrawnProp {
  name: string
  prop_type?: string
  prop_look?: PropLook
}
