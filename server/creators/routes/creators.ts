/** How members become creators, and what the programme knows of them. */
import { REFUSED } from '@/api/codes'
import type { darenApi } from '@/api/modules/daren'
import { brandLevelOf, brandsJoinedBy } from '../../memberships/brand-members'
import {
  ADMISSION,
  admitCreator,
  creatorLevelFor,
  creatorOf,
  CREATOR_LEVELS,
  figuresOf,
  isCreator,
  ownCreator,
  type CreatorFigures,
  type CreatorLevel,
} from '../creators'
import { defineReview } from '../../shared/reviews'
import { memberById } from '../../members/members'
import { notify } from '../../messages/notifications'
import { isIdNumber, mayBeOwn } from '../../members/realname'
import { removePapers } from '../../members/uploads'
import { answers, defineFamily, membersOnly, refuse, type Call, type Database, type RowOf } from '../../family'
import { timeText } from '../../time'

/** Nobody sits at the desk here, so an application is approved after a short while. */
const ANSWER_TIME = 60_000
/** What certification asks beyond the real name, at least this much. */
const CERTIFICATION = { fans: 3, contents: 3 }

type Kind = 'admission' | 'certification'

interface Application extends RowOf<typeof TABLES, 'creator_application'> {
  kind: Kind
  state: 'waiting' | 'approved' | 'refused'
}

const waiting = (db: Database, memberId: number, kind: Kind) =>
  db.one<Application>("SELECT * FROM creator_application WHERE member_id = :memberId AND kind = :kind AND state = 'waiting'", {
    memberId,
    kind,
  })

const inviteOf = (db: Database, memberId: number) =>
  db.one<{ reason: string; created_at: number }>('SELECT * FROM creator_invite WHERE member_id = :memberId', { memberId })

const levelRecord = ({ level, name, description, multiplier, withdrawLimit, dailyWithdrawLimit, reviewTime, needs }: CreatorLevel) => ({
  level,
  name,
  description,
  commission_rate: multiplier,
  task_priority: reviewTime < CREATOR_LEVELS[0]!.reviewTime ? 2 : 1,
  brand_cooperation: 1,
  data_analysis: 1,
  daily_withdraw_limit: dailyWithdrawLimit,
  benefits: { withdraw_limit: withdrawLimit, priority_support: 0, marketing_support: 0 },
  ...(needs && { requirements: { min_fans: needs.fans, min_content_count: needs.contents, min_total_likes: needs.likes } }),
})

/** What keeps a member from applying, in words for them. */
function obstacleOf(db: Database, memberId: number, figures: CreatorFigures): { reason: string; need_realname?: boolean } | undefined {
  if (isCreator(db, memberId)) return { reason: '你已经是达人了' }
  if (waiting(db, memberId, 'admission')) return { reason: '申请已经交上，正在审核' }
  if (memberById(db, memberId).verified !== 2) return { reason: '先完成实名认证，再来申请', need_realname: true }
  if (inviteOf(db, memberId)) return undefined
  const isShort = figures.fans <= ADMISSION.fans || figures.contents <= ADMISSION.contents || figures.likes <= ADMISSION.likes
  return isShort ? { reason: '粉丝、内容和获赞都达到要求后就能申请' } : undefined
}

/** Whoever had words of theirs taken down has to wait until those are gone. */
const hasViolation = (db: Database, memberId: number) =>
  db.has(
    "SELECT 1 FROM post WHERE member_id = :memberId AND review = 'rejected' UNION SELECT 1 FROM comment WHERE member_id = :memberId AND review = 'rejected'",
    { memberId },
  )

const conditionsOf = (db: Database, memberId: number, { fans, contents }: CreatorFigures) => ({
  realname: memberById(db, memberId).verified === 2,
  content: contents >= CERTIFICATION.contents,
  fans: fans >= CERTIFICATION.fans,
  violation: !hasViolation(db, memberId),
})

function standing({ db, memberId }: Call) {
  const figures = figuresOf(db, memberId)
  const obstacle = obstacleOf(db, memberId, figures)
  const suggested = creatorLevelFor(figures)
  return {
    current_followers: figures.fans,
    current_content: figures.contents,
    current_likes: figures.likes,
    is_realname_verified: memberById(db, memberId).verified === 2,
    invite_fast_track: !!inviteOf(db, memberId) && !isCreator(db, memberId),
    apply_requirements: { min_fans: ADMISSION.fans, min_content: ADMISSION.contents, min_likes: ADMISSION.likes },
    level_rules: CREATOR_LEVELS.map(levelRecord),
    ...(obstacle
      ? { eligible: false, ...obstacle }
      : { eligible: true, suggested_level: suggested.level, suggested_level_name: suggested.name }),
    is_daren: isCreator(db, memberId),
    is_pending: !!waiting(db, memberId, 'admission'),
    is_certified: !!creatorOf(db, memberId)?.certified,
    is_certification_pending: !!waiting(db, memberId, 'certification'),
    certification: {
      ...conditionsOf(db, memberId, figures),
      min_fans: CERTIFICATION.fans,
      min_content: CERTIFICATION.contents,
    },
  }
}

const handIn = ({ db, memberId, now }: Call, kind: Kind, fields: { reason: string; images: string[]; account?: string }) => ({
  id: db.insert('creator_application', { member_id: memberId, kind, ...fields, due_at: now + ANSWER_TIME, created_at: now }),
})

function askForAdmission(call: Call) {
  const { db, memberId, input } = call
  const reason = input.text('reason', undefined, 500)
  const images = input.pictures('proof_materials', 3)
  return db.transaction(() => {
    const obstacle = obstacleOf(db, memberId, figuresOf(db, memberId))
    return obstacle ? refuse(REFUSED.badRequest, obstacle.reason) : handIn(call, 'admission', { reason, images })
  })
}

/** The name, the phone and the number of the ID card are compared, and not kept. */
function askForCertification(call: Call) {
  const { db, memberId, input } = call
  const [name, reason] = [input.text('realName', undefined, 30), input.text('reason', undefined, 500)]
  input.text('phone', undefined, 20)
  const idNumber = input.secret('idCard').trim().toUpperCase()
  const image = input.picture('idImage')
  const account = input.text('socialAccount', '', 100)
  return db.transaction(() => {
    const creator = ownCreator(db, memberId)
    if (creator.certified) refuse(REFUSED.badRequest, '你已经通过达人认证')
    if (waiting(db, memberId, 'certification')) refuse(REFUSED.badRequest, '认证申请已经交上，正在审核')
    const conditions = conditionsOf(db, memberId, creator)
    if (!conditions.realname) refuse(REFUSED.badRequest, '先完成实名认证，再来申请')
    if (Object.values(conditions).includes(false)) refuse(REFUSED.badRequest, '认证条件还没有全部达到')
    if (!isIdNumber(idNumber) || !mayBeOwn(db, memberId, idNumber, name)) refuse(REFUSED.badEntry, '姓名或身份证号码和实名认证的不一致')
    return handIn(call, 'certification', { reason, images: image ? [image] : [], account })
  })
}

const WORDS = {
  certification: {
    approved: ['达人认证通过了', '你的主页上有了认证标记。'],
    refused: '达人认证没有通过',
    route: '/pages/daren/certify',
  },
  admission: { refused: '达人申请没有通过', route: '/pages/daren/apply' },
} as const

function decide(db: Database, { id, member_id, kind }: Application, approve: boolean, reason: string, now: number): void {
  db.transaction(() => {
    db.update('creator_application', id, { state: approve ? 'approved' : 'refused', answer: reason, decided_at: now })
    if (approve && kind === 'admission') return admitCreator(db, member_id, now)
    if (approve) db.run('UPDATE creator SET certified = 1 WHERE member_id = :member_id', { member_id })
    const { refused, route } = WORDS[kind]
    const [title, content] = approve ? WORDS.certification.approved : [refused, reason || '可以改一改说明，再申请一次。']
    notify(db, member_id, { category: 'system', title, content, route, bizType: 'daren', bizId: id }, now)
  })
}

defineReview('creator', (db, id, approve, reason, now) => {
  const application = db.one<Application>("SELECT * FROM creator_application WHERE id = :id AND state = 'waiting'", { id })
  decide(db, application ?? refuse(REFUSED.notThere, '没有这份等着审核的申请'), approve, reason, now)
})

const PAPERS = {
  scene: 'creator_certification',
  photos: "SELECT value AS path, decided_at AS done FROM creator_application, json_each(images) WHERE kind = 'certification'",
  forget: "UPDATE creator_application SET images = '[]' WHERE kind = 'certification' AND decided_at <= :since",
}

const TABLES = `CREATE TABLE creator_application (
  id INTEGER PRIMARY KEY, member_id INTEGER NOT NULL, kind TEXT NOT NULL, reason TEXT NOT NULL, images TEXT NOT NULL DEFAULT '[]',
  account TEXT NOT NULL DEFAULT '', state TEXT NOT NULL DEFAULT 'waiting', answer TEXT NOT NULL DEFAULT '',
  due_at INTEGER NOT NULL, created_at INTEGER NOT NULL, decided_at INTEGER)`

export default defineFamily({
  tables: TABLES,
  personal: { creator_application: 'delete' },
  spoken: {
    '/daren/info': 'brands.member_level',
    '/daren/check': 'reason suggested_level_name level_rules.name level_rules.description',
    '/daren/invites': 'invites.reason',
    '/daren/levels': 'levels.name levels.description',
    '/user/profile': 'daren_level_text',
  },
  passTime(db, now, folder) {
    removePapers(db, folder, PAPERS, now)
    for (const application of db.all<Application>("SELECT * FROM creator_application WHERE state = 'waiting' AND due_at <= :now", { now }))
      decide(db, application, true, '', now)
  },
  routes: {
    'GET /daren/info': answers<typeof darenApi.getDarenInfo>(({ db, memberId }) => {
      const { nickname, avatar } = memberById(db, memberId)
      const creator = creatorOf(db, memberId)
      const { fans, contents, likes } = creator ?? figuresOf(db, memberId)
      return {
        nickname,
        avatar,
        level: creator?.level.level ?? 0,
        is_certified: !!creator?.certified,
        fans,
        likes,
        content_count: contents,
        brands: brandsJoinedBy(db, memberId).map(({ growth, ...brand }) => ({
          ...brand,
          brand_id: brand.id,
          member_level: brandLevelOf(growth).name,
        })),
      }
    }),
    'GET /daren/invites': answers<typeof darenApi.getDarenInvites>(({ db, memberId }) => {
      const is_daren = isCreator(db, memberId)
      // Whoever has applied already is not asked to apply.
      const invite = is_daren || waiting(db, memberId, 'admission') ? undefined : inviteOf(db, memberId)
      return { is_daren, invites: invite ? [{ reason: invite.reason, created_at: timeText(invite.created_at) }] : [] }
    }),
    'GET /daren/check': answers<typeof darenApi.checkDaren>(membersOnly(standing)),
    'POST /daren/apply': answers<typeof darenApi.applyDaren | typeof darenApi.certifyDaren>(
      membersOnly((call) => (call.input.has('realName') ? askForCertification(call) : askForAdmission(call))),
    ),
    'GET /daren/levels': answers<typeof darenApi.getDarenLevels>(({ db, visitorId }) => ({
      levels: CREATOR_LEVELS.map(levelRecord),
      withdraw_enabled: isCreator(db, visitorId),
    })),
    'GET /daren/my-level': answers<typeof darenApi.getMyDarenLevel>(({ db, memberId }) => {
      const creator = creatorOf(db, memberId)
      return { level: creator?.level.level ?? 0, withdraw_enabled: !!creator }
    }),
  },
})
