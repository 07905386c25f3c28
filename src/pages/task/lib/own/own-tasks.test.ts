/*
 * Runs the own-task lists and the claiming of rewards together against a faked platform, from
 * loading the page to the requests sent and the words shown. Each test starts with a saved
 * session; openPage sets the server's answers, loads the lists and hands them to useClaimInTurn,
 * so both work on the same refs. Claims are read back from the recorded POST requests, messages
 * from the recorded platform calls. The last cases check the wording of timeLeft against a fixed
 * moment.
 */
import { flushPromises } from '@vue/test-utils'
import { beforeEach, expect, it } from 'vitest'
import { fail, platform } from '@tests/platform'
import { TASK_REFUSED } from '@/api/codes/task'
import { clearSession, saveSession } from '@/utils/auth'
import { timeLeft } from './own-task'
import { useClaimInTurn } from './useClaimInTurn'
import { useOwnTasks } from './useOwnTasks'

beforeEach(() => saveSession('a.b.c', { id: 1 }))

/**
 * One number serves for all three ids, so the number in a claim's path tells which record it was.
 */
const record = (id: number, reward: unknown = 10) => ({ record_id: id, id, task_id: id, status: 'waiting_claim', reward_integral: reward })

/**
 * The answers have to be in place before loadMyTasks runs. The same answer serves both the list of
 * the tab and the separate request for waiting rewards.
 */
async function openPage(list: object[], claims: object = {}, stats: object = { waiting_claim: list.length }) {
  platform.api({ 'GET /user/tasks': { list, stats }, ...claims })
  const lists = useOwnTasks()
  await lists.loadMyTasks()
  return { lists, run: useClaimInTurn(lists) }
}
/**
 * Splitting /unified/records/21/claim-reward at the slashes gives an empty first part, so the
 * record's number is at index 3.
 */
const claimed = () => platform.requests.filter(({ method }) => method === 'POST').map(({ path }) => path.split('/')[3])
const toast = () => platform.calls('showToast').at(-1)

it('claims each record once and in turn, whatever becomes of the others', async () => {
  // Of five rows three can be claimed: the second 21 is a duplicate, and one row has no record.
  // Record 22 is refused, so the sum is 10 + 5 = 15, with the text '5' read as a number.
  const { run } = await openPage([record(21), record(22, 30), record(21), { status: 'waiting_claim', id: 0 }, record(23, '5')], {
    'POST /unified/records/21/claim-reward': {},
    'POST /unified/records/22/claim-reward': fail(TASK_REFUSED.notMet, '暂时不能领取'),
    'POST /unified/records/23/claim-reward': {},
  })
  // Both calls get past the first check, as claiming is set only after the dialog. The check in
  // claimRecordsInTurn stops the second one.
  await Promise.all([run.claimAllWaiting(), run.claimAllWaiting()])
  expect(claimed()).toEqual(['21', '22', '23'])
  expect(run.effect).toEqual({ isShown: true, amount: 15 })
  // The refused record moves the count on as well, so the text still reaches 3/3.
  expect(platform.calls('showLoading').map(({ title }) => title)).toEqual(['领取中 0/3', '领取中 1/3', '领取中 2/3', '领取中 3/3'])
  expect(toast()).toMatchObject({ title: '领到 2 份，1 份没领到' })
})

it('claims only what was chosen, and offers it no more when the list fails to load again', async () => {
  const { lists, run } = await openPage([record(31), record(32)], { 'POST /unified/records/32/claim-reward': {} })
  run.toggleSelecting()
  // Selecting starts with everything chosen, which is why the next toggleAll empties the choice.
  expect([run.hasAll.value, run.chosenSum.value]).toEqual([true, 20])
  run.toggleAll()
  await run.claimSelected()
  expect(toast()).toMatchObject({ title: '先选几份奖励' })
  run.toggle(record(32))
  // From here the list can't be loaded, so what is checked below comes from settle alone: one
  // record is gone and the count falls from 2 to 1.
  platform.api({ 'GET /user/tasks': fail(500, '', 500) })
  await run.claimSelected()
  expect(claimed()).toEqual(['32'])
  expect([lists.items.value, lists.waiting.value, lists.counts.waiting_claim]).toMatchObject([[{ id: 31 }], [{ id: 31 }], 1])
  expect(run.selecting.value).toBe(false)
})

it('has nothing to ask for without a session', async () => {
  const { lists } = await openPage([record(41)])
  expect(lists.totals.value).toEqual({ totalTasks: 1, completedTasks: 0, pendingTasks: 1 })
  clearSession()
  // Without a session the load must send nothing, so the number of requests has to stay at this
  // value while the lists and counts are emptied.
  const sent = platform.requests.length
  await lists.loadMyTasks()
  expect([platform.requests.length, lists.items.value, lists.waiting.value, lists.totals.value.totalTasks]).toEqual([sent, [], [], 0])
})

it('counts nothing for a newcomer, of whom the server has no figures', async () => {
  const { lists } = await openPage([], {}, {})
  // The waiting rewards are loaded without being awaited, and only their empty figures count as an
  // answer; those of the list are ignored.
  await flushPromises()
  expect([lists.isCounted.value, lists.totals.value.totalTasks]).toEqual([true, 0])
})

it.each([
  ['', ''],
  ['2026-12-22 12:00:00', '已过期'],
  ['2026-12-22 12:59:00', '不到 1 小时'],
  ['2026-12-22 15:30:00', '还剩 3 小时'],
  ['2026-12-24 13:00:00', '还剩 2 天 1 小时'],
])('tells of the deadline "%s": %s', (deadline, text) => {
  // The moment is noon at +08:00. A deadline at that very moment has expired, and the last one is
  // 49 hours away.
  expect(timeLeft(deadline, Date.parse('2026-12-22T12:00:00+08:00'))).toBe(text)
})
