/** Help with writing posts. */
import { REFUSED } from '@/api/codes'
import type { aiApi } from '@/api/modules/ai'
import { polished, titleFor } from '../../community/writing-help'
import { answers, defineFamily, membersOnly, refuse, type Call } from '../../family'

const MOST_LETTERS = 10_000

/** The rules are a stand-in: in production nothing answers until there is a provider. */
const helping = <Answer,>(work: (call: Call) => Answer) =>
  membersOnly((call) => (call.mode === 'production' ? refuse(REFUSED.notOpen, '写作助手还没有开放') : work(call)))

export default defineFamily({
  routes: {
    'POST /ai/polish-text': answers<typeof aiApi.polishText>(
      helping(({ input }) => ({ polished_text: polished(input.text('text', undefined, MOST_LETTERS)) })),
    ),
    'POST /ai/generate-content': answers<typeof aiApi.generateContent>(
      helping(({ input }) => {
        input.oneOf('type', ['title'])
        const text = input.record('params').content
        if (typeof text !== 'string' || !text.trim() || text.length > MOST_LETTERS) refuse(REFUSED.badRequest, '参数不正确：content')
        return { content: titleFor(text as string) }
      }),
    ),
  },
})
