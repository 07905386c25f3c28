/** The questions of the quiz are written in both languages side by side. */
import { QUIZ_WORDS } from '../samples/quiz'

export default {
  ...Object.fromEntries(QUIZ_WORDS.filter(([chinese, english]) => chinese !== english)),
}
