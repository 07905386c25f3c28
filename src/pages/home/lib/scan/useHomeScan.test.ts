import { beforeEach, expect, test, vi } from 'vitest'
import { fail, platform } from '@tests/platform'
import { clearSession, saveSession } from '@/utils/auth'
import { HOME_SCAN_RESULT_KEY } from '@/subjects/sales/tickets'
import { resolveScanRoute } from '@/subjects/brands/scan-route'
import { useHomeScan } from './useHomeScan'
import '@/texts/ticket'

vi.mock('@/utils/route-guard/registered-pages', () => ({
  isRegisteredPage: (url: string) => url.startsWith('/pages/') && !url.includes('nowhere'),
}))

const opened = () => platform.calls('navigateTo').map(({ url }) => url)
const dialogs = () => platform.calls('showModal').map(({ title }) => title)
const askedPaths = () => platform.requests.map(({ path }) => path)
async function scan(result: string, path?: string) {
  platform.answers('scanCode', { result, path })
  const home = useHomeScan()
  await home.startHomeScan()
  return home.result.value
}

beforeEach(() => {
  platform.answers('showModal', { confirm: false })
  platform.api({ 'GET /staff/brand/me': { is_staff: false }, 'GET /ticket/balance': { ad_integral: 45 } })
  saveSession('a.b.c', { id: 1 })
})

test.each([
  ['https://a.cn/h5web/brand/12?a=1&id=99', '/pages/venue/brand/index?id=12&a=1'],
  ['https://a.cn/x?scene=brand12', '/pages/venue/brand/index?scene=brand12'],
  ['https://a.cn/square/task/7?from=x', '/pages/task/detail?id=7'],
  ['https://a.cn/pages/task/detail?id=7', '/pages/task/detail?id=7'],
  ['pages/task/detail?id=7', '/pages/task/detail?id=7'],
  ['https://a.cn/pages-h5/scan/table?scene=table_8_store_3', '/pages-h5/scan/table?scene=table_8_store_3'],
  ['https://a.cn/invite/EGG002', '/pages/home/index?invite_code=EGG002'],
  ['https://a.cn/s/0123456789ab', '/pages/home/index?sales_key=0123456789ab'],
  ['https://news.cn/s/0123456789-abcdefgh_ij', ''],
  ['https://a.cn/elsewhere', ''],
  ['一句话', ''],
])('%s leads to %j', (text, route) => expect(resolveScanRoute(text)).toBe(route))

test('eight digits are a code to redeem, four stand on a code in a shop; a page that does not exist is shown as text', async () => {
  await scan('12345678')
  await scan('7001')
  await scan('https://a.cn/pages/nowhere')
  expect(opened()).toEqual(['/pages/trade/verify/result?code=12345678', '/pages/social/hub/index?qr_code_id=7001'])
  expect(dialogs()).toEqual(['扫到的内容'])
  expect(askedPaths()).toEqual(['/staff/brand/me'])
})

test('whoever invites by a code is told of, wherever it leads', async () => {
  const tell = vi.fn()
  uni.$on('link:scanned', tell)
  await scan('https://a.cn/s/0123456789ab')
  await scan('https://a.cn/pages/task/detail?id=7&invite_code=EGG002')
  expect(tell.mock.calls).toEqual([[{ sales_key: '0123456789ab' }], [{ id: '7', invite_code: 'EGG002' }]])
  expect(platform.calls('showToast').map(({ title }) => title)).toEqual(['邀请收到了'])
})

test('staff open what a member presents; what the server does not know goes on', async () => {
  platform.api({
    'POST /staff/brand/scan-resolve': ({ data }: { data: { code: string } }) =>
      data.code === 'QVMP1.a' ? { type: 'redeem', brand_id: 3 } : { type: 'unknown' },
  })
  await scan('QVMP1.a')
  await scan('MB12')
  expect(opened()).toEqual(['/pages/staff/verify?code=QVMP1.a&brand_id=3'])
  expect(dialogs()).toEqual(['扫到的内容'])
})

test('a ticket is handed to its page, or told here when that does not open', async () => {
  platform.api({
    'GET /staff/brand/me': {},
    'GET /ticket/balance': { ad_integral: 45 },
    'POST /ticket/intake': { status: 'ok', gold_eggs: 45 },
  })
  expect(await scan('3611 2026-0000 0001')).toBeUndefined()
  expect(JSON.parse(String(platform.storage.get(HOME_SCAN_RESULT_KEY)))).toMatchObject({
    state: 'ok',
    goldEggs: 45,
    balance: 45,
    tail: '000001',
    code: '3611 2026-0000 0001',
  })

  platform.fails('navigateTo', 'page not found')
  expect(await scan('36112026000000002')).toMatchObject({ state: 'ok', goldEggs: 45 })
  expect(platform.storage.has(HOME_SCAN_RESULT_KEY)).toBe(false)
})

test.each([
  [
    { status: 'duplicate', code_tail: 'abc' },
    { state: 'duplicate', tail: 'abc', goldEggs: 0 },
  ],
  [fail(70001, '该票已录入过'), { state: 'duplicate', apiText: '该票已录入过' }],
  [fail(70001, '未在台账中'), { state: 'not_in_ledger' }],
  [fail(40005, '每天最多换 5 张票'), { state: 'fail', apiText: '每天最多换 5 张票' }],
  [{ status: 'pending' }, undefined],
  [fail(404, '', 404), undefined],
])('a ticket that brings nothing: %j', async (answer, result) => {
  platform.api({ 'GET /staff/brand/me': {}, 'POST /ticket/intake': answer })
  const shown = await scan('36112026000000003')
  if (result) expect(shown).toMatchObject(result)
  else expect([shown, dialogs()]).toEqual([undefined, ['扫到的内容']])
})

test('a lost answer says that nobody knows, not that the code is none of ours', async () => {
  platform.api({ 'GET /staff/brand/me': {}, 'POST /ticket/intake': fail(500, '', 500) })
  expect(await scan('36112026000000005')).toBeUndefined()
  expect([dialogs(), platform.calls('showToast').at(-1)!.title]).toEqual([[], expect.stringContaining('还不知道换成没有')])
})

test('who is not logged in is asked to, and a scan that was called off says nothing', async () => {
  clearSession()
  await scan('36112026000000004')
  expect([dialogs(), askedPaths()]).toEqual([['登录后再换广告币'], []])
  platform.fails('scanCode', 'cancel')
  await useHomeScan().startHomeScan()
  expect(platform.calls('showToast')).toEqual([])
})

test('a long text is cut to be read, and copied whole', async () => {
  platform.answers('showModal', { confirm: true })
  await scan('字'.repeat(300))
  expect(platform.calls('showModal')[0]!.content).toContain(`${'字'.repeat(240)}...`)
  expect(platform.calls('setClipboardData')[0]!.data).toHaveLength(300)
})
