/** What the home page gathers from everywhere. */
import { defineFamily } from '../family'
import { roundsNow, taskRecords, TASKS_FOR_MEMBER, viewerOf } from '../domain/task-record'
import type { Task } from '../domain/tasks'
import { HOUR, timeText } from '../time'
import { findProducts } from './exchanges'
import { findTasks } from './tasks'

const OPEN = 'p.id IS NULL AND (t.ends_at = 0 OR t.ends_at > :now) AND (t.quota = 0 OR t.taken < t.quota)'

export default defineFamily({
  tables: 'CREATE TABLE home_notice (id INTEGER PRIMARY KEY, title TEXT NOT NULL, content TEXT NOT NULL, is_top INTEGER NOT NULL, created_at INTEGER NOT NULL)',
  firstData: (now) => ({
    home_notice: [
      { id: 1, title: '桂花拿铁回来了', content: '到任一家慢渡咖啡点一杯，拍张照片，得 60 枚金蛋。', is_top: 1, created_at: now - 20 * HOUR },
      { id: 2, title: '周六下午，折角书店讲讲这座城从前的河', content: '三点开始，老店长带来一批旧地图。', is_top: 0, created_at: now - 44 * HOUR },
      { id: 3, title: '连续签到满 7 天，多得 30 枚金蛋', content: '漏掉的一天可以补签，每月最多 5 次。', is_top: 0, created_at: now - 90 * HOUR },
    ],
  }),
  routes: {
    'GET /home/notices': ({ db, input }) => db.all<{ created_at: number }>('SELECT * FROM home_notice ORDER BY is_top DESC, created_at DESC LIMIT :limit', { limit: input.integer('limit', 5, 1, 50) })
      .map((notice) => ({ ...notice, created_at: timeText(notice.created_at) })),

    /** The first steps, until all of them are done. */
    'GET /home/newbie-tasks': ({ db, visitorId, now }) => {
      const viewer = viewerOf(db, visitorId)
      const tasks = db.all<Task>(`SELECT t.* ${TASKS_FOR_MEMBER} WHERE t.tags LIKE '%newbie%' ORDER BY t.id`, roundsNow(viewer, now))
      const list = taskRecords(db, tasks, viewer, now).map((task) => ({ ...task, is_done: task.is_completed }))
      return { is_newbie: list.some(({ is_done }) => !is_done), list }
    },
    'GET /home/hot-tasks': (call) => findTasks(call, 't.tags LIKE \'%hot%\' DESC, t.taken DESC', OPEN).list,
    'GET /home/high-reward-tasks': (call) => findTasks(call, 't.reward DESC', OPEN).list,
    'GET /home/recommend-tasks': (call) => findTasks(call, 't.tags LIKE \'%recommend%\' DESC, t.reward DESC', OPEN).list,
    'GET /home/hot-exchange-products': (call) => findProducts(call, ({ stock }) => stock > 0).list,

    'GET /home/hot-games': ({ db, input }) => db.all<{ code: string, last_played_at: number }>(`
      SELECT g.code, g.name, g.description, g.category, COUNT(DISTINCT r.member_id) AS participant_user_count, COALESCE(SUM(r.reward), 0) AS sent_integral, 0 AS consumed_integral,
        COALESCE(MAX(r.finished_at), 0) AS last_played_at
      FROM game g LEFT JOIN game_round r ON r.game = g.code GROUP BY g.code ORDER BY COUNT(r.id) DESC, g.code LIMIT :limit`, { limit: input.page(20).size })
      .map(({ code, last_played_at, ...game }) => ({ game_id: code, game_type: code, ...game, last_played_at: last_played_at ? timeText(last_played_at) : '' })),
  },
})
