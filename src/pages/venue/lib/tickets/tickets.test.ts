import { beforeEach, expect, it, vi } from 'vitest'
import { fail, platform } from '@tests/platform'
import { clearSession, saveSession } from '@/utils/auth'
import { TICKET_INTAKE_HISTORY_KEY } from '@/subjects/members/member-keys'
import { HOME_SCAN_RESULT_KEY } from '@/subjects/sales/tickets'
import { readTicketEntry } from './entry'
import { useTicketIntake } from './useTicketIntake'
import '../texts-tickets'

vi.mock('@/utils/route-guard/registered-pages', () => ({ isRegisteredPage: () => true }))

const place = () => ({ storeId: 16, storeName: '', staffKey: '' })
const sent = () => platform.requests.filter(({ path }) => path === '/ticket/intake').map(({ data }) => (data as { code: string }).code)

async function type(text: string, answer: unknown = { status: 'ok', gold_eggs: 45 }) {
  platform.api({ 'POST /ticket/intake': answer, 'GET /ticket/balance': { ad_integral: 45, today_count: 1 } })
  const intake = useTicketIntake(place())
  intake.openManual()
  intake.manual.text = text
  intake.confirmManual()
  await vi.waitFor(() => expect(intake.busy.value).toBe(false))
  return intake
}

beforeEach(() => {
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  saveSession('a.b.c', { id: 1 })
})

it.each([
  ['3611 2026 0000 0001', ['3611202600000001'], 'ok'],
  ['3611-2026-0000-0001', ['3611-2026-0000-0001'], 'ok'],
  // Half a code is told of without asking.
  ['ab-12', [], 'unknown'],
  ['', [], undefined],
  ['36112026#00000001', [], undefined],
])('takes %j as %j', async (text, codes, state) => {
  const { result, manual, history } = await type(text)
  expect([sent(), result.value?.state, manual.isShown, history.value.length]).toEqual([codes, state, !state, Number(!!state)])
})

it.each([
  [{ status: 'duplicate', gold_eggs: 45 }, 'duplicate'],
  [{}, 'unknown'],
  [fail(1, '该票种已录入'), 'duplicate'],
  [fail(1, '未在台账中'), 'not_in_ledger'],
  [fail(1, '台账维护中'), 'fail'],
  [fail(1, '不在号段内'), 'not_member_store'],
])('%j brings nothing: %s', async (answer, state) => {
  const { result, history } = await type('3611202600000001', answer)
  expect([result.value, history.value[0]]).toMatchObject([
    { state, goldEggs: 0, storeId: 16 },
    { state, tail: '000001' },
  ])
})

it('keeps the last twenty on the device', async () => {
  for (let i = 0; i < 21; i++) await type(`a-${i}`)
  const keptEntries = JSON.parse(String(platform.storage.get(TICKET_INTAKE_HISTORY_KEY))) as { tail: string }[]
  expect([keptEntries.length, keptEntries[0]!.tail, keptEntries[19]!.tail]).toEqual([20, 'a20', 'a1'])
})

it('shows once what a scan on the home page has brought', () => {
  platform.storage.set(HOME_SCAN_RESULT_KEY, JSON.stringify({ state: 'ok', goldEggs: 45, code: '3611202600000001', balance: 90 }))
  const [first, second] = [useTicketIntake(place()), useTicketIntake(place())]
  first.takeOver()
  second.takeOver()
  expect(first.result.value).toMatchObject({ state: 'ok', goldEggs: 45, tail: '000001', incomplete: false })
  expect([first.figures.value.adIntegral, second.result.value]).toEqual([90, undefined])
})

it('asks visitors to log in before anything is scanned', async () => {
  clearSession()
  const { scan, openManual, manual } = useTicketIntake(place())
  await scan()
  openManual()
  expect([platform.calls('scanCode').length, manual.isShown]).toEqual([0, false])
  await vi.waitFor(() => expect(String(platform.calls('navigateTo')[0]?.url)).toContain('/pages/login/index'))
})

it('leaves out rules that say nothing', () => {
  const row = { k: 'a', v: 'b', em: '1' }
  const rules = [{ title: '', rows: [row] }, { title: 'empty', rows: [] }, 'text', { title: 'good', rows: [row, null, { k: 'c', em: 2 }] }]
  expect(readTicketEntry({ enabled: 1, rules } as never).rules).toEqual([
    {
      key: '',
      title: 'good',
      rows: [
        { k: 'a', v: 'b', em: true },
        { k: 'c', v: '', em: false },
      ],
    },
  ])
})
