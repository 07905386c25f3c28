/** Finds the glyph for the names of icons that servers send: our own, and those of a common web icon set ("bi-gift-fill"). */
import { glyphs, type GlyphName } from '@/generated/glyphs'

/** Words in foreign names, and what they are called here. */
const WORDS: [word: RegExp, glyph: string][] = [
  [/cart/, 'cart'],
  [/bag|shop|building|cup/, 'shop'],
  [/trophy|award|medal|controller/, 'medal'],
  [/calendar/, 'calendar'],
  [/person|people/, 'person'],
  [/gift|ticket/, 'gift'],
  [/star/, 'star'],
  [/coin|cash|wallet|credit/, 'wallet'],
  [/heart/, 'heart'],
  [/flag/, 'flag'],
  [/check/, 'checkbox'],
  [/bell/, 'notification'],
  [/fire|lightning/, 'fire'],
  [/geo|signpost/, 'location'],
  [/train|send/, 'paperplane'],
  [/house/, 'home'],
  [/chat/, 'chatbubble'],
  [/headset/, 'headphones'],
]

const isGlyph = (name: string): name is GlyphName => Object.prototype.hasOwnProperty.call(glyphs, name)

/** A name that nothing is known of comes back unchanged. */
export function resolveGlyphName(name: string): string {
  if (isGlyph(name) || !name.startsWith('bi-')) return name
  const plain = name.slice(3).replace(/-fill$/, '')
  const glyph = isGlyph(plain) ? plain : WORDS.find(([word]) => word.test(plain))?.[1]
  if (!glyph) return name
  return name.endsWith('-fill') && isGlyph(`${glyph}-filled`) ? `${glyph}-filled` : glyph
}

export const glyphOf = (name: string): string => (isGlyph(name) ? glyphs[name] : '')

/** What servers send as an icon may also be a picture's address or a sign to print. */
export const hasGlyph = (icon?: string | null): boolean => !!glyphOf(resolveGlyphName(icon ?? ''))
