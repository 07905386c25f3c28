/** Dramas that play at their makers': a ticket lets a member in to one episode, and a jump tells who came from here. */
import { randomBytes } from 'node:crypto'
import { REFUSED } from '@/api/codes'
import { NO_SUCH_EPISODE } from '@/api/codes/episode'
import type { dramaChannelApi } from '@/api/modules/drama-channel'
import { sayTo } from '../../answer-language'
import { Answer, answers, defineFamily, refuse, unsigned, type Call } from '../../family'
import { CHANNEL_DRAMAS, type ChannelSample } from '../../samples/channel-dramas'

const AD_UNIT = 'drama-channel-video'
/**
 * A path without origin. The page below is served from the same place and takes it as it is, while
 * `recordOf` puts the origin in front for the apps.
 */
const coverOf = ({ scene }: ChannelSample) => `/static/images/scenes/${scene}.png`
const dramaWith = (dramaId: number) => CHANNEL_DRAMAS.find(({ id }) => id === dramaId) ?? refuse(REFUSED.notThere, '这部剧不在了')

/**
 * Serves the list as well as the ticket, so both name the same ad unit and target. Of 40 episodes
 * with 10 free ones, 30 are counted as opened by a video.
 */
const recordOf = (drama: ChannelSample, origin: string) => ({
  drama_id: drama.id,
  drama_name: drama.name,
  wx_drama_id: '',
  category: drama.category,
  cover_image: origin + coverOf(drama),
  total_episodes: drama.episodes,
  free_episodes: drama.free,
  ad_unlock_episodes: drama.episodes - drama.free,
  ad_unit_id: AD_UNIT,
  target_mode: 'h5' as const,
  target_path: `${origin}/h5web/drama/${drama.id}`,
  target_name: drama.maker,
  target_appid: '',
  source_level: 'ticket',
})

const STYLE = `:root{color-scheme:dark}body{max-width:480px;margin:0 auto;background:#121212;color:#f5f5f5;font:15px/1.6 -apple-system,"PingFang SC","Noto Sans SC","Noto Sans CJK SC",Roboto,sans-serif}
video{display:block;width:100%;background:#000}main{padding:20px 16px}h1{margin:0;font-size:22px;line-height:30px}p{margin:4px 0;color:#b0b0b0}`

/** Stands in for the page of the makers. */
function showPage(call: Call): Answer {
  // An unknown id is refused here, before any HTML is put together.
  const drama = dramaWith(call.input.id())
  // `spoken` below names fields of a JSON answer. This page is finished text, so its words go
  // through `say` one by one.
  const say = sayTo(call)
  return new Answer(
    'text/html; charset=utf-8',
    `<!doctype html><meta charset="utf-8"><meta name="viewport" content="width=device-width"><title>${say(drama.name)}</title><style>${STYLE}</style>
<video src="/static/dramas/${drama.film}.mp4" poster="${coverOf(drama)}" controls playsinline></video>
<main><h1>${say(drama.name)}</h1><p>${say(drama.maker)}</p><p>${say('这一页代替片方的播放页')}</p></main>`,
  )
}

/**
 * The UNIQUE rule on member, drama and episode is what makes a ticket lasting: the route for
 * tickets leans on it instead of looking first. `left_at` stays NULL until the member jumps.
 */
export default defineFamily({
  tables: `
    CREATE TABLE drama_ticket (
      ticket TEXT PRIMARY KEY, member_id INTEGER NOT NULL, drama_id INTEGER NOT NULL, episode_no INTEGER NOT NULL,
      created_at INTEGER NOT NULL, left_at INTEGER, UNIQUE (member_id, drama_id, episode_no));
  `,
  personal: { drama_ticket: 'delete' },
  spoken: { '/ad/drama/channel': 'drama_name target_name' },
  siteRoutes: { 'GET /h5web/drama/:id': unsigned(showPage) },
  routes: {
    'GET /ad/drama/channel': answers<typeof dramaChannelApi.getDramas>(({ origin }) => ({
      list: CHANNEL_DRAMAS.map((drama) => recordOf(drama, origin)),
    })),
    'POST /ad/drama/ticket': answers<typeof dramaChannelApi.requestDramaTicket>(({ db, memberId, input, now, origin }) => {
      const drama = dramaWith(input.id('drama_id'))
      // 0 stands for the drama as a whole.
      const no = input.integer('episode_no', 0, 0)
      // The numbers 0 up to the count of episodes pass: with 42 episodes 42 is fine and 43 is
      // refused.
      if (no > drama.episodes) refuse(NO_SUCH_EPISODE, '剧集不存在')
      // A new ticket is drawn for each request, but kept only if the member has none yet for this
      // episode.
      const values = { ticket: randomBytes(16).toString('hex'), memberId, id: drama.id, no, now }
      // The values go in by position, so their order has to match the columns of `drama_ticket`;
      // the NULL is `left_at`. If the row exists already, IGNORE leaves it as it was.
      db.run('INSERT OR IGNORE INTO drama_ticket VALUES (:ticket, :memberId, :id, :no, :now, NULL)', values)
      // Must be read back after the insert: on a repeated wish the ticket just drawn was dropped,
      // and the older one is what counts.
      const ticket = db.value<string>(
        'SELECT ticket FROM drama_ticket WHERE member_id = :memberId AND drama_id = :id AND episode_no = :no',
        values,
      )
      const { ad_unit_id, target_appid, source_level } = recordOf(drama, origin)
      return { ticket, ad_unit_id, target_appid, source_level }
    }),
    'POST /ad/drama/jump-log': answers<typeof dramaChannelApi.logJump>(({ db, memberId, input, now }) => {
      // Ticket, member and drama must all fit, or no row changes. A second jump with the same
      // ticket succeeds too and moves `left_at` to the later time.
      const { changes } = db.run(
        'UPDATE drama_ticket SET left_at = :now WHERE ticket = :ticket AND member_id = :memberId AND drama_id = :id',
        { now, memberId, id: input.id('drama_id'), ticket: input.text('ticket', '') },
      )
      return { success: changes > 0 }
    }),
  },
})
