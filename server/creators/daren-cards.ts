/** The accounts that creators run on other platforms. Brands see them when a creator applies for their work. */
import type { DarenCard } from '@/api/modules/daren-card'
import { defineFamily, type Database, type RowOf } from '../family'
import { yuan } from '@/utils/money'
import { SAMPLE_MEMBERS } from '../samples/members'
import { ownList } from '../shared/own-list'

/**
 * The columns come from the text of TABLES below, so a column changed there changes this type and
 * what cardRecord can read.
 */
export interface CardRow extends RowOf<typeof TABLES, 'daren_card'> {
  /** For one piece of work, in fen. */
  price: number
}

/**
 * The limit of 20 stands in the message and again as the last argument: change both together.
 */
export const cardList = ownList<CardRow>('daren_card', { missing: '名片不存在', full: '最多保存 20 张名片' }, 20)

/**
 * Turns fen into yuan, so a stored 30000 goes out as 300, and sends fans_count under two names.
 * Tags are stored as JSON text; text that does not parse throws, and takes the whole list of
 * cardsOf with it.
 */
export const cardRecord = (row: CardRow): DarenCard => ({
  id: row.id,
  nickname: row.nickname,
  platform: row.platform,
  platform_name: row.platform_name,
  card_url: row.card_url,
  fans_count: row.fans_count,
  followers: row.fans_count,
  avatar_url: row.avatar,
  is_default: row.is_default,
  extra_data: { price: yuan(row.price), tags: JSON.parse(row.tags) as string[], description: row.description },
})

/** The default card comes first. */
export const cardsOf = (db: Database, memberId: number): DarenCard[] => cardList.all(db, memberId).map(cardRecord)

/** The member's card, or undefined: cards of others are as unknown as those that never were. */
export const cardOfMember = (db: Database, memberId: number, cardId: number) => cardsOf(db, memberId).find(({ id }) => id === cardId)

/**
 * The avatar is looked up by position, member 2 at index 1, so SAMPLE_MEMBERS has to run in order
 * of id without gaps. A card that is not the default gets an empty avatar.
 */
const sample = (
  id: number,
  memberId: number,
  [platform, platform_name]: [string, string],
  nickname: string,
  fans_count: number,
  price: number,
  tags: string[],
  description: string,
  is_default = 1,
) => ({
  id,
  member_id: memberId,
  nickname,
  platform,
  platform_name,
  card_url: `https://example.com/${platform}/${memberId}`,
  fans_count,
  avatar: is_default ? SAMPLE_MEMBERS[memberId - 1]!.avatar : '',
  price,
  tags,
  description,
  is_default,
})

/**
 * Names are matched by position: a new pair belongs at the same place on both sides.
 */
const [SHORT_VIDEOS, NOTES, REVIEWS, FILMS]: [string, string][] = [
  ['douyin', '抖音'],
  ['xiaohongshu', '小红书'],
  ['dianping', '大众点评'],
  ['bilibili', 'B站'],
]

/**
 * Left without a type annotation, because CardRow needs the literal text and not just string. The
 * index is not unique, since a member may hold several cards.
 */
const TABLES = `
  CREATE TABLE daren_card (
    id INTEGER PRIMARY KEY AUTOINCREMENT, member_id INTEGER NOT NULL, nickname TEXT NOT NULL, platform TEXT NOT NULL,
    platform_name TEXT NOT NULL, card_url TEXT NOT NULL, fans_count INTEGER NOT NULL, avatar TEXT NOT NULL, price INTEGER NOT NULL,
    tags TEXT NOT NULL, description TEXT NOT NULL, is_default INTEGER NOT NULL);
  CREATE INDEX daren_card_member ON daren_card (member_id)`

export default defineFamily({
  tables: TABLES,
  personal: { daren_card: 'delete' },
  // Member 2 has three cards, of which just the first is the default. Card 3 covers the bare case:
  // price 0, no tags, no description.
  firstData: () => ({
    daren_card: [
      sample(1, 2, NOTES!, '阿栗在散步', 12600, 30000, ['咖啡', '探店', '杭州', '周末'], '每周走一条小路，写下路上的咖啡店。'),
      sample(2, 2, SHORT_VIDEOS!, '阿栗的一分钟', 3480, 20000, ['探店', '手作'], '一分钟看完一家小店。', 0),
      sample(3, 2, REVIEWS!, '阿栗', 860, 0, [], '', 0),
      sample(4, 3, FILMS!, '老周手冲', 8200, 50000, ['咖啡', '测评'], '只讲豆子，不讲玄学。'),
      sample(5, 4, NOTES!, '木木攒茶壶', 5300, 18000, ['茶', '生活'], ''),
      sample(6, 5, SHORT_VIDEOS!, '以安骑车', 2150, 12000, ['骑行', '城市'], '周末的五十公里。'),
      sample(7, 11, NOTES!, '青禾的阳台', 21800, 60000, ['园艺', '家居'], '把阳台种满，也写给没有阳台的人。'),
    ],
  }),
})
