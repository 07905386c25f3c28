/** What members say about a task, and saying something oneself. */
import { reactive, shallowRef } from 'vue'
import { extractList, orMissing } from '@/api/helpers'
import { taskApi, type TaskComment } from '@/api/modules/task'
import type { Id } from '@/api/types'
import { useAction } from '@/composables/useAction'
import { useKeptForm } from '@/composables/useKeptForm'
import { showToast } from '@/utils/dialog'
import { tokenizeEmoji } from '@/utils/emoji'
import { numberOf, type Foreign } from '@/utils/fields'
import { t } from '@/utils/i18n'
import { sayAgo } from '@/utils/say-time'
import { shortCount } from '@/utils/short-count'

export function commentOf(answer: Foreign<TaskComment>) {
  const scores = (['score_difficulty', 'score_like', 'score_reward'] as const).map((name) => Number(answer[name]) || 0)
  /** Whoever gave one score alone has not given the other 0; how hard it was is no praise or blame. */
  const praise = scores.slice(1).filter((score) => score > 0)
  const content = String(answer.content ?? '')
  return {
    id: Number(answer.id),
    name: String(answer.user_nickname || t('taskDetailPage.anonymous')),
    avatar: String(answer.user_avatar || answer.avatar || ''),
    content,
    segs: tokenizeEmoji(content),
    images: Array.isArray(answer.images) ? (answer.images as string[]) : [],
    hasScore: scores.some((score) => score > 0),
    stars: Math.round(praise.reduce((sum, score) => sum + score, 0) / (praise.length || 1)),
    timeStr: [
      sayAgo(answer.created_at),
      numberOf(answer.view_count) && t('taskDetailPage.reviewViews', { n: shortCount(numberOf(answer.view_count)) }),
      numberOf(answer.like_count) && t('taskDetailPage.reviewLikes', { n: shortCount(numberOf(answer.like_count)) }),
    ]
      .filter(Boolean)
      .join(' · '),
  }
}
export type TaskReview = ReturnType<typeof commentOf>

export function useTaskReviews(onPublished: () => void) {
  /** Undefined until the server has said whether there are any. */
  const reviews = shallowRef<TaskReview[]>()
  const editor = reactive({ isOpen: false, text: '', publishing: false, score_difficulty: 0, score_like: 0, score_reward: 0 })
  const keptForm = useKeptForm()
  let taskId: Id = 0

  async function loadTaskComments(id: Id) {
    taskId = id
    // Once published it is empty, and that is kept as well.
    keptForm.keep(`task_comment_${id}`, editor, 'text', 'score_difficulty', 'score_like', 'score_reward')
    const answer = await orMissing(taskApi.getTaskComments(id, { page: 1, per_page: 20 })).catch(() => undefined)
    if (answer && id === taskId) reviews.value = extractList(answer).map(commentOf)
  }

  const { run: publishTaskReview } = useAction(
    async () => {
      const content = editor.text.trim()
      if (!content) return showToast(t('taskDetailPage.reviewEmptyInput'))
      editor.publishing = true
      try {
        const { score_difficulty, score_like, score_reward } = editor
        await taskApi.addTaskComment(taskId, { content, score_difficulty, score_like, score_reward })
        showToast(t('taskDetailPage.reviewPublished'), { done: true })
        Object.assign(editor, { isOpen: false, text: '', score_difficulty: 0, score_like: 0, score_reward: 0 })
        onPublished()
      } finally {
        editor.publishing = false
      }
    },
    { afterwards: () => loadTaskComments(taskId), unsaid: 'taskDetailPage.reviewPublishFailed' },
  )

  return { reviews, editor, loadTaskComments, publishTaskReview }
}
