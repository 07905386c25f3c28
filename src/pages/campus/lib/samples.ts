/*
 * Lists, by page path, the queries and users with which the campus pages are to be opened. A plain
 * string is a query without a user, and an empty one opens the page bare; an object adds the user.
 * The people are set up once at the top: their whole object serves where no query is needed, and
 * `student.user` is put beside a query elsewhere.
 */
import type { Samples } from '@tests/walk/pages'

/** Verified, working for the partner, waiting, refused, and whose time is over. */
const student = { query: '', user: '13800000009' }
const staff = { query: '', user: '13800000002' }
const promoter = { query: '', user: '13800000005' }
/**
 * The names go by position: '12' is waiting, '10' refused, '07' former, so the endings can't be
 * reordered alone. As `map` gives an array of no fixed length, the type checker may take its items
 * for undefined, hence the `!` further down.
 */
const [waiting, refused, former] = ['12', '10', '07'].map((end) => ({ query: '', user: `138000000${end}` }))

/**
 * Chinese values have to be percent-encoded in a query, either by `encodeURIComponent` or written
 * out that way.
 */
export const samples: Samples = {
  'pages/campus/index': ['', `city=${encodeURIComponent('杭州')}`, `city=${encodeURIComponent('厦门')}`],
  'pages/campus/detail': ['key=canal', { query: 'key=canal', user: student.user }, 'key=liangmu', 'key=nowhere', ''],
  'pages/campus/nearby': ['key=canal', 'key=wulin', 'key=dongxi', ''],
  'pages/campus/site': ['id=1', 'id=103', 'id=28', 'id=99', ''],
  'pages/campus/partner-home': ['', { query: 'partner_id=1&school_id=1&src=share&section=benefits', user: student.user }],
  'pages/campus/brand-wall': ['', 'section=tasks&school_id=5', { query: 'section=benefits', user: student.user }],
  'pages/campus/brand-detail': ['id=1', { query: 'id=13&partner_id=1', user: student.user }, 'id=10', ''],
  'pages/campus/activity-detail': ['id=1', { query: 'id=2', user: student.user }, 'id=3', 'id=99'],
  'pages/campus/benefit-detail': ['benefit_id=4&brand_id=13', 'benefit_id=99&brand_id=13', ''],
  'pages/campus/cases': ['', 'industry=%E6%96%87%E5%8C%96'],
  'pages/campus/case-detail': ['id=1', { query: 'id=2&partner_id=1', user: student.user }, 'id=8', 'id=99'],
  'pages/campus/member': ['', student, staff],
  'pages/campus/my-rights': ['', student],
  'pages/campus/brand-task': ['task_id=1', { query: 'task_id=2', user: student.user }, 'task_id=99'],
  'pages/campus/gift-code': ['1', '2', '3'].map((id) => ({ query: `claim_id=${id}`, user: student.user })),
  'pages/campus/onsite-verify': ['', 'token=YUANXIAO'],
  'pages/campus/supply-items': ['', student],
  'pages/campus/my-earnings': ['', promoter],
  'pages/campus/brand-pool': ['', 'partner_id=1'],
  'pages/campus/jobs': ['', student],
  'pages/campus/job-detail': ['id=1', { query: 'id=3', user: student.user }, 'id=2', 'id=99'],
  'pages/campus/job-apply': ['id=1', { query: 'id=2', user: student.user }, 'id=99'],
  'pages/campus/home': ['', student, staff, waiting!, refused!],
  'pages/campus/verify': ['', 'univ_key=canal&name=%E8%BF%90%E6%B2%B3%E5%A4%A7%E5%AD%A6', student, waiting!, refused!, former!],
}
