/** What goes on at a brand, of whatever kind: each family that has something to offer registers how it is read. */
import type { BrandActivity } from '@/api/modules/brand'
import type { Database } from '../family'

type Entry = Omit<BrandActivity, 'type' | 'type_name'>
/** What it promises depends on who asks. */
type Read = (db: Database, brandId: number, now: number, visitorId?: number) => Entry[]

const kinds = new Map<string, { name: string; page: string; read: Read }>()

/** `type` is one of those that the brand's activities page has a tab for; `page` ends where the number of the activity follows. */
export const defineBrandActivities = (type: string, name: string, page: string, read: Read) => void kinds.set(type, { name, page, read })

export const activityPage = (type: string): string => kinds.get(type)?.page ?? ''

/** What still runs stands first. */
export const brandActivities = (db: Database, brandId: number, now: number, visitorId?: number): BrandActivity[] =>
  [...kinds]
    .flatMap(([type, { name, read }]) => read(db, brandId, now, visitorId).map((entry) => ({ ...entry, type, type_name: name })))
    .sort((a, b) => Number(a.status_key === 'ended') - Number(b.status_key === 'ended'))
