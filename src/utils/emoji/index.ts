/** Emoji in what members write: characters or short tokens in plain text, shown as the app's own pictures. */
import { siteRoot } from '@/utils/server-address'
import { EMOJI_FILES, EMOJI_ORDER } from './table'

export { EMOJI_ORDER, withoutTokens } from './table'

export interface EmojiEntry {
  idx: number
  file: string
  label: string
  url: string
}
export type EmojiSegment = { type: 'text'; text: string } | { type: 'img'; url: string; label: string; key: string }

const FOLDER = `${siteRoot}/uploads/emojis/pembrik/240/`

const entries: EmojiEntry[] = EMOJI_FILES.map(({ file, label }, idx) => ({ idx, file, label, url: FOLDER + file }))
export const EMOJI_TABLE: Record<string, EmojiEntry> = Object.fromEntries(EMOJI_ORDER.map((emoji, idx) => [emoji, entries[idx]!]))

/** How a text may hold one in place of its character. */
const emojiToken = (idx: number) => `[:pembrik_${idx}:]`

const OURS = [...EMOJI_ORDER].sort((a, b) => b.length - a.length).join('|')
/** Emoji with a skin colour, or joined to others, are others: a part of them stays as it was written. */
const WRITTEN = new RegExp(`\\u200D(?:${OURS})|(?:${OURS})(?!\\u200D|\\uD83C[\\uDFFB-\\uDFFF])`, 'g')

/** As texts with emoji are sent. */
export const withTokens = (text: string): string =>
  text.replace(WRITTEN, (emoji) => (EMOJI_TABLE[emoji] ? emojiToken(EMOJI_TABLE[emoji].idx) : emoji))

export function tokenizeEmoji(text?: string | null): EmojiSegment[] {
  const source = withTokens(String(text ?? ''))
  const segments: EmojiSegment[] = []
  // Splitting by a group keeps what it caught: every second part is the number of a token.
  source.split(/\[:pembrik_(\d{1,2}):\]/).forEach((part, index) => {
    const entry = index % 2 ? entries[Number(part)] : undefined
    if (entry) segments.push({ type: 'img', url: entry.url, label: entry.label, key: `t${entry.idx}` })
    else if (part) segments.push({ type: 'text', text: index % 2 ? `[:pembrik_${part}:]` : part })
  })
  return segments.length ? segments : [{ type: 'text', text: source }]
}
