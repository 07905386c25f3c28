/** The partner's cases: a few pages of each proposal are for everybody, the rest for students and for people of the partner. */
import { CAMPUS_REFUSED } from '@/api/codes/campus'
import { REFUSED } from '@/api/codes'
import type { CampusCase, campusCaseApi, CampusCaseMarks, CaseReview } from '@/api/modules/campus-cases'
import { brandById } from '../../brands/brands'
import { Answer, answers, defineFamily, listPage, pageFrom, refuse, unsigned, type Call, type Database, type RowOf } from '../../family'
import { traceOf } from '../../members/realname'
import { cardOf, memberById } from '../../members/members'
import { joinPages } from '../../pdf'
import { once } from '../../pictures/once'
import { CAMPUS_CASE_REVIEWS, CAMPUS_CASES, type SampleCase } from '../../samples/campus-cases'
import { DAY, MINUTE, timeText } from '../../time'
import { inEnglish } from '../../translation'
import { drawCover, drawPage, pagesOf } from '../case-pages'
import { isPartnerStaff, schoolById } from '../partner'
import { studentOf } from '../students'
import { notBlocked } from '../../friends/blocks'

/**
 * Pages count from 1, so pages 1, 2 and 3 are open to everybody. pdfPage holds requests to this
 * number and the pdf-meta route tells it to the client, so both change together.
 */
const FREE_PAGES = 3
/**
 * The moment at which this span ends is written into the key itself, so wholePdf can check it
 * without a stored row.
 */
const KEY_LIFE = 10 * MINUTE

type Review = RowOf<typeof TABLES, 'campus_case_review'>
type Mark = 'like' | 'favorite'

/** What is no record has nothing but its `status` to say that there is none. */
const caseIn = ({ input }: Pick<Call, 'input'>, status?: number): SampleCase =>
  CAMPUS_CASES.find(({ id }) => id === input.id()) ?? refuse(REFUSED.notThere, '没有找到这个案例', status)

/**
 * The one rule for full reading: a student as of `now`, or staff of the partner. The whole PDF,
 * the pages past the free ones, the keyed address and the writing of reviews depend on it, so a
 * change here moves them together.
 */
const mayReadAll = (db: Database, memberId: number | undefined, now: number): boolean =>
  !!studentOf(db, memberId, now) || isPartnerStaff(db, memberId)

/**
 * The `!` needs each school id of a sample to be known to schoolById. An id without a school would
 * throw here, and with it the list of cases.
 */
const schoolNames = ({ schools }: SampleCase) => schools.map((id) => schoolById(id)!.school_name)

/** How to get the picture of each page. */
function pagesIn(db: Database, sample: SampleCase): (() => Promise<Buffer>)[] {
  // A case without schools joins to an empty string, which `||` replaces with the general words.
  const names = { brand: brandById(db, sample.brand_id).name, schools: schoolNames(sample).join(' · ') || '全国高校' }
  // Nothing is drawn here, so counting pages costs no drawing and pdfPage can draw a single one.
  // The name given to `once` must differ for each picture: the first page of case 2 is `page 2/0`.
  // No member is part of it, as the picture does not depend on who looks.
  return pagesOf(sample, names).map((parts, index) => () => once(`page ${sample.id}/${index}`, () => drawPage(parts)))
}

/** A new tab and a phone's reader send no session: their address holds a key of its own, for one member and a few minutes. */
const keyOf = (db: Database, id: number, memberId: number, until: number) =>
  `${memberId}.${until}.${traceOf(db, `case-pdf:${id}:${memberId}:${until}`)}`

/**
 * Whoever may not read everything gets the bare address, which wholePdf answers with 403.
 */
function pdfAddress({ db, visitorId, now }: Call, { id }: SampleCase): string {
  const address = `/api/v1/campus/partner/cases/${id}/pdf`
  return visitorId && mayReadAll(db, visitorId, now) ? `${address}?key=${keyOf(db, id, visitorId, now + KEY_LIFE)}` : address
}

/**
 * Takes the member from the key and not from a session, so the right to read must be worked out
 * here from the key alone.
 */
async function wholePdf(call: Call): Promise<Answer> {
  const { db, input, now } = call
  const sample = caseIn(call, 404)
  const key = input.text('key', '', 200)
  // A key `7.5000.abc` gives member 7 and end 5000; the third part is dropped here and counts only
  // in the comparison below. An empty key gives 0 and undefined, and `undefined > now` is false,
  // so it is refused too.
  const [memberId, until] = key.split('.').map(Number) as [number, number]
  // The key is built again from the numbers just read and compared whole, so another member, case
  // or end no longer matches. mayReadAll is asked once more because a member's standing can end
  // while the key still runs.
  const isGood = until > now && key === keyOf(db, sample.id, memberId, until) && mayReadAll(db, memberId, now)
  if (!isGood) refuse(REFUSED.notAllowed, '加入会员后查看完整 PDF', 403)
  const pages = pagesIn(db, sample)
  if (!pages.length) refuse(REFUSED.notThere, '暂无可预览页面', 404)
  // Pages are drawn side by side, but Promise.all keeps their order, so the PDF follows pagesIn.
  // One page that fails fails the whole file.
  const join = async () => joinPages(await Promise.all(pages.map((draw) => draw())), sample.title)
  // The name holds the case alone, since the file is the same for whoever was let through above.
  return new Answer('application/pdf', await once(`pdf ${sample.id}`, join))
}

async function pdfPage(call: Call): Promise<Answer> {
  const { db, input, visitorId, now } = call
  const sample = caseIn(call, 404)
  const page = input.integer('page', undefined, 1)
  // This comes before the page is looked up, so somebody without the right who asks for page 99
  // hears about membership and not whether that page exists.
  if (page > FREE_PAGES && !mayReadAll(db, visitorId, now)) refuse(REFUSED.notAllowed, '加入会员后查看完整 PDF', 403)
  // The address counts from 1 and the array from 0: page 4 is index 3. Past the end the index
  // gives undefined, which becomes a 404.
  const draw = pagesIn(db, sample)[page - 1] ?? refuse(REFUSED.notThere, '没有这一页', 404)
  return new Answer('image/png', await draw())
}

/**
 * COUNT without GROUP BY gives a row even for a case without marks, hence the `!`. MAX(member_id =
 * :me) is 1 if one of the marks is theirs, 0 if none is, and NULL without marks; `!!` makes the
 * last two false. The default 0 stands for a visitor who is not logged in.
 */
function marksOf(db: Database, id: number, me = 0): CampusCaseMarks {
  const of = (kind: Mark) =>
    db.one<{ count: number; mine: number | null }>(
      'SELECT COUNT(*) AS count, MAX(member_id = :me) AS mine FROM campus_case_mark WHERE case_id = :id AND kind = :kind',
      { id, kind, me },
    )!
  const [like, favorite] = [of('like'), of('favorite')]
  return { liked: !!like.mine, like_count: like.count, favorited: !!favorite.mine, favorite_count: favorite.count }
}

/**
 * Makes the handler for one kind of mark. The client sends the state it wants in `on`, not a
 * change of it, so the same request sent twice leaves the same result.
 */
const setMark = (kind: Mark) =>
  answers<typeof campusCaseApi.mark>((call) => {
    const { db, memberId, input, now } = call
    const { id } = caseIn(call)
    const mark = { id, memberId, kind }
    // The primary key turns a second like by the same member into a conflict, which IGNORE drops:
    // the count rises by one at most and the first time stays. The values have no column names, so
    // they must follow the order of the columns in TABLES.
    if (input.flag('on')) db.run('INSERT OR IGNORE INTO campus_case_mark VALUES (:id, :memberId, :kind, :now)', { ...mark, now })
    else db.run('DELETE FROM campus_case_mark WHERE case_id = :id AND member_id = :memberId AND kind = :kind', mark)
    return marksOf(db, id, memberId)
  })

/**
 * The count in caseRecord and the list of reviews share this, so both leave out the same writers.
 * Whoever uses it binds `:id` and `:me`.
 */
const SAID = `FROM campus_case_review WHERE case_id = :id AND ${notBlocked('member_id')}`

/**
 * `pdf_url` is missing altogether, not null, where the sample has no proposal. Its key starts to
 * run when the record is made, so a record that a client keeps for longer than KEY_LIFE holds an
 * address that no longer opens.
 */
function caseRecord(call: Call, sample: SampleCase): CampusCase & CampusCaseMarks {
  const { db, visitorId: me = 0 } = call
  const { id, industry, category, title, summary } = sample
  return {
    id,
    industry,
    category,
    title,
    summary,
    cover: `/campus-cases/${id}.jpg`,
    brand_name: brandById(db, sample.brand_id).name,
    school_names: schoolNames(sample),
    ...marksOf(db, id, me),
    review_count: db.value<number>(`SELECT COUNT(*) ${SAID}`, { id, me })!,
    ...(sample.proposal && { pdf_url: pdfAddress(call, sample) }),
  }
}

/** One from each reader: what they write later takes its place. */
function review(call: Call) {
  const { db, memberId, input, now } = call
  const { id: case_id } = caseIn(call)
  const row = { rating: input.integer('rating', undefined, 1, 5), content: input.text('content', undefined, 500), created_at: now }
  if (!mayReadAll(db, memberId, now)) refuse(CAMPUS_REFUSED.notStudent, '先认证学生身份')
  // The UNIQUE pair of case and member sets off the conflict, and `excluded` is the row that was
  // to go in. The old row keeps its id and `created_at`, so a 5 changed to a 2 stays at its old
  // place in the list.
  db.run(
    `INSERT INTO campus_case_review (case_id, member_id, rating, content, created_at) VALUES (:case_id, :memberId, :rating, :content, :created_at)
    ON CONFLICT (case_id, member_id) DO UPDATE SET rating = excluded.rating, content = excluded.content`,
    { ...row, case_id, memberId },
  )
  return {}
}

/**
 * The type Review is read from this text, so it has to stay a plain literal: with a `${}` in it,
 * its type would be just `string`. The constraints hold the rules of one review per member and
 * case, and one mark of each kind.
 */
const TABLES = `
  CREATE TABLE campus_case_review (
    id INTEGER PRIMARY KEY, case_id INTEGER NOT NULL, member_id INTEGER NOT NULL, rating INTEGER NOT NULL, content TEXT NOT NULL,
    created_at INTEGER NOT NULL, UNIQUE (case_id, member_id));
  CREATE TABLE campus_case_mark (
    case_id INTEGER NOT NULL, member_id INTEGER NOT NULL, kind TEXT NOT NULL, created_at INTEGER NOT NULL,
    PRIMARY KEY (case_id, kind, member_id));
`

export default defineFamily({
  tables: TABLES,
  personal: { campus_case_review: 'delete', campus_case_mark: 'delete' },
  // The marks follow from a formula, so they come out the same each time. Member 4 and case 1 give
  // 23 % 7 = 2 for the like, below 4, so it is set; the favorite gives 27 % 7 = 6, not below 3, so
  // it is left out.
  firstData: (now) => ({
    campus_case_review: CAMPUS_CASE_REVIEWS.map(([member_id, case_id, rating, content, days], index) => ({
      id: index + 1,
      case_id,
      member_id,
      rating,
      content,
      created_at: now - days * DAY,
    })),
    campus_case_mark: CAMPUS_CASES.flatMap(({ id: case_id }) =>
      [2, 3, 4, 5, 6, 8].flatMap((member_id) =>
        (['like', 'favorite'] as const)
          .filter((_, place) => (member_id * 5 + case_id * 3 + place * 4) % 7 < 4 - place)
          .map((kind) => ({ case_id, member_id, kind, created_at: now - (member_id + case_id) * DAY })),
      ),
    ),
  }),
  spoken: { '/campus/partner/cases': 'industry industries category title summary school_names' },
  routes: {
    'GET /campus/partner/cases': answers<typeof campusCaseApi.getCases>((call) => {
      const industry = call.input.text('industry', '', 30)
      // An empty industry lets every case through. The English word counts as well as the Chinese
      // one, so a client can send back whichever it shows.
      const found = CAMPUS_CASES.filter((sample) => !industry || [sample.industry, inEnglish(sample.industry)].includes(industry))
      const page = pageFrom(found, call.input.page(50), (sample) => caseRecord(call, sample))
      // Taken from all the cases and not from those found, so the choice of industries stays whole
      // while one of them is chosen.
      return { ...page, items: page.list, industries: [...new Set(CAMPUS_CASES.map((sample) => sample.industry))] }
    }),
    'GET /campus/partner/cases/:id': answers<typeof campusCaseApi.getCase>((call) => {
      // The same rule that the review and PDF routes apply, so the client offers no more than they
      // accept.
      const isMember = mayReadAll(call.db, call.visitorId, call.now)
      return { ...caseRecord(call, caseIn(call)), can_review: isMember, can_download: isMember }
    }),
    'GET /campus/partner/cases/:id/pdf-meta': answers<typeof campusCaseApi.getPdfMeta>((call) => {
      const isMember = mayReadAll(call.db, call.visitorId, call.now)
      // This counts functions that are not called, so no page is drawn for it.
      const page_count = pagesIn(call.db, caseIn(call)).length
      return { page_count, preview_page_limit: FREE_PAGES, is_member: isMember, can_view_all: isMember }
    }),
    'GET /campus/partner/cases/:id/pdf-pages/:page': pdfPage,
    'GET /campus/partner/cases/:id/pdf': unsigned(wholePdf),
    'GET /campus/partner/cases/:id/reviews': answers<typeof campusCaseApi.getReviews>((call) => {
      const { db, input, visitorId: me = 0 } = call
      // The comparison is 1 for the reader's own review and 0 for others, which puts theirs on
      // top. The id settles equal times, so that rows do not change places between pages.
      const sql = `SELECT * ${SAID} ORDER BY member_id = :me DESC, created_at DESC, id DESC`
      return listPage<Review, CaseReview>(db, sql, { id: caseIn(call).id, me }, input.page(20), (row) => {
        // Name and picture come from the member at each reading; the review itself stores neither.
        const { nickname, avatar } = cardOf(memberById(db, row.member_id))
        const { id, rating, content, created_at, member_id } = row
        return { id, rating, content, nickname, avatar, created_at: timeText(created_at), mine: member_id === me }
      })
    }),
    'POST /campus/partner/cases/:id/reviews': answers<typeof campusCaseApi.review>(review),
    'POST /campus/partner/cases/:id/like': setMark('like'),
    'POST /campus/partner/cases/:id/favorite': setMark('favorite'),
  },
  siteRoutes: {
    'GET /campus-cases/:file': async (call) => {
      // A name of another form leaves `id` undefined, and Number makes that NaN, which equals no
      // id. It so ends in the same 404 as a case that does not exist.
      const [, id] = /^(\d{1,6})\.jpg$/.exec(call.input.text('file')) ?? []
      const sample = CAMPUS_CASES.find((one) => one.id === Number(id)) ?? refuse(REFUSED.notThere, '请求的资源不存在', 404)
      return new Answer('image/jpeg', await once(`cover ${sample.id}`, () => drawCover(sample)))
    },
  },
})
