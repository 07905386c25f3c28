/** What members say about a task they have done. */
import { TASK_REFUSED } from '@/api/codes/task'
import type { taskApi } from '@/api/modules/task'
import { needOpen } from '../../members/publishing'
import { answers, defineFamily, listPage, refuse, type Call } from '../../family'
import { leaveToGuests } from '../../staff/staff'
import { commentPermission } from '../task-comments'
import { taskById } from '../tasks'
import { timeText } from '../../time'
import { notBlocked } from '../../friends/blocks'

/**
 * A comment joined with its author's present nickname and avatar. The images are JSON text, parsed
 * on the way out.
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
  created_at: number
}

/**
 * Keyed by the reasons that commentPermission gives, so a new reason there needs a text here.
 */
const REFUSALS = { login_required: '登录后才能评价', task_not_completed: '完成任务后才能评价', already_commented: '你已经评价过这个任务' }

/**
 * All checks on the member and the task come before the insert. The permission is the same one
 * that the permission route reports, so what a page offers and what is accepted agree.
 */
const add = ({ db, memberId, input, now }: Call) => {
  needOpen(db, 'task_comment')
  const task = taskById(db, input.id())
  leaveToGuests(db, memberId, task.brand_id)
  const { can_comment, reason } = commentPermission(db, task, memberId)
  // A refusal without a reason falls back to the text about finishing the task first.
  if (!can_comment) refuse(TASK_REFUSED.notMet, REFUSALS[reason || 'task_not_completed'])
  // Scores run from 0 to 5, and one left out is stored as 0, so 0 can also mean that nothing was
  // said.
  const score = (name: string) => input.integer(name, 0, 0, 5)
  return {
    id: db.insert('task_comment', {
      task_id: task.id,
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
 * Reading needs no login. A visitor without one counts as member 0, which gives the block filter a
 * value to compare with. Newest comments come first, and times leave as text.
 */
export default defineFamily({
  routes: {
    'GET /tasks/:id/comments': answers<typeof taskApi.getTaskComments>(({ db, input, visitorId = 0 }) =>
      listPage(
        db,
        `SELECT c.*, m.nickname, m.avatar FROM task_comment c JOIN member m ON m.id = c.member_id
          WHERE c.task_id = :taskId AND ${notBlocked('c.member_id')} ORDER BY c.created_at DESC`,
        { taskId: input.id(), me: visitorId },
        input.page(20),
        ({ id, nickname, avatar, content, images, difficulty, liking, reward, created_at }: Row) => ({
          id,
          user_nickname: nickname,
          user_avatar: avatar,
          content,
          images: JSON.parse(images),
          score_difficulty: difficulty,
          score_like: liking,
          score_reward: reward,
          created_at: timeText(created_at),
        }),
      ),
    ),
    'POST /tasks/:id/comments': answers<typeof taskApi.addTaskComment>(add),
    'GET /tasks/:id/comment-permission': answers<typeof taskApi.getTaskCommentPermission>(({ db, input, visitorId }) =>
      commentPermission(db, taskById(db, input.id()), visitorId),
    ),
  },
})
