/**
 * Dramas and novels come in parts: the first are free, each other one opens for good with a video or with eggs. Who has stories
 * puts them on the shelf, and says what lies inside a part: that goes only to whom the part is open.
 *
 *   defineStories(SAMPLE_NOVELS, { about: (novel, no) => ({ episode_name: novel.chapters[no - 1].name }), inside: … })
 */
import { randomBytes } from 'node:crypto'
import { REFUSED } from '@/api/codes'
import { TASK_REFUSED } from '@/api/codes/task'
import { NO_VIDEO, OPENS_BY } from '@/api/codes/episode'
import type { AdConfig, ConversionAnswer, EpisodeRecord } from '@/api/modules/ad-drama'
import { book } from '../eggs/ledger'
import { defineFamily, refuse, type Database, type RowOf } from '../family'
import { SAMPLE_WATCHED } from '../samples/dramas'
import { DAY, HOUR } from '../time'

export interface Story {
  /** One row of numbers for all: dramas below 100, novels from there on. */
  id: number
  name: string
  episodes: number
  free: number
  /** How the others open: see OPENS_BY. */
  opens: 0 | 2 | 3
}

interface Shelf<Kind extends Story = Story> {
  /** What a part is called; 集 if nothing is said. */
  unit?: string
  /** What everybody may know of a part. */
  about: (story: Kind, no: number) => Partial<EpisodeRecord>
  /** What it holds: a film, a text. */
  inside: (story: Kind, no: number) => Partial<EpisodeRecord>
}

const shelves = new Map<number, { story: Story; shelf: Shelf }>()
export function defineStories<Kind extends Story>(stories: Kind[], shelf: Shelf<Kind>): void {
  for (const story of stories) shelves.set(story.id, { story, shelf: shelf as unknown as Shelf })
}

/** In eggs. */
export const PRICE = 5
/** In ad coins, for each part that a video opens. */
export const VIDEO_COINS = 2
/** As long as the shortest video. */
const VIDEO_SECONDS = 15
const CAMPAIGN = 1
const AD_UNIT = 'episode-video'

const PARTS = 1000
const idOf = ({ id }: Story, no: number) => id * PARTS + no

/** The part with this id. */
export function partOf(episodeId: number) {
  const found = shelves.get(Math.floor(episodeId / PARTS))
  const no = episodeId % PARTS
  return found && no >= 1 && no <= found.story.episodes ? { ...found, no } : refuse(REFUSED.notThere, '这一集不在了')
}

const opened = (db: Database, memberId: number | undefined, story: Story): number[] =>
  db
    .all<{ no: number }>(
      `SELECT episode_id % ${PARTS} AS no FROM episode_opened WHERE member_id = :memberId AND episode_id BETWEEN :first AND :last`,
      { memberId, first: idOf(story, 1), last: idOf(story, story.episodes) },
    )
    .map(({ no }) => no)

/** The numbers of all parts that somebody may open, the free ones too. */
export const openParts = (db: Database, memberId: number | undefined, story: Story): number[] =>
  [...new Set([...Array.from({ length: story.free }, (_, index) => index + 1), ...opened(db, memberId, story)])].sort((a, b) => a - b)

function recordOf({ story, shelf }: { story: Story; shelf: Shelf }, no: number, isOpen: boolean): EpisodeRecord {
  const isFree = no <= story.free
  return {
    id: idOf(story, no),
    episode_no: no,
    is_free: isFree,
    is_unlocked: isOpen,
    unlock_type: isFree ? OPENS_BY.itself : story.opens,
    ...(!isFree && story.opens !== OPENS_BY.video && { unlock_points: PRICE }),
    ...shelf.about(story, no),
  }
}

/** All parts of a story as a list of contents: nothing of what lies inside. Unlocked are those that the member opened: there they go on. */
export function partsOf(db: Database, memberId: number | undefined, storyId: number): EpisodeRecord[] {
  const found = shelves.get(storyId)!
  const openedParts = opened(db, memberId, found.story)
  return Array.from({ length: found.story.episodes }, (_, index) => recordOf(found, index + 1, openedParts.includes(index + 1)))
}

export const isOpenTo = (db: Database, memberId: number | undefined, episodeId: number) => {
  const { story, no } = partOf(episodeId)
  return openParts(db, memberId, story).includes(no)
}

/** One part, with what it holds if it is open. */
export function readPart(db: Database, memberId: number | undefined, episodeId: number): EpisodeRecord {
  const part = partOf(episodeId)
  const isOpen = isOpenTo(db, memberId, episodeId)
  return { ...recordOf(part, part.no, isOpen), ...(isOpen && part.shelf.inside(part.story, part.no)) }
}

const nameOf = (episodeId: number) => {
  const { story, shelf, no } = partOf(episodeId)
  return `《${story.name}》第 ${no} ${shelf.unit ?? '集'}`
}

const openFor = (db: Database, memberId: number, episodeId: number, now: number) =>
  void db.insert('episode_opened', { member_id: memberId, episode_id: episodeId, opened_at: now })

export function openForEggs(db: Database, memberId: number, episodeId: number, now: number): void {
  if (partOf(episodeId).story.opens === OPENS_BY.video) refuse(REFUSED.barred, '这一集看一段视频就能打开')
  db.transaction(() => {
    book(
      db,
      { memberId, amount: -PRICE, kind: 'exchange', title: nameOf(episodeId), source: `episode:${episodeId}:member:${memberId}` },
      now,
    )
    openFor(db, memberId, episodeId, now)
  })
}

/** What a video is to be shown with; each attempt has a session of its own. */
export function beginVideo(db: Database, memberId: number, episodeId: number, now: number): AdConfig {
  if (partOf(episodeId).story.opens === OPENS_BY.eggs) refuse(NO_VIDEO[0]!, '这一集没有视频可看，用金蛋就能打开')
  const ad_session = randomBytes(16).toString('hex')
  db.insert('episode_video', { session: ad_session, member_id: memberId, episode_id: episodeId, begun_at: now })
  return {
    campaign_id: CAMPAIGN,
    ad_session,
    min_watch_seconds: VIDEO_SECONDS,
    reward_points: VIDEO_COINS,
    // The native app reads the second one alone.
    ad_unit_id: AD_UNIT,
    app_ad_unit_id: AD_UNIT,
  }
}

type Video = RowOf<typeof TABLES, 'episode_video'>

/** A video that was seen to its end opens its part. The same report gets the same answer, however often it comes. */
export function endVideo(
  db: Database,
  wish: { memberId: number; episodeId: number; campaign: number; session: string },
  now: number,
): ConversionAnswer {
  const video =
    db.one<Video>('SELECT * FROM episode_video WHERE session = :session AND member_id = :memberId AND episode_id = :episodeId', wish) ??
    refuse(TASK_REFUSED.notMet, '这段视频不算数了，再看一次吧')
  if (wish.campaign !== CAMPAIGN) refuse(TASK_REFUSED.notMet, '这段视频不算数了，再看一次吧')
  if (video.ended_at) return { episode_unlocked: true, reward_points: video.coins }

  return db.transaction(() => {
    // Nobody sees two at once: the time of one counts from the end of the one before.
    const before = db.value<number>('SELECT COALESCE(MAX(ended_at), 0) FROM episode_video WHERE member_id = :memberId', wish)!
    if (now - Math.max(video.begun_at, before) < VIDEO_SECONDS * 1000) refuse(TASK_REFUSED.notMet, '完整看完视频才能打开')
    const coins = isOpenTo(db, wish.memberId, wish.episodeId) ? 0 : VIDEO_COINS
    db.run('UPDATE episode_video SET ended_at = :now, coins = :coins WHERE session = :session', { now, coins, session: wish.session })
    if (coins) {
      const { memberId, episodeId } = wish
      openFor(db, memberId, episodeId, now)
      const source = `episode:${episodeId}:video:${memberId}`
      book(db, { memberId, amount: coins, kind: 'ad_reward', title: nameOf(episodeId), source, account: 'ad' }, now)
    }
    return { episode_unlocked: true, reward_points: coins }
  })
}

const TABLES = `
  CREATE TABLE episode_opened (member_id INTEGER NOT NULL, episode_id INTEGER NOT NULL, opened_at INTEGER NOT NULL, PRIMARY KEY (member_id, episode_id));
  CREATE TABLE episode_video (
    session TEXT PRIMARY KEY, member_id INTEGER NOT NULL, episode_id INTEGER NOT NULL, begun_at INTEGER NOT NULL,
    ended_at INTEGER, coins INTEGER NOT NULL DEFAULT 0);
  CREATE INDEX episode_video_member ON episode_video (member_id, ended_at);
`

export default defineFamily({
  tables: TABLES,
  personal: { episode_opened: 'delete', episode_video: 'delete' },
  firstData: (now) => ({
    episode_opened: SAMPLE_WATCHED.flatMap(({ member, drama, open, hours }) =>
      Array.from({ length: open }, (_, index) => ({
        member_id: member,
        episode_id: drama * PARTS + index + 1,
        opened_at: now - hours * HOUR,
      })),
    ),
  }),
  passTime: (db, now) => void db.run('DELETE FROM episode_video WHERE begun_at < :since', { since: now - DAY }),
})
