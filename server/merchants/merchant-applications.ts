/**
 * Companies that want to join. Each member has one application: a draft until it is signed, then it waits for the platform.
 * Accepted, it becomes a brand with its first store; turned down, it can be changed and signed again.
 */
import { REFUSED } from '@/api/codes'
import type { CompanyForm, MerchantApplication, MerchantPaper } from '@/api/modules/merchant'
import { defineFamily, refuse, type Database } from '../family'
import { SAMPLE_CITIES } from '../samples/cities'
import { timeText } from '../time'
import { addStore, type Store } from '../brands/brands'
import { removePapers } from '../members/uploads'
import { notify } from '../messages/notifications'
import { merchantOf } from '../staff/staff'
import { placeAddress } from '../places/address-place'

export const STANDING = { waiting: 0, approved: 1, rejected: 2 } as const
/** Nobody sits at the desk here, so an application is accepted after a short while. */
const CHECK_TIME = 60_000

export interface Papers {
  /** The picture of each paper by its id. */
  images: Record<string, string>
  extra: string[]
  contact: { name: string; phone: string; email: string }
}

export interface Application {
  id: number
  member_id: number
  /** CompanyForm as JSON; of the ID number it holds only how it looks. */
  form: string
  /** Papers as JSON. */
  papers: string
  province: string
  city: string
  district: string
  /** Null while it is a draft. */
  status: 0 | 1 | 2 | null
  notes: string
  signed_at: number | null
  /** When its form was saved, or somebody decided. */
  changed_at: number
  signed_from: string
}

const LOGO = 'logo'
export const PAPERS: Record<'enterprise' | 'brand', (MerchantPaper & { id: string })[]> = {
  enterprise: [
    { id: 'license', name: '营业执照', desc: '四个角都要拍到，字要看得清', required: true },
    { id: 'bank', name: '对公账户证明', desc: '开户证明或银行回单', required: false },
  ],
  brand: [
    { id: 'trademark', name: '商标注册证', desc: '用自己的品牌开店时上传', required: false },
    { id: 'grant', name: '品牌授权书', desc: '卖别人的品牌时上传', required: false },
    { id: LOGO, name: '店铺标志', desc: '方形图片，通过后大家都能看到', required: false },
  ],
}

export const applicationOf = (db: Database, memberId: number) =>
  db.one<Application>('SELECT * FROM merchant_application WHERE member_id = :memberId', { memberId })

export const formIn = ({ form }: Pick<Application, 'form'>) => JSON.parse(form) as Partial<CompanyForm>
export const papersIn = ({ papers }: Pick<Application, 'papers'>) => JSON.parse(papers) as Partial<Papers>

/** As the applicant gets it back; nobody else does. */
export const companyFormOf = (db: Database, memberId: number): Partial<CompanyForm> => {
  const application = applicationOf(db, memberId)
  return application ? formIn(application) : {}
}

/** One company, one shop: whoever signed first has it. */
export function checkCreditCode(db: Database, memberId: number, code = ''): void {
  const isTaken = db.one(
    `SELECT 1 FROM merchant_application WHERE member_id <> :memberId AND status IN (${STANDING.waiting}, ${STANDING.approved})
    AND json_extract(form, '$.credit_code') = :code`,
    { memberId, code },
  )
  if (isTaken) refuse(REFUSED.applicationState, '这家公司已经申请过店铺了')
}

export const hasPapers = (application: Application) => {
  const { images = {} } = papersIn(application)
  return PAPERS.enterprise.every(({ id, required }) => !required || images[id])
}

/** What can still be changed: a new one, a draft, or one that was turned down. */
export function openApplication(db: Database, memberId: number, now: number): Application {
  if (merchantOf(db, memberId)) refuse(REFUSED.applicationState, '你已经有店铺了')
  const formerApplication = applicationOf(db, memberId)
  if (formerApplication?.status === STANDING.waiting) refuse(REFUSED.applicationState, '正在审核中，请稍等')
  if (!formerApplication) db.insert('merchant_application', { member_id: memberId, created_at: now, changed_at: now })
  return formerApplication ?? applicationOf(db, memberId)!
}

export function standingOf(db: Database, memberId: number): MerchantApplication {
  const application = applicationOf(db, memberId)
  if (!application || application.status === null) return {}
  const { company_name, legal_person_name, contact_phone } = formIn(application)
  return {
    application_status: application.status,
    created_at: timeText(application.signed_at!),
    company_name,
    legal_person: legal_person_name,
    contact_phone,
    audit_notes: application.notes,
  }
}

/** Nothing can be ordered without a way to send it. Until the shop asks for money, parcels are free. */
export function openBrand(
  db: Database,
  brand: { owner_id: number; name: string; category: string; description?: string; logo?: string },
): number {
  const id = db.insert('brand', {
    slogan: '',
    description: '',
    logo: '/static/images/default_merchant.webp',
    fans: 0,
    rating: 0,
    cover_image: '/static/images/covers/activity-market.png',
    ...brand,
  })
  db.insert('shipping_template', { brand_id: id, carrier_name: '普通快递', is_default: 1, base_fee: 0 })
  return id
}

/** A brand's kind decides whether its guests get numbers and order at the table. The first that the company's papers name counts. */
const KINDS: [RegExp, string][] = [
  [/餐饮|餐厅|餐馆|快餐|饭店|面条|点心|小吃|火锅/, '小吃'],
  [/咖啡/, '咖啡'],
  [/烘焙|面包|蛋糕|糕点/, '烘焙'],
  [/茶/, '茶'],
  [/饮料|饮品|果汁/, '饮品'],
]
const kindOf = (scope: string) => KINDS.find(([words]) => words.test(scope))?.[1] ?? '生活'

/** "拱墅区" → "拱墅店", as brands name their stores. */
export const storeNameIn = (region: string) => `${region.replace(/(?<=..)(?:新区|自治[县旗]|[区县市旗])$/, '')}店`

/** "杭州一叶知秋茶馆有限公司" → "一叶知秋茶馆": guests know a shop by that, not by its licence. */
export function shopName(company: string, places: string[]): string {
  let name = company.replace(/[（(][^）)]*[）)]/g, '').replace(/(?:(?:餐饮|品牌|企业)管理|商贸|贸易)?(?:股份有限|有限责任|有限)?公司$/, '')
  for (const place of places) {
    const short = place.replace(/(?<=..)(?:省|市|区|县)$/, '')
    if (short && name.startsWith(short)) name = name.slice(short.length).replace(/^[省市区县]/, '')
  }
  return name.length > 1 ? name : company
}

/** Number and address on the papers are for the platform alone: what guests may read, the owner enters in the workbench. */
function openShop(db: Database, application: Application): void {
  const { company_name = '', business_scope = '' } = formIn(application)
  const logo = papersIn(application).images?.[LOGO]
  const { province, city, district } = application
  const brand_id = openBrand(db, {
    owner_id: application.member_id,
    name: shopName(company_name, [province, city, district]),
    category: kindOf(business_scope),
    description: business_scope,
    ...(logo && { logo }),
  })
  addStore(db, {
    brand_id,
    name: storeNameIn(district || city),
    phone: '',
    opens: '09:00',
    closes: '21:00',
    ...placeAddress(db, { province, city, district, address: '' }),
  })
}

/** The platform's word, once. Who became a merchant meanwhile, as somebody's admin, gets no second brand. */
export function decideApplication(db: Database, id: number, isGood: boolean, reason: string, now: number): void {
  const application =
    db.one<Application>('SELECT * FROM merchant_application WHERE id = :id', { id }) ?? refuse(REFUSED.notThere, '申请不存在')
  if (application.status !== STANDING.waiting) refuse(REFUSED.applicationState, '这份申请已经审核过了')
  const isAccepted = isGood && !merchantOf(db, application.member_id)
  const notes = isAccepted ? '' : reason || (isGood ? '你已经有店铺了' : '资料看不清楚，换一张清楚的图片再试试')
  db.transaction(() => {
    db.update('merchant_application', id, { status: isAccepted ? STANDING.approved : STANDING.rejected, notes, changed_at: now })
    if (isAccepted) openShop(db, application)
    const notice = isAccepted
      ? { title: '入驻申请已通过', content: '店铺开好了。去工作台写上顾客能看到的地址和电话。' }
      : { title: '入驻申请没有通过', content: '看看原因，改好后可以再交一次。' }
    notify(db, application.member_id, { category: 'system', ...notice, route: '/pages/merchant/apply-status' }, now)
  })
}

/** Older data has shops in the very middle of their city, or nowhere at all. */
const UNPLACED = [{ latitude: 0, longitude: 0 }, ...SAMPLE_CITIES].map(({ latitude, longitude }) => `(${latitude}, ${longitude})`).join()
function placeShops(db: Database): void {
  for (const { id, ...store } of db.all<Store>(`SELECT * FROM store WHERE NOT is_guess AND (latitude, longitude) IN (VALUES ${UNPLACED})`))
    db.update('store', id, { ...placeAddress(db, store), is_guess: 1 })
}

/** Older shops, whose applications don't say when they changed, told guests what stands on their owners' papers. */
function hideApplicants(db: Database, now: number): void {
  for (const application of db.all<Application>('SELECT * FROM merchant_application WHERE NOT changed_at')) {
    db.update('merchant_application', application.id, { changed_at: now })
    const { registered_address = '', contact_phone = '' } = formIn(application)
    const { province, city, district } = application
    const region = { province, city, district }
    // One in another city was told as it was typed.
    const addresses = [placeAddress(db, { ...region, address: registered_address }).address, registered_address]
    const toldStores = db.all<Store>(
      `SELECT * FROM store WHERE brand_id IN (SELECT id FROM brand WHERE owner_id = :member_id)
        AND (phone <> '' AND phone = :contact_phone OR address <> '' AND address IN (SELECT value FROM json_each(:addresses)))`,
      { member_id: application.member_id, contact_phone, addresses },
    )
    for (const store of toldStores)
      db.update('store', store.id, {
        ...(store.phone === contact_phone && { phone: '' }),
        ...(addresses.includes(store.address) && placeAddress(db, { ...region, address: '' })),
      })
    if (toldStores.length) {
      const notice = { title: '店铺的地址和电话', content: '顾客不再看到你申请时填的地址和电话。去工作台写上给他们看的。' }
      notify(db, application.member_id, { category: 'system', ...notice, route: '/pages/merchant/index' }, now)
    }
  }
}

const ID_CARD = {
  scene: 'merchant_application',
  photos: `SELECT value AS path, iif(status IS ${STANDING.waiting}, NULL, changed_at) AS done FROM merchant_application, json_each(form)
    WHERE key LIKE 'id_card_%' AND value <> ''`,
  forget: `UPDATE merchant_application SET form = json_remove(form, '$.id_card_front', '$.id_card_back')
    WHERE status IS NOT ${STANDING.waiting} AND changed_at <= :since`,
}

export default defineFamily({
  tables: `
    CREATE TABLE merchant_application (
      id INTEGER PRIMARY KEY AUTOINCREMENT, member_id INTEGER NOT NULL UNIQUE, form TEXT NOT NULL DEFAULT '{}', papers TEXT NOT NULL DEFAULT '{}',
      province TEXT NOT NULL DEFAULT '', city TEXT NOT NULL DEFAULT '', district TEXT NOT NULL DEFAULT '',
      status INTEGER, notes TEXT NOT NULL DEFAULT '', signed_at INTEGER, signed_from TEXT NOT NULL DEFAULT '', created_at INTEGER NOT NULL, changed_at INTEGER NOT NULL)`,
  personal: { merchant_application: 'delete' },
  passTime(db, now, folder) {
    hideApplicants(db, now)
    removePapers(db, folder, ID_CARD, now)
    placeShops(db)
    const due = db.all<{ id: number }>('SELECT id FROM merchant_application WHERE status = :waiting AND signed_at <= :before', {
      waiting: STANDING.waiting,
      before: now - CHECK_TIME,
    })
    for (const { id } of due) decideApplication(db, id, true, '', now)
  },
})
