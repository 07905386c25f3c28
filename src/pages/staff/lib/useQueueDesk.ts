/** The queue at a store's door: who waits, whom it is about now, and what the staff do with a number. */
import { ref, shallowRef } from 'vue'
import { TICKET } from '@/api/codes/store-queue'
import { staffFloorApi, type QueueAction, type StaffQueueEntry, type StaffQueueFigures } from '@/api/modules/staff-floor'
import { confirmDialog } from '@/utils/dialog'
import { t, sayIfKnown } from '@/utils/i18n'
import { useDesk } from './useDesk'
import { useOpenRow } from './useOpenRow'
import { useRowSteps } from './useRowSteps'
import { useTableChoice } from './useTableChoice'

export const partyOf = ({ guest_count, party_size }: StaffQueueEntry) => guest_count || party_size || 1

interface Look {
  tone: string
  /** What staff do next, and what else they can. */
  steps: QueueAction[]
}
const LOOKS: Record<number, Look> = {
  [TICKET.waiting]: { tone: 'is-warn', steps: ['call', 'remind', 'seat', 'skip', 'cancel'] },
  [TICKET.called]: { tone: 'is-info', steps: ['seat', 'recall', 'remind', 'skip', 'cancel'] },
  [TICKET.seated]: { tone: 'is-good', steps: [] },
  [TICKET.done]: { tone: '', steps: [] },
  [TICKET.cancelled]: { tone: '', steps: [] },
  [TICKET.passed]: { tone: 'is-bad', steps: [] },
}
export const lookOf = ({ status }: StaffQueueEntry): Look => LOOKS[Number(status)] ?? { tone: '', steps: [] }
export const statusText = (entry: StaffQueueEntry) => sayIfKnown(`staffQueuePage.tab${Number(entry.status)}`, t('staffQueuePage.unknown'))

export function useQueueDesk() {
  const status = ref('')
  const desk = useDesk<StaffQueueEntry, StaffQueueFigures>(
    (place, _, isQuiet) => staffFloorApi.getQueue({ ...place, status: status.value }, isQuiet),
    {
      isLive: true,
      hasMore: () => false,
      failure: '加载排队失败:',
    },
  )
  const { items, place } = desk

  const { openedId, openId } = useOpenRow(items, () => {
    const live = items.value.filter((entry) => lookOf(entry).steps.length)
    return live.find((entry) => Number(entry.status) === TICKET.waiting) ?? live[0]
  })

  const { isActing, hasJustMoved, step } = useRowSteps(desk.reload, items)
  const send = (entry: StaffQueueEntry, action: QueueAction, more: { message?: string; table_id?: number } = {}) =>
    step(entry.id, (once) => staffFloorApi.actOnQueue(once({ brand_id: place.value.brand_id, queue_id: entry.id, action, ...more }))).then(
      (isDone) => {
        // The next one comes up by itself, unless somebody else was tapped meanwhile.
        if (isDone && action !== 'remind' && action !== 'recall' && openedId.value === entry.id) openedId.value = 0
        return isDone
      },
    )

  const tables = useTableChoice<StaffQueueEntry>(
    ({ store_id }) => staffFloorApi.getQueueTables({ ...place.value, store_id: store_id || place.value.store_id }),
    (entry) => ({ name: entry.queue_no, count: partyOf(entry) }),
    (entry, table_id) => send(entry, 'seat', { table_id }),
  )

  const reminding = shallowRef<StaffQueueEntry>()
  async function remind(message: string) {
    if (reminding.value && (await send(reminding.value, 'remind', { message }))) reminding.value = undefined
  }

  async function isSure(action: 'skip' | 'cancel', no: string) {
    return confirmDialog({
      title: t(`staffQueuePage.${action}Title`),
      note: t(`staffQueuePage.${action}Note`, { no }),
      yes: t(`staffQueuePage.${action}`),
      no: t('staffFloor.keep'),
    })
  }

  async function act(entry: StaffQueueEntry, action: QueueAction): Promise<void> {
    if (action === 'seat') return void tables.ask(entry)
    if (action === 'remind') return void (reminding.value = entry)
    if (action === 'skip' || action === 'cancel') {
      if (!(await isSure(action, entry.queue_no))) return
    } else if (hasJustMoved()) return
    await send(entry, action)
  }

  return { ...desk, status, openId, openedId, isActing, act, tables, reminding, remind }
}
