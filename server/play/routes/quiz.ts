/** The questions of the quiz, with their answers: the page tells at once whether one was right. */
import { randomUUID } from 'node:crypto'
import type { gameApi } from '@/api/modules/game'
import { answers, defineFamily } from '../../family'
import { questionsOf } from '../quiz'

export default defineFamily({
  spoken: { '/game/quiz': 'question options explanation' },
  routes: {
    'GET /game/quiz/questions': answers<typeof gameApi.getQuizQuestions>(({ db, input }) => {
      const brand = db.value<string>('SELECT name FROM brand WHERE id = :id', { id: input.integer('brand_id', 0, 0) }) ?? ''
      const batch = input.text('quiz_batch', '', 100) || randomUUID()
      return { list: questionsOf(input.text('category', 'brand'), batch, brand, input.integer('limit', 10, 1, 30)) }
    }),
  },
})
