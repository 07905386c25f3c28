/**
 * The ways into an area from outside, named by the area itself: `export default defineEntries({ … })` in its
 * `lib/entries.ts`. The build gathers them in `generated/entries`, so that nothing of the area loads before it is opened.
 */
import type { GlyphName } from '@/generated/glyphs'
import type { TextPair } from './i18n'
import type { PagePath } from './navigation'

/** Who alone sees an entry. */
export type MenuRole = 'merchant' | 'staff' | 'moderator'

/** The headings under which the small pictures of "Me" stand, ten at most under each: what one has, where one goes, whom one knows, what brings eggs. */
export type MenuGroup = 'mine' | 'out' | 'circle' | 'earning'

/** In the menu of "Me". It stands there by its number, among the small pictures of a group (`tile`) or in the rows below them (`row`). */
export type MenuWay = {
  /** Also names what the app counts for it. */
  key: string
  /** Each entry has its own: a second one with the same icon gets a spare one. */
  icon: GlyphName
  title: TextPair
  link: PagePath
  only?: MenuRole
} & ({ group: MenuGroup; tile: number } | { row: number })

export interface Entries {
  menu?: MenuWay[]
  /** Where a push message leads that names no page, by what it is about; "order_" stands for all that begin so. */
  push?: Partial<Record<PagePath, string>>
}

export const defineEntries = (entries: Entries): Entries => entries
