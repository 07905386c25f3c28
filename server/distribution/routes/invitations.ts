/** How distributors invite: code, link, posters and materials, and what came of them. */
import { REFUSED } from '@/api/codes'
import type { distributionApi, PromotionMaterial } from '@/api/modules/distribution'
import { POSTER_GROUNDS, GOLDEN } from '@/subjects/members/invite/posters'
import { yuan } from '@/utils/money'
import { asksForEnglish } from '../../answer-language'
import { Answer, answers, defineFamily, refuse, unsigned, type Call } from '../../family'
import { memberById } from '../../members/members'
import { productById } from '../../products/products'
import { PROMOTION_MATERIALS, type SampleMaterial } from '../../samples/promotion-materials'
import { leadIn } from '../../shared/lead-in'
import { DAY, timeText } from '../../time'
import { inEnglish } from '../../translation'
import { distributorOf, ownDistributor, type Distributor } from '../distributors'
import { latestOf, notePassedOn, noteVisit, resultsOf, timesPassedOn } from '../invitations'
import { posterOf, posterUrl, type Inviting } from '../posters'
import { keepPromoted } from '../promotable-goods'

const HOME = '/pages/home/index'

function invitingBy({ db, origin }: Pick<Call, 'db' | 'origin'>, { member_id, level }: Distributor): Inviting {
  const { nickname, invite_code: code } = memberById(db, member_id)
  return { nickname, level: level.name, code, link: `${origin}/invite/${code}` }
}
const ownInviting = (call: Call) => invitingBy(call, ownDistributor(call.db, call.memberId, call.now))

/** "3-en.jpg": the ground and the language. */
async function poster(call: Call): Promise<Answer> {
  const { db, input, now } = call
  const [, template, language] = /^([1-6])-(zh|en)\.jpg$/.exec(input.text('file')) ?? []
  const inviter = template && db.value<number>('SELECT id FROM member WHERE invite_code = :code', { code: input.text('code') })
  const distributor = inviter && distributorOf(db, inviter, now)
  if (!distributor) return refuse(REFUSED.notThere, '请求的资源不存在', 404)
  return new Answer('image/jpeg', await posterOf(Number(template), invitingBy(call, distributor), language === 'en', call.ip))
}

function materialOf(call: Call, inviting: Inviting, material: SampleMaterial): PromotionMaterial {
  const { id, type, title, description, content, image, days, poster: ground } = material
  const picture = ground ? posterUrl(call, ground, inviting) : image && call.origin + image
  const words = asksForEnglish(call.headers['accept-language']) ? inEnglish(content) : content
  return {
    id,
    type,
    title,
    description,
    // Without the link nobody would earn by it.
    content: `${words}\n${inviting.link}`,
    ...(picture && { cover_url: picture, image_url: picture }),
    created_at: timeText(call.now - days * DAY).slice(0, 10),
    view_count: timesPassedOn(call.db, id),
  }
}

export default defineFamily({
  spoken: { '/distribution/materials': 'title description', '/distribution/info': 'level_name' },
  siteRoutes: {
    'GET /invite/:code': unsigned(({ input }) => leadIn(HOME, { invite_code: input.text('code') })),
    'GET /invite/:code/:file': unsigned(poster),
    // A salesperson's own code.
    'GET /s/:key': unsigned(({ input }) => leadIn(HOME, { sales_key: input.text('key') })),
  },
  routes: {
    'GET /distribution/invite-info': answers<typeof distributionApi.getDistributionInviteInfo>((call) => {
      const inviting = ownInviting(call)
      return { invite_code: inviting.code, poster_url: posterUrl(call, GOLDEN, inviting) }
    }),
    'GET /distribution/invite-stats': answers<typeof distributionApi.getInviteResults>(({ db, memberId, now }) => {
      ownDistributor(db, memberId, now)
      const { clicks, friends, orders, fen } = resultsOf(db, memberId)
      return {
        total_clicks: clicks,
        total_registers: friends,
        total_purchases: orders,
        total_commission: yuan(fen),
        records: latestOf(db, memberId),
      }
    }),
    'GET /distribution/info': answers<typeof distributionApi.getPosterOwner>(({ db, memberId, now }) => {
      const distributor = distributorOf(db, memberId, now)
      if (!distributor) return { is_distributor: false }
      const { nickname: name, avatar, invite_code } = memberById(db, memberId)
      const { friends, orders, fen } = resultsOf(db, memberId)
      return {
        is_distributor: true,
        name,
        avatar,
        level_name: distributor.level.name,
        invite_code,
        total_invites: friends,
        total_orders: orders,
        total_commission: yuan(fen),
      }
    }),
    'POST /socialShare/generatePoster': answers<typeof distributionApi.generatePoster>(async (call) => {
      const template = call.input.integer('template_id', undefined, 1, POSTER_GROUNDS.length)
      const inviting = ownInviting(call)
      // Drawn before it is promised.
      await posterOf(template, inviting, asksForEnglish(call.headers['accept-language']), call.ip)
      return { poster_url: posterUrl(call, template, inviting) }
    }),
    'GET /distribution/materials': answers<typeof distributionApi.getMaterials>((call) => {
      const inviting = ownInviting(call)
      const type = call.input.text('type', '')
      const found = PROMOTION_MATERIALS.filter((material) => !type || material.type === type)
      return {
        list: found.map((material) => materialOf(call, inviting, material)),
        types: [...new Set(PROMOTION_MATERIALS.map((material) => material.type))],
      }
    }),
    'POST /distribution/track': answers<typeof distributionApi.track>((call) => {
      const { db, input, now } = call
      const type = input.oneOf('type', ['visit', 'click', 'promote'])
      // A guest who opens an invitation has no account yet.
      if (type === 'visit') {
        noteVisit(call, input.text('invite_code'))
        const code = input.text('kept_code', '')
        return { is_kept_known: db.has('SELECT 1 FROM member WHERE invite_code = :code AND disabled_at IS NULL', { code }) }
      }
      const { member_id } = ownDistributor(db, call.memberId, now)
      if (type === 'promote') return keepPromoted(db, member_id, productById(db, input.id('product_id')).id, now)
      const id = input.id('material_id')
      if (!PROMOTION_MATERIALS.some((material) => material.id === id)) refuse(REFUSED.notThere, '素材不存在')
      return notePassedOn(call, id)
    }),
  },
})
