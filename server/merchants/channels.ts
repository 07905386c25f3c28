/** Codes that tell where a customer came from. Some lead into the shop's group, as long as it has room. */
import type { ChannelScanResult } from '@/api/modules/private-domain'
import { brandById, isClosed } from '../brands/brands'
import { bookReward } from '../eggs/reward-news'
import { defineFamily, type Database, type RowOf } from '../family'
import { SAMPLE_CHANNELS, SAMPLE_SCANS } from '../samples/customers'
import { worksFor } from '../staff/staff'
import { DAY } from '../time'
import { labelsOf } from './customers'
import { hadReward } from '../eggs/ledger'

/** Gold eggs for whoever comes into a group of a shop for the first time. */
const GROUP_REWARD = 10

/**
 * Derived from the text of TABLES below, so a column added or renamed there changes this type as
 * well.
 */
type Channel = RowOf<typeof TABLES, 'channel'>

/**
 * The primary key allows one row for each code and member, so rows with joined_group set are
 * people, not scans.
 */
const membersIn = (db: Database, { id }: Channel) =>
  db.value<number>('SELECT COUNT(*) FROM channel_scan WHERE channel_id = :id AND joined_group', { id })!

/**
 * A code that ends exactly at now no longer counts, in keeping with scanChannel, which refuses it
 * from that moment.
 */
export const channelCount = (db: Database, brandId: number, now: number) =>
  db.value<number>('SELECT COUNT(*) FROM channel WHERE brand_id = :brandId AND ends_at > :now', { brandId, now })!

/** However often somebody scans. A full group takes nobody and leaves no trace of who asked; a later scan may find a place. */
export function scanChannel(db: Database, memberId: number, id: number, now: number): ChannelScanResult {
  const channel = db.one<Channel>('SELECT * FROM channel WHERE id = :id', { id })
  if (!channel) return { success: false, message: '这不是门店的渠道码' }
  if (channel.ends_at <= now || isClosed(db, channel.brand_id)) return { success: false, message: '这个码已经停用了' }
  const { brand_id, label_id, name, group_name, max_members } = channel
  // Kept as 0 or 1 because it is stored in joined_group and compared with it. Spreading 0 into the
  // answer below adds no group fields.
  const hasGroup = Number(!!group_name)
  // Counting the members, taking the place and booking the reward belong together: apart, two
  // scans could both take the last place.
  return db.transaction(() => {
    const scan = { id, memberId, hasGroup, now }
    // A row from the time when the code had no group holds 0, so once it has one the same member
    // counts as new again and can join.
    const isNew = !db.has('SELECT 1 FROM channel_scan WHERE channel_id = :id AND member_id = :memberId AND joined_group = :hasGroup', scan)
    // Only newcomers are held up, so a member of a full group may scan again. With max_members
    // 200, the count 199 lets one more in and 200 refuses.
    if (isNew && hasGroup && membersIn(db, channel) >= max_members)
      return { success: false, message: '群满了，现在进不去', full_group_of: brand_id }
    // REPLACE is needed because the key leaves out joined_group: a member's older row with the
    // other value gives way to this one.
    if (isNew) db.run('INSERT OR REPLACE INTO channel_scan VALUES (:id, :memberId, :hasGroup, :now)', scan)
    if (isNew && hasGroup) welcome(db, channel, memberId, now)
    // Nothing is written for the label: customers.ts reads it from the scan. A label_id that is
    // not among the brand's own labels adds no tag.
    const label = isNew && labelsOf(db, brand_id).find((ownLabel) => ownLabel.id === label_id)
    return {
      success: true,
      channel_name: name,
      added_tags: label ? [label.name] : [],
      joined_group: !!hasGroup,
      ...(hasGroup && { group_name, current_members: membersIn(db, channel), max_members, group_reward: GROUP_REWARD }),
    }
  })
}

function welcome(db: Database, { brand_id }: Channel, memberId: number, now: number): void {
  // Named by brand and not by code, so a second group of the same shop brings no second reward.
  const source = `channel-group:${brand_id}:${memberId}`
  if (worksFor(db, memberId, brand_id) || hadReward(db, memberId, source)) return
  const title = `加入${brandById(db, brand_id).name}的客户群`
  bookReward(db, { memberId, amount: GROUP_REWARD, kind: 'activity', title, source, brandId: brand_id, bound: true }, now)
}

const TABLES = `
  CREATE TABLE channel (
    id INTEGER PRIMARY KEY, brand_id INTEGER NOT NULL, name TEXT NOT NULL, group_name TEXT NOT NULL, max_members INTEGER NOT NULL, label_id INTEGER NOT NULL,
    ends_at INTEGER NOT NULL);
  CREATE INDEX channel_brand ON channel (brand_id);
  CREATE TABLE channel_scan (
    channel_id INTEGER NOT NULL, member_id INTEGER NOT NULL, joined_group INTEGER NOT NULL, created_at INTEGER NOT NULL, PRIMARY KEY (channel_id, member_id));
`

export default defineFamily({
  tables: TABLES,
  personal: { channel_scan: 'delete' },
  // MIN leaves codes that ended earlier with their own date and ends the others now.
  onShopClosed: (db, brandId, now) =>
    void db.run('UPDATE channel SET ends_at = MIN(ends_at, :now) WHERE brand_id = :brandId', { brandId, now }),
  firstData: (now) => ({
    channel: SAMPLE_CHANNELS.map(({ ends, ...channel }) => ({ ...channel, ends_at: now + ends * DAY })),
    channel_scan: SAMPLE_SCANS.map(([member_id, days]) => ({
      channel_id: SAMPLE_CHANNELS[0]!.id,
      member_id,
      joined_group: 1,
      created_at: now - days * DAY,
    })),
  }),
})
