/** The sizes that a member wears, as they said themselves; before that, what follows from their measures. */
import { REFUSED } from '@/api/codes'
import { SIZE_LADDER } from '@/subjects/members/clothing-size'
import { defineFamily, refuse, type Database } from '../family'
import { inEnglish } from '../translation'
import { bodyOf, sizesOf } from './body-sizes'

const between = (from: number, to: number) => Array.from({ length: to - from + 1 }, (_, i) => String(from + i))

/** What one can have a size for. */
const KINDS = [
  { l1: '上装', l2: 'T 恤和衬衫', sizes: [...SIZE_LADDER] },
  { l1: '上装', l2: '外套', sizes: [...SIZE_LADDER] },
  { l1: '下装', l2: '裤子', sizes: [...SIZE_LADDER] },
  { l1: '鞋帽', l2: '鞋子', sizes: between(34, 46) },
  { l1: '鞋帽', l2: '帽子', sizes: between(54, 62) },
]

/** Whoever reads English names a kind in English. */
const kindNamed = (l1: string, l2: string) =>
  KINDS.find((kind) => [kind.l1, inEnglish(kind.l1)].includes(l1) && [kind.l2, inEnglish(kind.l2)].includes(l2)) ??
  refuse(REFUSED.badRequest, '没有这一类尺码')

const chosen = (db: Database, memberId: number, l2: string) =>
  db.value<string>('SELECT size FROM chosen_size WHERE member_id = :memberId AND kind = :l2', { memberId, l2 })

/** Without a size where nothing is known yet. */
export function sizeRows(db: Database, memberId: number) {
  const body = bodyOf(db, memberId)
  const lines = body ? sizesOf(body) : []
  return KINDS.map(({ l1, l2, sizes }) => ({
    category_l1: l1,
    category_l2: l2,
    size_value: chosen(db, memberId, l2) ?? lines.find((line) => line.category_l2 === l2)?.size_value ?? '',
    sizes,
  }))
}

/** Whether it was news. */
export function chooseSize(db: Database, memberId: number, l1: string, l2: string, size: string): boolean {
  const kind = kindNamed(l1, l2)
  if (!kind.sizes.includes(size)) refuse(REFUSED.badRequest, '没有这个尺码')
  if (chosen(db, memberId, kind.l2) === size) return false
  db.run('INSERT OR REPLACE INTO chosen_size VALUES (:memberId, :kind, :size)', { memberId, kind: kind.l2, size })
  return true
}

export default defineFamily({
  tables: 'CREATE TABLE chosen_size (member_id INTEGER NOT NULL, kind TEXT NOT NULL, size TEXT NOT NULL, PRIMARY KEY (member_id, kind))',
  personal: { chosen_size: 'delete' },
})
