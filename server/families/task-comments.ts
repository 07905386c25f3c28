/** What members say about a task they have done. */
import type { taskApi } from '@/api/modules/task'
import { TASK_STATUS } from '../../src/api/codes'
import { answers, defineFamily, listPage, refuse, type Call, type Database } from '../family'
import { taskById } from '../domain/tasks'
import { HOUR, timeText } from '../time'

/**
 * A comment joined with its author and with what the reader needs. images is JSON text, mine is 0
 * or 1, and difficulty, liking and reward are scores from 0 to 5, so reward is no amount of eggs.
 * A reader who is not logged in asks as member 0.
 */
interface Row {
  id: number
  nickname: string
  avatar: string
  content: string
  images: string
  difficulty: number
  liking: number
  reward: number
  likes: number
  mine: number
  created_at: number
}

/**
 * The keys go out as reasons in the permission answer, and the texts are what the member reads
 * when add refuses. The empty Reason means that nothing stands in the way.
 */
const REFUSALS = { login_required: '登录后才能评价', task_not_completed: '完成任务后才能评价', already_commented: '你已经评价过这个任务' }
type Reason = keyof typeof REFUSALS | ''

/** Once for each task, and only after doing it. */
export function commentPermission(
  db: Database,
  taskId: number,
  memberId: number | undefined,
): { can_comment: boolean; has_reviewed: boolean; reason: Reason } {
  // Has to come first, since the queries below need a member to look for.
  if (memberId === undefined) return { can_comment: false, has_reviewed: false, reason: 'login_required' }
  // Asked before the task's state, so whoever has commented is told so even if their participation
  // no longer counts as done.
  if (db.one('SELECT 1 FROM task_comment WHERE task_id = :taskId AND member_id = :memberId', { taskId, memberId }))
    return { can_comment: false, has_reviewed: true, reason: 'already_commented' }
  // One finished participation is enough, whichever round it came from. A task whose reward still
  // waits to be claimed counts as done here.
  const done = db.one(
    `SELECT 1 FROM participation WHERE task_id = :taskId AND member_id = :memberId AND status IN (${TASK_STATUS.done}, ${TASK_STATUS.claimable}, ${TASK_STATUS.claimed})`,
    { taskId, memberId },
  )
  return { can_comment: !!done, has_reviewed: false, reason: done ? '' : 'task_not_completed' }
}

/**
 * Asks for permission again at the moment of writing, because the permission route may have
 * answered long before, or not have been called at all.
 */
const add = ({ db, memberId, input, now }: Call) => {
  const { id } = taskById(db, input.id())
  const { can_comment, reason } = commentPermission(db, id, memberId)
  // Whenever can_comment is false a reason is set; the fallback is there because the type also
  // allows the empty one, which has no text in REFUSALS.
  if (!can_comment) refuse(40006, REFUSALS[reason || 'task_not_completed'])
  // A score that is left out is stored as 0, below the 1 to 5 a member would give.
  const score = (name: string) => input.integer(name, 0, 0, 5)
  return {
    id: db.insert('task_comment', {
      task_id: id,
      member_id: memberId,
      content: input.text('content', undefined, 500),
      images: input.pictures('images', 9),
      difficulty: score('score_difficulty'),
      liking: score('score_like'),
      reward: score('score_reward'),
      created_at: now,
    }),
    message: '评价已发布',
  }
}

/**
 * UNIQUE (task_id, member_id) holds the rule of one comment even where commentPermission is passed
 * by, and the key of task_comment_like allows a member one like for each comment, which the like
 * route builds on.
 */
export default defineFamily({
  tables: `
    CREATE TABLE task_comment (
      id INTEGER PRIMARY KEY, task_id INTEGER NOT NULL, member_id INTEGER NOT NULL, content TEXT NOT NULL, images TEXT NOT NULL,
      difficulty INTEGER NOT NULL, liking INTEGER NOT NULL, reward INTEGER NOT NULL, created_at INTEGER NOT NULL, UNIQUE (task_id, member_id));
    CREATE TABLE task_comment_like (comment_id INTEGER NOT NULL, member_id INTEGER NOT NULL, PRIMARY KEY (comment_id, member_id));
  `,
  // Times count back from the first start, so a comment given 66 hours is a little under three
  // days old then. Each task and member pair here must be unique, as the table demands.
  firstData: (now) => {
    const said = (id: number, task_id: number, member_id: number, hours: number, content: string) => ({
      id,
      task_id,
      member_id,
      content,
      images: [],
      difficulty: 2,
      liking: 5,
      reward: 4,
      created_at: now - hours * HOUR,
    })
    return {
      task_comment: [
        said(1, 1, 2, 66, '桂花是真的香，窗边的位置很好。店员扫一下就确认了。'),
        said(2, 1, 3, 28, '少糖刚刚好。审核只等了五分钟。'),
        said(3, 1, 11, 20, '带朋友一起去的，两个人都领到了。'),
        said(4, 22, 3, 190, '后院能看见桥，坐着坐着就过了半小时。'),
        said(5, 23, 5, 140, '沿江的风很舒服，十公里比想的轻松。'),
        said(6, 5, 4, 40, '写的是一本旧地图册，老板看见了还和我聊了很久。'),
      ],
    }
  },
  routes: {
    'GET /tasks/:id/comments': answers<typeof taskApi.getTaskComments>(({ db, input, visitorId }) =>
      listPage(
        db,
        `SELECT c.*, m.nickname, m.avatar, (SELECT COUNT(*) FROM task_comment_like l WHERE l.comment_id = c.id) AS likes,
          EXISTS (SELECT 1 FROM task_comment_like l WHERE l.comment_id = c.id AND l.member_id = :me) AS mine
        FROM task_comment c JOIN member m ON m.id = c.member_id WHERE c.task_id = :taskId ORDER BY c.created_at DESC`,
        { taskId: input.id(), me: visitorId ?? 0 },
        input.page(20),
        ({ id, nickname, avatar, content, images, difficulty, liking, reward, likes, mine, created_at }: Row) => ({
          id,
          user_nickname: nickname,
          user_avatar: avatar,
          content,
          images: JSON.parse(images),
          score_difficulty: difficulty,
          score_like: liking,
          score_reward: reward,
          like_count: likes,
          liked: !!mine,
          created_at: timeText(created_at),
        }),
      ),
    ),
    'POST /tasks/:id/comments': answers<typeof taskApi.addTaskComment>(add),
    'GET /tasks/:id/comment-permission': answers<typeof taskApi.getTaskCommentPermission>(({ db, input, visitorId }) =>
      commentPermission(db, taskById(db, input.id()).id, visitorId),
    ),
    'POST /tasks/:id/comments/:commentId/like': answers<typeof taskApi.likeTaskComment>(({ db, input, memberId }) => {
      const like = { id: input.id('commentId'), memberId }
      // Works as a switch: the like is deleted first, and the number of rows gone tells what it
      // was. One row means it was liked and now is not; none means the like has to be added.
      const liked = !db.run('DELETE FROM task_comment_like WHERE comment_id = :id AND member_id = :memberId', like).changes
      // The id is selected from task_comment and not taken from the request, so no like row arises
      // for a comment that is not there.
      if (liked) db.run('INSERT INTO task_comment_like SELECT id, :memberId FROM task_comment WHERE id = :id', like)
      // Counted after the switch, so the caller's own change is already in the number.
      return {
        liked,
        like_count: db.one<{ count: number }>('SELECT COUNT(*) AS count FROM task_comment_like WHERE comment_id = :id', like)!.count,
      }
    }),
  },
})
