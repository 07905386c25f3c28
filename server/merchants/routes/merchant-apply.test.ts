import { afterAll, beforeAll, expect, it } from 'vitest'
import { REFUSED } from '@/api/codes'
import { CREATOR, PLAIN_MEMBER } from '../../samples/members'
import { openServer, uploaded, type TestServer } from '../../testing'
import { DAY } from '../../time'
import { shopName } from '../merchant-applications'

let server: TestServer
beforeAll(async () => void (server = await openServer()))
afterAll(() => server.close())

const company = {
  company_name: '桥边小面',
  credit_code: '91330105MA2XXXXX1K',
  company_type: 5,
  registered_capital: '10.5',
  registered_address: '小河直街 8 号',
  business_scope: '面条、点心和饮料的制作与零售',
  legal_person_name: '何知夏',
  legal_person_id: '330105199906061235',
  id_card_front: uploaded(),
  contact_person: '何知夏',
  contact_phone: '13800000001',
  contact_email: 'noodles@example.com',
}
const region = { province: '浙江省', city: '杭州市', district: '拱墅区' }
const signature = { signature: true, agreed_to_terms: true, confirm_info: true }
const review = (approve: boolean, reason = '') =>
  server.app.inject({ method: 'POST', url: '/dev/review', payload: { kind: 'merchant', id: 1, approve, reason } })

it('takes a company in step by step, turned down once, and opens its shop', async () => {
  const member = server.logIn(PLAIN_MEMBER)
  const papers = (image: string) => ({ contactName: '何知夏', contactPhone: '13800000001', qualifications: [{ id: 'license', image }] })
  expect(await member.get('/merchant/apply/status')).toEqual({})
  await expect(member.post('/merchant/apply', signature)).rejects.toMatchObject({ code: REFUSED.badEntry })
  for (const wrong of [{ credit_code: '123' }, { legal_person_id: '3301051999' }])
    await expect(member.post('/merchant/apply', { ...company, ...wrong })).rejects.toMatchObject({ code: REFUSED.badEntry })
  await member.post('/merchant/apply', { ...company, ...region, district: '上城区' })

  const savedInfo = await member.get('/merchant/info')
  expect(savedInfo).toMatchObject({ company_name: '桥边小面', legal_person_id: '3301**********1235', id_card_front: uploaded() })
  expect(JSON.stringify(server.db.all('SELECT * FROM merchant_application'))).not.toContain(company.legal_person_id)
  // The number as it comes back can be sent once more.
  await member.post('/merchant/apply', { ...company, legal_person_id: savedInfo.legal_person_id })
  expect(await member.get('/merchant/info')).toEqual(savedInfo)

  await expect(member.post('/merchant/qualifications', papers(''))).rejects.toMatchObject({ code: REFUSED.badEntry })
  await expect(member.post('/merchant/qualifications', papers('/uploads/somebody-else.png'))).rejects.toMatchObject({
    code: REFUSED.badRequest,
  })
  await member.post('/merchant/qualifications', { ...papers(uploaded()), extraImages: [{ url: uploaded() }] })
  // Whoever sends it again has all of it at hand.
  expect(await member.get('/merchant/qualifications')).toMatchObject({ extra: [uploaded()] })
  await member.post('/merchant/apply', signature)
  await expect(member.post('/merchant/apply', company)).rejects.toMatchObject({ code: REFUSED.applicationState })

  await review(false, '执照过期了')
  expect(await member.get('/merchant/apply/status')).toMatchObject({ application_status: 2, audit_notes: '执照过期了' })
  await expect(member.get('/merchant/dashboard')).rejects.toMatchObject({ code: REFUSED.notAllowed })
  await member.post('/merchant/apply', { ...signature, ...region })
  server.pass(61_000)
  expect(await member.get('/merchant/apply/status')).toMatchObject({ application_status: 1, audit_notes: '' })
  const { brand_id, address } = await member.get('/merchant/info')
  // What the platform knows of its owner is not for guests, also where they read it before.
  const store = () => server.db.one<{ id: number }>('SELECT * FROM store WHERE brand_id = :brand_id', { brand_id })!
  const unnamed = { phone: '', address: '', is_guess: 1 }
  expect([address, store()]).toMatchObject(['杭州市拱墅区', unnamed])
  for (const registered of [company.registered_address, '上海市徐汇区武康路 378 号']) {
    server.db.update('store', store().id, { phone: company.contact_phone, address: registered, is_guess: 0 })
    server.db.run("UPDATE merchant_application SET changed_at = 0, form = json_set(form, '$.registered_address', :registered)", {
      registered,
    })
    server.pass(61_000)
    await server.visitor.get('/universities')
    expect(store()).toMatchObject(unnamed)
  }
  await member.post(`/staff/brand/stores/${store().id}/action`, { brand_id, action: 'quick_edit', contact_phone: company.contact_phone })
  expect(await member.get('/merchant/dashboard')).toMatchObject({ today_orders: 0, month_products: 0, reachable_stores: 0 })
  // A corrected address takes the store along, and the name that it has from its district.
  await member.post(`/staff/brand/stores/${store().id}/action`, { brand_id, action: 'quick_edit', address: '河坊街 10 号' })
  expect(store()).toMatchObject({ name: '上城店', district: '上城区', address: '河坊街 10 号', phone: company.contact_phone })
  expect((await member.get('/merchant/dashboard')).reachable_stores).toBe(1)
  expect(await member.get('/user/profile')).toMatchObject({ merchant_verified: true })
  await expect(member.post('/merchant/apply', company)).rejects.toMatchObject({ code: REFUSED.applicationState })
  // What it sells can be sent: the checkout asks for a way.
  const { id } = await member.post('/merchant/products', { name: '拌面酱', categoryId: 2, pointsPrice: '300', stock: '5' })
  const { shipping_templates } = await server.visitor.get(`/exchanges/brand-product-detail/${id}`)
  expect(shipping_templates).toMatchObject([{ is_default: 1, base_fee: 0 }])
  // One company, one shop, however its code is typed.
  await expect(
    server.logIn(CREATOR).post('/merchant/apply', { ...company, credit_code: company.credit_code.toLowerCase() }),
  ).rejects.toMatchObject({ code: REFUSED.applicationState })
  // Everybody finds the new shop, without the papers.
  const page = JSON.stringify(await server.visitor.get(`/brand/detail?brand_id=${brand_id}`))
  expect(page).toContain('桥边小面')
  // Who sells noodles has guests at tables, who may take a number.
  expect(JSON.stringify(await server.visitor.get(`/brand/detail?brand_id=${brand_id}`))).toContain('小吃')
  expect(page).not.toContain(company.credit_code)

  server.pass(31 * DAY)
  await server.visitor.get('/universities')
  expect(server.db.has('SELECT 1 FROM upload WHERE member_id = 1')).toBe(false)
  expect(server.db.value('SELECT form FROM merchant_application')).not.toContain('/uploads/')
})

it('shows merchants their own brand alone, and its administrators neither the papers nor the eggs of the owner', async () => {
  const [owner, admin, clerk, other] = [7, 5, 9, 4].map((id) => server.logIn(id))
  expect(await owner!.get('/merchant/info')).toMatchObject({ brand_id: 7, level_name: '黄金商家' })
  expect(await admin!.get('/merchant/info')).toMatchObject({ brand_id: 7 })
  expect(await other!.get('/merchant/info')).toMatchObject({ brand_id: 4 })
  expect(await clerk!.get('/merchant/info')).toEqual({})
  expect(await owner!.get('/merchant/finance/info')).toHaveProperty('eggs')
  expect(await admin!.get('/merchant/finance/info')).not.toHaveProperty('eggs')
  expect(await owner!.get('/merchant/task-agreement')).toHaveProperty('balance')
  expect(await admin!.get('/merchant/task-agreement')).not.toHaveProperty('balance')
  for (const path of ['dashboard', 'pending-tasks', 'low-stock-products', 'growth/info', 'finance/info'])
    await expect(clerk!.get(`/merchant/${path}`)).rejects.toMatchObject({ code: REFUSED.notAllowed })
})

it.each([
  ['杭州一叶知秋茶馆有限公司', '一叶知秋茶馆'],
  ['浙江省杭州市拱墅区桥边小面店（个体工商户）', '桥边小面店'],
  ['桥边餐饮管理有限责任公司', '桥边'],
  ['杭州公司', '杭州公司'],
])('calls the shop of %s %s', (company, name) => expect(shopName(company, ['浙江省', '杭州市', '拱墅区'])).toBe(name))
