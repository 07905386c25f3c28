/** The thread under a post, under each address by which the app knows it. */
import type { communityApi } from '@/api/modules/community'
import { addComment, likeComment, removeComment, thread } from '../comments'
import { answerOnce } from '../../eggs/requests'
import { answers, defineFamily, type Call } from '../../family'

/** What was deleted since can be said again. */
const add = (call: Call) =>
  answerOnce(
    call,
    () => addComment(call),
    ({ id }) => call.db.has('SELECT 1 FROM comment WHERE id = :id', { id }),
  )

export default defineFamily({
  routes: {
    'GET /community/contents/:id/comments': answers<typeof communityApi.getComments>(thread),
    'GET /community/posts/:id/comments': answers<typeof communityApi.getCommentList>(thread),
    'POST /community/posts/:id/comments': answers<typeof communityApi.addTopicComment>(add),
    'POST /community/comment': answers<typeof communityApi.addComment>(add),
    'DELETE /community/comments/:id': answers<typeof communityApi.deleteComment>(removeComment),
    'POST /community/comments/:id/like': answers<typeof communityApi.likeComment>(likeComment),
  },
})
