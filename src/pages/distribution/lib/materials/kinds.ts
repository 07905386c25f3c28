/** What each kind of material looks like where it has no picture, and what a tap does with it. */
import type { TextKeys } from '@/utils/i18n'
import type { PromotionMaterial } from '@/api/modules/distribution'
import { textIn } from '@/utils/fields'

export interface MaterialKind {
  icon: string
  color: string
  /** The key of its word on the cover. */
  tag: TextKeys['distributionMaterialsPage']
  /** A film is played, a text is read; without one a tap does nothing. */
  shows?: 'picture' | 'film' | 'words'
}

const KINDS = new Map<string, MaterialKind>([
  ['image', { icon: 'image', color: '#4B3FE3', tag: 'typeImage', shows: 'picture' }],
  ['poster', { icon: 'color', color: '#7C3AED', tag: 'typePoster', shows: 'picture' }],
  ['text', { icon: 'compose', color: '#16A34A', tag: 'typeText', shows: 'words' }],
  ['video', { icon: 'videocam', color: '#DC2626', tag: 'typeVideo', shows: 'film' }],
])
const OTHER: MaterialKind = { icon: 'shop', color: '#737373', tag: 'typeMaterial' }

export const kindOf = (type: string): MaterialKind => KINDS.get(type) ?? OTHER

export const filmOf = ({ video_url, file_url, image_url }: PromotionMaterial) => video_url || file_url || image_url
export const previewOf = ({ cover_url, image_url }: PromotionMaterial) => cover_url || image_url
export const pictureOf = ({ cover_url, image_url }: PromotionMaterial) => image_url || cover_url
/** What friends read; the link comes after it. */
export const wordsOf = (material: PromotionMaterial) => textIn(material, 'content').replace(/\s+https?:\S+$/, '') || material.title
