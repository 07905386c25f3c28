/*
 * Checks the forms for opening a shop: which entry is refused, what a server's answer may
 * overwrite, and what survives leaving a page. The plain functions are called directly; the models
 * are opened in a page, with the platform's answers set before the call that asks for them. Tests
 * of drafts unmount the first page and open a second model, so that what it shows can't come from
 * the first one's own state.
 */
import { nextTick } from 'vue'
import { expect, it, vi } from 'vitest'
import { openModel, openPage } from '@tests/open-page'
import { fail, platform } from '@tests/platform'
import { saveSession } from '@/utils/auth'
import { choosePictures } from '@/utils/upload/choose'
import { emptyCompany, findProblem, takeOver } from './company'
import RestSteps from './RestSteps.vue'
import { useApplication } from './useApplication'
import { useCompanyForm } from './useCompanyForm'
import { usePapers } from './usePapers'

/**
 * Passes findProblem, which submit asks. The company type, founding date and ID pictures stay
 * empty: only missingIn asks for those, on the way from step to step. With no pictures there is
 * also nothing to upload before the application is sent.
 */
const complete = {
  ...emptyCompany(),
  company_name: '桥边小面',
  credit_code: '91330105MA2ABCDE12',
  registered_capital: '0.5',
  registered_address: '小河直街 8 号',
  business_scope: '面条、点心和饮料的制作与零售',
  legal_person_name: '何知夏',
  legal_person_id: '330105199906061234',
  contact_person: '何知夏',
  contact_phone: '13800000001',
  contact_email: 'noodles@example.com',
}

// With two wrong entries the earlier check wins, so the empty name is told and not the phone. The
// credit code here has 17 characters where 18 are needed, and "10万" becomes NaN, which is not
// above 0. An end on the day of the start is refused too, while a start alone passes.
it.each([
  [{}, undefined],
  [{ company_name: '', contact_phone: '1' }, ['company_name', 'errCompanyNameRequired']],
  [{ credit_code: '91330105MA2XXXXX1' }, ['credit_code', 'errCreditCodeLen']],
  [{ registered_capital: '0' }, ['registered_capital', 'errCapitalPositive']],
  [{ registered_capital: '10万' }, ['registered_capital', 'errCapitalPositive']],
  [{ business_start_date: '2026-01-01' }, undefined],
  [{ business_start_date: '2026-01-01', business_end_date: '2026-01-01' }, ['business_period', 'errBusinessPeriodOrder']],
  [{ backup_phone: '12000000000' }, ['backup_phone', 'errContactPhoneInvalid']],
  [{ company_website: 'example.com' }, ['company_website', 'errWebsiteInvalid']],
  [{ company_website: 'https://a' }, undefined],
])('with %o finds %o', (change, problem) => expect(findProblem({ ...complete, ...change })).toEqual(problem))

it('takes over what the server has, but never an entry of the member', () => {
  const [form, storedForm] = [emptyCompany(), emptyCompany()]
  form.company_name = '我写的'
  takeOver(form, storedForm, { company_name: '旧的', contact_phone: '13800000001' })
  // Emptying a field counts as an entry. The first answer left the number in storedForm, so the
  // empty field now differs from it and the second answer can't bring the number back; credit_code
  // is still equal in both and is filled.
  form.contact_phone = ''
  takeOver(form, storedForm, { company_name: '旧的', contact_phone: '13800000001', credit_code: '9' })
  expect(form).toMatchObject({ company_name: '我写的', contact_phone: '', credit_code: '9' })
})

it('sends the region along with the company, as the application that it belongs to', async () => {
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  saveSession('token', { id: 1 })
  platform.api({
    'GET /merchant/apply/requirements': {},
    'GET /merchant/apply/status': {},
    'GET /merchant/info': {},
    'POST /merchant/apply': {},
  })
  const region = { province: '浙江省', city: '杭州市', district: '拱墅区' }
  const { model: application } = await openModel(useApplication)
  await application.open()
  // Set after open, as the answers name no city: without a region goOn would only show a toast. It
  // differs from the empty one in the record, so goOn keeps it on the device, where submit finds
  // it.
  application.region.value = region
  await application.goOn(0)
  const { model: company } = await openModel(useCompanyForm)
  await company.open()
  Object.assign(company.form, complete)
  // Not awaited, since submit has more to do after sending, up to a delayed change of page. The
  // test waits for the request alone.
  void company.submit()
  await vi.waitFor(() => expect(platform.requests.filter(({ method }) => method === 'POST')).toHaveLength(1))
  expect(platform.requests.at(-1)?.data).toMatchObject({ ...region, company_name: '桥边小面' })
})

// The middle column is the answer about requirements: a failure must leave both steps on show,
// has_papers must take them away.
it.each<[string, object, string[]]>([
  ['open', fail(404, '', 404), ['上传资质', '签署协议并提交']],
  ['closed', { has_papers: true }, []],
])('keeps the last steps %s for who waits, as the server tells of them', async (_, needs, steps) => {
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  platform.api({ 'GET /merchant/apply/requirements': needs })
  const page = await openPage(RestSteps)
  expect(page.findAll('.pk-cell .title').map((row) => row.text())).toEqual(steps)
})

it('puts an old draft back before anybody types anew, not over it once the answer comes', async () => {
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  saveSession('token', { id: 1 })
  platform.api({ 'GET /merchant/apply/status': {}, 'GET /merchant/info': {} })
  const { model: before, page } = await openModel(useCompanyForm)
  await before.open()
  Object.assign(before.form, { company_name: '旧草稿', company_type: 2, contact_person: '何知夏' })
  // Vue runs watchers in the next flush by default, and unmounting stops those of the component,
  // so the page must not go before they had their turn.
  await nextTick()
  page.unmount()
  // The draft has to come back though this read fails: useCompanyForm puts it back once loading
  // ends, with or without an answer.
  platform.api({ 'GET /merchant/info': fail(500, '', 500) })
  const { model } = await openModel(useCompanyForm)
  await model.open()
  expect(model.form).toMatchObject({ company_name: '旧草稿', company_type: 2 })
  model.form.company_name = '桥边小面'
  // The name was typed and stays, the contact person comes from the draft, and only the phone,
  // empty until now, is taken from this answer.
  platform.api({ 'GET /merchant/info': { company_name: '别的', contact_phone: '13800000001' } })
  await model.open()
  expect(model.form).toMatchObject({ company_name: '桥边小面', contact_person: '何知夏', contact_phone: '13800000001' })
})

it('keeps the extra papers that were chosen before those on the server came', async () => {
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  saveSession('token', { id: 1 })
  platform.api({ 'GET /merchant/info': {}, 'GET /merchant/qualifications': fail(500, '', 500) })
  const { model } = await openModel(usePapers)
  await model.open()
  // Chosen while the list on the server is still unknown; the later answer must go in front of it,
  // not replace it.
  model.extras.value = ['wxfile://new.png']
  platform.api({ 'GET /merchant/info': {}, 'GET /merchant/qualifications': { extra: ['https://a.cn/old.png'] } })
  await model.open()
  expect(model.extras.value).toEqual(['https://a.cn/old.png', 'wxfile://new.png'])
})

it('finds chosen papers again after a step back, beside those on the server', async () => {
  saveSession('token', { id: 1 })
  // One paper without a picture and one with, to tell a chosen picture from a stored one after the
  // return.
  const papers = { enterprise: [{ name: '营业执照' }, { name: '开户证明', image: '/uploads/b.png' }], extra: ['https://a.cn/old.png'] }
  platform.api({ 'GET /merchant/info': {}, 'GET /merchant/qualifications': papers })
  const open = async () => {
    const opened = await openModel(usePapers)
    await opened.model.open()
    return opened
  }
  const { model: before, page } = await open()
  platform.answers('chooseImage', { tempFilePaths: ['wxfile://licence.png'] })
  await before.choose(before.enterprise.value[0]!)
  platform.answers('chooseImage', { tempFilePaths: ['wxfile://shop.png'] })
  before.extras.value = [...before.extras.value, ...(await choosePictures(1))]
  await nextTick()
  page.unmount()
  const { model } = await open()
  expect(model.enterprise.value.map(({ image }) => image)).toEqual(['wxfile://licence.png', '/uploads/b.png'])
  // The first page's list already held old.png and the server sends it again, yet it may stand
  // here only once.
  expect(model.extras.value).toEqual(['https://a.cn/old.png', 'wxfile://shop.png'])
})
