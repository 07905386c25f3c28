/** The assistant that answers members, and the tools that check, count and write for them. All of it works by rules. */
import { REFUSED } from '@/api/codes'
import type { aiApi } from '@/api/modules/ai'
import type { aiToolsApi, ContentVerdict, OwnText } from '@/api/modules/ai-tools'
import { asksForEnglish } from '../../answer-language'
import { COPY_STYLES, COPY_TOOLS, copyFrom, REVIEW_LENGTHS, REVIEW_STYLES, reviewFrom } from '../advertising'
import { replyTo, waysFrom } from '../assistant'
import { notify } from '../../messages/notifications'
import { ownFigures, RANGES, type Range } from '../own-figures'
import { isUploadOf } from '../../members/uploads'
import { checked, rated } from '../../community/writing-help'
import { answers, defineFamily, listPage, membersOnly, refuse, type Call, type RowOf } from '../../family'
import { DAY, dayText, MINUTE, timeText } from '../../time'

const MOST_LETTERS = 10_000
const MOST_ASKED = 500
/**
 * Counts the member's own messages over the past sixty seconds, in all their conversations
 * together.
 */
const MOST_A_MINUTE = 60
const MOST_KEYWORDS = 10
/**
 * Not tied to the start, so a full address with a host matches too, and the match itself is the
 * bare path. It is tied to the end: anything after the ending, such as a query, makes it fail.
 */
const OUR_VIDEO = /\/uploads\/[\da-f]{32}\.(?:mp4|webm)$/

/** The rules are a stand-in: in production nothing answers until there is a provider. */
const helping = <Answer,>(work: (call: Call) => Answer) =>
  membersOnly((call) => (call.mode === 'production' ? refuse(REFUSED.notOpen, '智能助手还没有开放') : work(call)))

/**
 * 1 for English and 0 for everything else, in the form that the writing functions take.
 */
const languageOf = ({ headers }: Call) => (asksForEnglish(headers['accept-language']) ? 1 : 0)

/** Keeps that a tool was used, with what it wrote. */
const keep = ({ db, memberId, now }: Call, kind: string, title = '', content = '') =>
  db.insert('ai_use', { member_id: memberId, kind, title, content, created_at: now })

/**
 * The table itself allows any text as a side; these are the two that talk writes.
 */
interface Message extends RowOf<typeof TABLES, 'ai_message'> {
  side: 'user' | 'assistant'
}

/** The conversation that a page goes on with; a new one is named after its first message. */
function sessionOf({ db, memberId, input }: Call): string {
  // The member is part of the question, so the name of somebody else's conversation counts as none
  // and a new one begins, without an error that would reveal that it exists.
  const session = input.text('session_id', '', 40)
  return db.has('SELECT 1 FROM ai_message WHERE session = :session AND member_id = :memberId', { session, memberId }) ? session : ''
}

function talk(call: Call) {
  const { db, memberId, input, now } = call
  const message = input.text('message', undefined, MOST_ASKED)
  // Only questions are counted; with the replies the limit would be reached after half as many. At
  // 60 within the minute the next one is refused, before anything is written.
  const count = db.value<number>("SELECT COUNT(*) FROM ai_message WHERE member_id = :memberId AND side = 'user' AND created_at > :since", {
    memberId,
    since: now - MINUTE,
  })!
  if (count >= MOST_A_MINUTE) refuse(REFUSED.tooFast, '发得太快了，歇一会儿再发')
  // Question, session name and reply are kept together or not at all, so a failure leaves no
  // question without its answer.
  return db.transaction(() => {
    const reply = replyTo(message, { db, memberId }, languageOf(call))
    // A new conversation has no name yet, because it is named after the number that this insert
    // gives.
    const id = db.insert('ai_message', { member_id: memberId, session: sessionOf(call), side: 'user', content: message, created_at: now })
    // A conversation that goes on keeps its name; a new one whose first message has the id 57 is
    // called "57". Looking it up again after the insert gives the same answer, since the new row
    // has no name of its own yet.
    const session_id = sessionOf(call) || String(id)
    // Without this the first question would stand outside its own conversation. For one that goes
    // on it writes the same name once more.
    db.update('ai_message', id, { session: session_id })
    // Inserted after the question, so its id is higher. The list of conversations sorts by id and
    // pairs each reply with the message just before it.
    db.insert('ai_message', { member_id: memberId, session: session_id, side: 'assistant', content: reply, created_at: now })
    // The ways are not stored; the list of conversations works them out again from the question.
    return { reply, session_id, ...waysFrom(message, languageOf(call)) }
  })
}

/**
 * Pictures and videos are not looked into, only the words sent with them, so the member is told
 * what to look for. The keys are the types that review accepts.
 */
const FILE_NOTES = {
  image: '画面要自己看一眼：别人的脸、电话和二维码，先遮住再发',
  video: '视频要自己看一遍：别人的脸、电话和二维码，先遮住再发',
}

function review(call: Call): ContentVerdict {
  const { db, memberId, input } = call
  const type = input.oneOf('type', ['text', 'image', 'video'], 'text')
  // For a text the content is the thing to check and has no default; beside a picture or a video
  // it may be missing.
  const content = input.text('content', type === 'text' ? undefined : '', MOST_LETTERS)
  if (type === 'image' && !input.pictures('images', 1).length) refuse(REFUSED.badRequest, '先选一张图片')
  if (type === 'video') {
    // Cuts the path out of whatever address was sent, because uploads are kept by path. No match
    // leaves it undefined, which is refused like a video of somebody else.
    const path = OUR_VIDEO.exec(input.text('video', '', 500))?.[0]
    if (!path || !isUploadOf(db, memberId, path)) refuse(REFUSED.badRequest, '先选一段视频')
  }
  // Only after the refusals, so that a request turned away does not count as a check. The text
  // itself is not kept.
  keep(call, 'check')
  const verdict = checked(content)
  // The verdict is spread last, so where both have a field, that of checked holds.
  if (type === 'text') return { ...rated(content), ...verdict }
  // With no words beside the file there was nothing to judge, so the points are emptied.
  return { evaluation: FILE_NOTES[type], ...verdict, points: content ? verdict.points : [] }
}

const count = (amount: number) => amount.toLocaleString('en-US')

/** The figures that the page shows, as a message to keep. */
function report(call: Call) {
  const { db, memberId, input, now } = call
  // The answer is not used: the call only refuses any other type.
  input.oneOf('type', ['report'])
  const range = input.oneOf('time_range', Object.keys(RANGES) as Range[])
  // The same function feeds the page of figures, so report and page agree. Before is the span of
  // equal length that came just ahead.
  const { totals, before, tasks, shop } = ownFigures(db, memberId, range, now)
  const days = RANGES[range][0]
  // Both days are counted, hence the minus one: a week goes from six days ago to today, which
  // makes seven.
  const [first, last] = [dayText(now - (days - 1) * DAY), dayText(now)]
  // The wording is fixed once it is sent. A test puts it through inEnglish, so a changed line has
  // to be tried there as well. What is left over falls below zero when more was spent than earned.
  const ownReport = `${first} 至 ${last}，共 ${days} 天\n得到金蛋：${count(totals.earned)}（之前 ${days} 天 ${count(before.earned)}）\n花掉金蛋：${count(totals.spent)}（之前 ${count(before.spent)}）\n净得金蛋：${count(totals.earned - totals.spent)}\n完成任务：${totals.tasks}，领了 ${tasks.joined}（之前完成 ${before.tasks}）\n下单：${totals.orders}（之前 ${before.orders}）`
  const content = shop
    ? `${ownReport}\n\n店铺：${shop.brand}\n收入：¥${count(shop.revenue)}\n订单：${shop.orders}\n到访：${shop.visitors}`
    : ownReport
  // The notification and the note that a report was made belong together: if one fails, neither
  // stays.
  return db.transaction(() => {
    // The route carries the range, so the button opens the same span with the figures of that
    // later day, while the text keeps those of today.
    const notice = { title: '你的数据报告', content, route: `/pages/ai/analysis/analysis?range=${range}`, bizType: 'report' }
    const notice_id = notify(db, memberId, { category: 'system', ...notice }, now)
    return { id: keep(call, 'report'), notice_id }
  })
}

/**
 * Serves twice: as the SQL that makes the tables and as the source from which RowOf takes the type
 * of a row. Both indexes begin with the member and go on with the id, as the lists here ask for
 * one member's rows by id.
 */
const TABLES = `
  CREATE TABLE ai_message (
    id INTEGER PRIMARY KEY, member_id INTEGER NOT NULL, session TEXT NOT NULL, side TEXT NOT NULL, content TEXT NOT NULL, created_at INTEGER NOT NULL);
  CREATE INDEX ai_message_member ON ai_message (member_id, id);
  CREATE TABLE ai_use (
    id INTEGER PRIMARY KEY, member_id INTEGER NOT NULL, kind TEXT NOT NULL, title TEXT NOT NULL, content TEXT NOT NULL, created_at INTEGER NOT NULL);
  CREATE INDEX ai_use_member ON ai_use (member_id, id)`

/**
 * Chat, check, review and copy are wrapped in helping and so are closed in production. Statistics,
 * conversations, figures, the report and the kept texts are not, since they only count or read
 * what is there. Both tables are marked for deletion as personal data.
 */
export default defineFamily({
  notices: { report: { button: '看现在的数据' } },
  tables: TABLES,
  personal: {
    ai_message: 'delete',
    ai_use: 'delete',
  },
  spoken: { '/ai/review-content': 'evaluation' },
  routes: {
    'GET /ai/statistics': answers<typeof aiApi.getAiStatistics>(({ db, memberId, input, now }) => {
      // Goes back from this very moment and not from midnight, so the edge moves with the clock.
      const span = { memberId, since: now - input.integer('days', 30, 1, 365) * DAY }
      const chat_count = db.value<number>(
        "SELECT COUNT(*) FROM ai_message WHERE member_id = :memberId AND side = 'user' AND created_at > :since",
        span,
      )!
      // Each comparison gives 1 or 0, and TOTAL adds them up; unlike SUM it gives 0 and not NULL
      // when there are no rows. A review_count is made of checks: the reviews written for a member
      // are kept as review and are not in it.
      const used = db.one<{ review_count: number; analysis_count: number }>(
        `SELECT TOTAL(kind = 'check') AS review_count, TOTAL(kind = 'report') AS analysis_count
        FROM ai_use WHERE member_id = :memberId AND created_at > :since`,
        span,
      )!
      return { chat_count, ...used }
    }),

    'GET /ai/conversations': answers<typeof aiToolsApi.getConversations>((call) => {
      const { db, memberId, input } = call
      // Sorted downwards to get the newest, then turned round so that the page can read from old
      // to new.
      return db
        .all<Message>('SELECT * FROM ai_message WHERE member_id = :memberId ORDER BY id DESC LIMIT :most', {
          memberId,
          most: input.page(20).size,
        })
        .reverse()
        .map(({ side, content, created_at }, index, all) => {
          // For the first message there is none before it. A reply whose question was cut off by
          // the limit therefore comes without ways.
          const before = all[index - 1]
          // Worked out in the language of this request, while the stored reply stays in the one it
          // was written in.
          const ways = side === 'assistant' && before?.side === 'user' ? waysFrom(before.content, languageOf(call)) : {}
          return { role: side, content, created_at: timeText(created_at), ...ways }
        })
    }),
    'POST /ai/chat': answers<typeof aiToolsApi.chat>(helping(talk)),

    'POST /ai/review-content': answers<typeof aiApi.reviewContent>(helping(review)),

    'GET /ai/figures': answers<typeof aiToolsApi.getFigures>(({ db, memberId, input, now }) =>
      ownFigures(db, memberId, input.oneOf('time_range', Object.keys(RANGES) as Range[], 'week'), now),
    ),
    'POST /ai/analyze-data': answers<typeof aiApi.analyzeData>(report),

    'POST /ai/generate-review': answers<typeof aiToolsApi.generateReview>(
      helping((call) => {
        const { input } = call
        // The words may be of any type, so each is made a text, trimmed and cut to 20. Blank ones
        // go only when the wish is put together, so they still count towards the ten.
        const keywords = input.list('keywords', [], MOST_KEYWORDS).map((word) => String(word).trim().slice(0, 20))
        const wish = {
          product_type: input.text('product_type', '', 20),
          product_name: input.text('product_name', undefined, 50),
          brand_name: input.text('brand_name', '', 50),
          experience: input.text('experience', undefined, 500),
          style: input.oneOf('style', REVIEW_STYLES, 'plain'),
          length: input.oneOf('length', REVIEW_LENGTHS, 'medium'),
          keywords: keywords.filter(Boolean),
        }
        const content = reviewFrom(wish, languageOf(call))
        // Kept only once the text is written, with the product's name as its title, which is how
        // the list of texts shows it.
        keep(call, 'review', wish.product_name, content)
        return { content }
      }),
    ),
    'POST /ai-advanced/marketing/generate': answers<typeof aiToolsApi.generateCopy>(
      helping((call) => {
        const { input } = call
        // Only the product's name has no default here; brand and features may be missing, and the
        // tool falls back to a title.
        const wish = {
          tool_type: input.oneOf('tool_type', COPY_TOOLS, 'title'),
          product_name: input.text('product_name', undefined, 50),
          brand_name: input.text('brand_name', '', 50),
          product_features: input.text('product_features', '', 500),
          style: input.oneOf('style', COPY_STYLES, 'plain'),
        }
        const content = copyFrom(wish, languageOf(call))
        // Kept as copy, so it appears in the list of texts but in none of the counts of the
        // statistics.
        keep(call, 'copy', wish.product_name, content)
        return { content }
      }),
    ),
    'GET /ai/texts': answers<typeof aiToolsApi.getTexts>(({ db, memberId, input }) =>
      listPage(
        db,
        'SELECT * FROM ai_use WHERE member_id = :memberId AND kind = :kind ORDER BY id DESC',
        { memberId, kind: input.oneOf('kind', ['review', 'copy']) },
        input.page(10),
        ({ id, title, content, created_at }: OwnText & { created_at: number }) => ({
          id,
          title,
          content,
          created_at: timeText(created_at),
        }),
      ),
    ),
  },
})
