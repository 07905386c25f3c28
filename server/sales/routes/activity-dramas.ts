/** What the short dramas are about, and how far a member is with them. */
import type { adDramaApi } from '@/api/modules/ad-drama'
import { answers, defineFamily, membersOnly, pageOf, type RowOf } from '../../family'
import { DRAMA_CATEGORIES, SAMPLE_DRAMAS, SAMPLE_WATCHED } from '../../samples/dramas'
import { HOUR, timeText } from '../../time'

const coverOf = (scene: string) => `/static/images/scenes/${scene}.png`

type Watched = RowOf<typeof TABLES, 'drama_progress'>

const TABLES = `CREATE TABLE drama_progress (
  member_id INTEGER NOT NULL, drama_id INTEGER NOT NULL, episodes TEXT NOT NULL, changed_at INTEGER NOT NULL, PRIMARY KEY (member_id, drama_id))`

export default defineFamily({
  tables: TABLES,
  personal: { drama_progress: 'delete' },
  firstData: (now) => ({
    drama_progress: SAMPLE_WATCHED.map(({ member, drama, open, hours }) => ({
      member_id: member,
      drama_id: drama,
      episodes: Array.from({ length: open }, (_, i) => i + 1),
      changed_at: now - hours * HOUR,
    })),
  }),
  spoken: { '/ad/dramas': 'category update_status' },
  routes: {
    'GET /ad/dramas': answers<typeof adDramaApi.getDramaList>(({ input }) => {
      const wanted = input.text('category', '')
      const wish = input.page(20)
      const found = SAMPLE_DRAMAS.filter(({ category }) => !wanted || category === wanted)
      const list = found
        .slice(wish.offset, wish.offset + wish.size)
        .map(({ id, name, category, scene, episodes, free, plays, rating, is_over }) => ({
          id,
          drama_name: name,
          cover: coverOf(scene),
          category: DRAMA_CATEGORIES[category],
          update_status: is_over ? '已完结' : '更新中',
          total_episodes: episodes,
          free_episodes: free,
          play_count: plays,
          rating,
        }))
      return pageOf(list, found.length, wish)
    }),
    'GET /ad/user/progress': answers<typeof adDramaApi.getUserProgress>(
      membersOnly(({ db, memberId, input }) => ({
        list: db
          .all<Watched>('SELECT * FROM drama_progress WHERE member_id = :memberId ORDER BY changed_at DESC LIMIT :limit', {
            memberId,
            limit: input.integer('limit', 20, 1, 50),
          })
          .map(({ drama_id, episodes, changed_at }) => {
            const drama = SAMPLE_DRAMAS.find(({ id }) => id === drama_id)!
            const unlocked_list = JSON.parse(episodes) as number[]
            return {
              content_id: drama_id,
              content_name: drama.name,
              cover: coverOf(drama.scene),
              total_episodes: drama.episodes,
              last_episode_no: unlocked_list.length,
              unlocked_list,
              updated_at: timeText(changed_at),
            }
          }),
      })),
    ),
  },
})
