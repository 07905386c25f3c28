/** Joining as a merchant: the company, its papers, the signature. */
import { REFUSED } from '@/api/codes'
import type { CompanyForm, merchantApi } from '@/api/modules/merchant'
import {
  applicationOf,
  checkCreditCode,
  decideApplication,
  formIn,
  hasPapers,
  openApplication,
  PAPERS,
  papersIn,
  standingOf,
  STANDING,
  type Application,
} from '../merchant-applications'
import { answerOnce } from '../../eggs/requests'
import { isUploadOf } from '../../members/uploads'
import { cityAt } from '../../places/city-at'
import { regionOfCity } from '@/utils/regions'
import { answers, defineFamily, membersOnly, refuse, type Call } from '../../family'
import { Input } from '../../input'
import { defineReview } from '../../shared/reviews'

const PHONE = /^1[3-9]\d{9}$/
/** What must be there, and how. */
const FIELDS: Partial<Record<keyof CompanyForm, RegExp>> = {
  company_name: /^.{2,60}$/s,
  credit_code: /^.{18}$/s,
  registered_capital: /^(?=.*[1-9])\d{1,12}(\.\d+)?$/,
  registered_address: /^.{5,200}$/s,
  business_scope: /^.{10,1000}$/s,
  legal_person_name: /^.{2,30}$/s,
  legal_person_id: /^.{18}$/s,
  contact_person: /^.{2,30}$/s,
  contact_phone: PHONE,
  contact_email: /^[^\s@]+@[^\s@]+\.[^\s@]+$/,
}
const TEXTS = [
  'company_type_name',
  'establishment_date',
  'business_start_date',
  'business_end_date',
  'backup_phone',
  'company_website',
] as const

const maskOf = (number: string) => `${number.slice(0, 4)}**********${number.slice(-4)}`

function companyIn({ db, memberId, input }: Call): Partial<CompanyForm> {
  const form: Record<string, string | number> = {}
  for (const [name, right] of Object.entries(FIELDS)) {
    form[name] = input.text(name, '', 1000)
    if (!right.test(String(form[name]))) refuse(REFUSED.badEntry, '公司资料还没填完整，请再看看')
  }
  form.credit_code = String(form.credit_code).toUpperCase()
  checkCreditCode(db, memberId, form.credit_code)
  for (const name of TEXTS) form[name] = input.text(name, '', 200)
  if (form.business_start_date && form.business_end_date && form.business_start_date >= form.business_end_date)
    refuse(REFUSED.badEntry, '经营期限的开始要早于结束')
  return {
    ...form,
    legal_person_id: maskOf(String(form.legal_person_id).toUpperCase()),
    company_type: input.has('company_type') ? input.integer('company_type', 0, 1, 6) : '',
    id_card_front: input.picture('id_card_front'),
    id_card_back: input.picture('id_card_back'),
  }
}

function sign({ db, input, now, ip }: Call, application: Application) {
  const agrees = ['signature', 'agreed_to_terms', 'confirm_info'].every((name) => input.flag(name))
  if (!agrees) refuse(REFUSED.badEntry, '请先签名并确认条款')
  if (!formIn(application).company_name) refuse(REFUSED.badEntry, '先填好公司资料')
  checkCreditCode(db, application.member_id, formIn(application).credit_code)
  if (!hasPapers(application)) refuse(REFUSED.badEntry, '先上传营业执照')
  if (!application.city) refuse(REFUSED.badEntry, '先选店铺所在的地区')
  db.update('merchant_application', application.id, { status: STANDING.waiting, notes: '', signed_at: now, signed_from: ip })
  return { message: '已提交，等待审核' }
}

/** The form changes the draft, and the signature sends it in; the region comes with either of them, or alone. */
const apply = membersOnly((call: Call) =>
  answerOnce(call, () => {
    const { db, memberId, input, now } = call
    const application = openApplication(db, memberId, now)
    if (input.has('city')) {
      const [province, city, district] = ['province', 'city', 'district'].map((name) => input.text(name, '', 30))
      const region = { province, city, district }
      db.update('merchant_application', application.id, region)
      Object.assign(application, region)
    }
    if (input.has('signature')) return sign(call, application)
    if (input.has('company_name') || !input.has('city'))
      db.update('merchant_application', application.id, { form: JSON.stringify(companyIn(call)), changed_at: now })
    return { message: '已保存' }
  }),
)

const qualifications = ({ db, visitorId }: Call) => {
  const application = visitorId ? applicationOf(db, visitorId) : undefined
  const { images = {}, extra = [] } = application ? papersIn(application) : {}
  const withImages = (papers: typeof PAPERS.brand) => papers.map((paper) => ({ ...paper, image: images[paper.id] ?? '' }))
  return { enterprise: withImages(PAPERS.enterprise), brand: withImages(PAPERS.brand), extra }
}

function savePapers({ db, memberId, input, now }: Call): void {
  const application = openApplication(db, memberId, now)
  const recordsIn = (name: string) =>
    input.list(name, [], 20).map((item) => new Input([{ ...Object(item) }], (path) => isUploadOf(db, memberId, path)))
  const knownPapers = [...PAPERS.enterprise, ...PAPERS.brand]
  const images = Object.fromEntries(
    ['qualifications', 'brandQualifications']
      .flatMap(recordsIn)
      .filter((item) => item.has('image') && knownPapers.some(({ id }) => id === item.text('id', '')))
      .map((item) => [item.text('id'), item.picture('image')]),
  )
  const missing = PAPERS.enterprise.find(({ id, required }) => required && !images[id])
  if (missing) refuse(REFUSED.badEntry, `请上传${missing.name}`)
  const extra = recordsIn('extraImages').map((item) => item.picture('url'))
  if (extra.length > 9) refuse(REFUSED.badRequest, '最多9张图片')
  const contact = {
    name: input.text('contactName', undefined, 30),
    phone: input.text('contactPhone', undefined, 20),
    email: input.text('contactEmail', '', 100),
  }
  db.update('merchant_application', application.id, { papers: JSON.stringify({ images, extra, contact }) })
}

defineReview('merchant', decideApplication)

export default defineFamily({
  spoken: {
    '/merchant/qualifications': 'enterprise.name enterprise.desc brand.name brand.desc',
    '/merchant/apply/requirements': 'papers.name papers.desc',
    '/merchant/apply/status': 'audit_notes',
  },
  routes: {
    'POST /merchant/apply': answers<typeof merchantApi.applyMerchant>(apply),
    'GET /merchant/apply/status': answers<typeof merchantApi.getMerchantApplyStatus>(({ db, memberId }) => standingOf(db, memberId)),
    'GET /merchant/apply/requirements': answers<typeof merchantApi.getMerchantRequirements>(({ db, visitorId, input }) => {
      const place = input.place()
      const application = visitorId ? applicationOf(db, visitorId) : undefined
      const { province = '', city = '', district = '' } = application ?? {}
      return {
        papers: [...PAPERS.enterprise, ...PAPERS.brand],
        has_company: !!application && !!formIn(application).company_name,
        has_papers: !!application && hasPapers(application),
        province,
        city,
        district,
        home: regionOfCity((place && cityAt(place)) || input.text('city', '', 30)),
      }
    }),
    // The agreement itself stands in the app, in both languages.
    'GET /merchant/apply/agreement': answers<typeof merchantApi.getMerchantAgreement>(({ db, memberId, ip }) => {
      const application = applicationOf(db, memberId)
      const { company_name = '', legal_person_name = '' } = application ? formIn(application) : {}
      return { content: '', company_name, legal_person_name, ip }
    }),
    'GET /merchant/qualifications': answers<typeof merchantApi.getQualificationList>(qualifications),
    'POST /merchant/qualifications': answers<typeof merchantApi.submitQualification>(
      membersOnly((call: Call) =>
        answerOnce(call, () => {
          savePapers(call)
          return { message: '已提交，等待审核' }
        }),
      ),
    ),
  },
})
