/** Codes that tell where a customer came from. Some lead into the shop's group, as long as it has room. */
import { GROUP_REWARD } from '../../src/api/codes/customer'
import type { ChannelScanResult } from '../../src/api/modules/private-domain'
import { isClosed } from '../brands/closed-shops'
import { brandById } from '../brands/brands'
import { bookReward } from '../eggs/reward-news'
import { defineFamily, type Database, type RowOf } from '../family'
import { hadReward } from '../members/former-logins'
import { SAMPLE_CHANNELS, SAMPLE_SCANS } from '../samples/customers'
import { worksFor } from '../staff/staff'
import { DAY } from '../time'
import { labelsOf } from './customers'

type Channel = RowOf<typeof TABLES, 'channel'>

const membersIn = (db: Database, { id }: Channel) =>
  db.value<number>('SELECT COUNT(*) FROM channel_scan WHERE channel_id = :id AND joined_group', { id })!

export const channelCount = (db: Database, brandId: number, now: number) =>
  db.value<number>('SELECT COUNT(*) FROM channel WHERE brand_id = :brandId AND ends_at > :now', { brandId, now })!

/** However often somebody scans: a second scan finds a place that has become free since. */
export function scanChannel(db: Database, memberId: number, id: number, now: number): ChannelScanResult {
  const channel = db.one<Channel>('SELECT * FROM channel WHERE id = :id', { id })
  if (!channel) return { success: false, message: '这不是门店的渠道码' }
  if (channel.ends_at <= now || isClosed(db, channel.brand_id)) return { success: false, message: '这个码已经停用了' }
  const { brand_id, label_id, name, group_name, max_members } = channel
  return db.transaction(() => {
    const isNew = db.run('INSERT OR IGNORE INTO channel_scan VALUES (:id, :memberId, 0, :now)', { id, memberId, now }).changes > 0
    if (group_name && membersIn(db, channel) < max_members) enterGroup(db, channel, memberId, now)
    const isInside = db.has('SELECT 1 FROM channel_scan WHERE channel_id = :id AND member_id = :memberId AND joined_group', {
      id,
      memberId,
    })
    const label = isNew && labelsOf(db, brand_id).find((own) => own.id === label_id)
    return {
      ...{ success: true, channel_name: name, added_tags: label ? [label.name] : [], joined_group: isInside },
      ...(isInside && { group_name, current_members: membersIn(db, channel), max_members }),
      ...(group_name && !isInside && { message: '群里现在没有位置了，过些天再扫一次' }),
    }
  })
}

function enterGroup(db: Database, { id, brand_id }: Channel, memberId: number, now: number): void {
  const { changes } = db.run(
    'UPDATE channel_scan SET joined_group = 1 WHERE channel_id = :id AND member_id = :memberId AND NOT joined_group',
    { id, memberId },
  )
  const source = `channel-group:${brand_id}:${memberId}`
  if (!changes || worksFor(db, memberId, brand_id) || hadReward(db, memberId, source)) return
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
  onShopClosed: (db, brandId, now) =>
    void db.run('UPDATE channel SET ends_at = MIN(ends_at, :now) WHERE brand_id = :brandId', { brandId, now }),
  firstData: (now) => ({
    channel: SAMPLE_CHANNELS.map(({ ends, ...channel }) => ({ ...channel, ends_at: now + ends * DAY })),
    channel_scan: SAMPLE_SCANS.map(([member_id, days]) => ({
      ...{ channel_id: SAMPLE_CHANNELS[0]!.id, member_id, joined_group: 1 },
      created_at: now - days * DAY,
    })),
  }),
})
