/** What staff change about a row of a list: by one tap, or in a sheet with a few fields. The list is read anew afterwards. */
import { computed, reactive, shallowRef } from 'vue'
import { extractList } from '@/api/helpers'
import { useAction } from '@/composables/useAction'
import { showToast } from '@/utils/dialog'
import { t } from '@/utils/i18n'
import { hushFailure } from '@/utils/request/failure-words'
import { requestKeys } from '@/utils/request-key'
import { useRowSteps } from './useRowSteps'

export interface OfficeField {
  name: string
  label: string
  hint: string
  keypad?: 'text' | 'digit' | 'number' | 'link'
  /** As many characters as the server keeps. */
  max?: number
}

interface Desk {
  place: { value: { brand_id: number } }
  reload: () => Promise<void>
}

interface Wishes<Row> {
  send: (id: number, body: object) => Promise<unknown>
  /** What the sheet's fields hold at first. */
  fill: (row: Row) => Record<string, string>
  /** Reads all rows just before one is saved: colleagues change them and guests order, and what nobody touched here stays as it is. */
  readAll: () => Promise<unknown>
}

/** The field that each switch turns. Without its line here, two who tap at once undo each other's tap. */
const SWITCHED: Record<string, string> = {
  toggle: 'status',
  toggle_delivery: 'delivery_enabled',
  toggle_queue: 'queue_enabled',
  toggle_reservation: 'reservation_enabled',
}
/** What the page showed: when a colleague has just switched the same thing, this tap must not turn it back. */
function stateBefore(row: object, action: string): { was?: number } {
  const shown = (row as Record<string, unknown>)[SWITCHED[action] ?? '']
  return shown === undefined ? {} : { was: Number(shown) }
}

export function useOfficeEdit<Row extends { id: number }>({ place, reload }: Desk, { send, fill, readAll }: Wishes<Row>) {
  const { isActing, step } = useRowSteps(reload)
  const act = (row: Row, action: string) =>
    step(row.id, (once) => send(row.id, once({ brand_id: place.value.brand_id, action, ...stateBefore(row, action) })), 'staffOffice.done')

  const edited = shallowRef<Row>()
  const draft = reactive<Record<string, string>>({})
  let before: Record<string, string> = {}
  let draftId = 0
  const typedFields = () => Object.fromEntries(Object.entries({ ...draft }).filter(([name, text]) => text !== before[name]))
  /** Whoever tapped beside the sheet goes on with what they had typed. */
  function edit(row: Row): void {
    const typed = row.id === draftId ? typedFields() : {}
    before = fill(row)
    Object.assign(draft, before, typed)
    draftId = row.id
    edited.value = row
  }
  const close = () => {
    edited.value = undefined
  }

  let once = requestKeys()
  const { busy: saving, run: save } = useAction(
    async () => {
      const row = edited.value!
      const typed = typedFields()
      // Where it can't be read, what the sheet showed is sent.
      const rows = extractList<Row>(await readAll().catch(() => void hushFailure())) as Row[]
      const rowNow = rows.find(({ id }) => id === row.id)
      const fields = { ...(rowNow ? fill(rowNow) : before), ...typed }
      // Counted against what the sheet showed: what guests have ordered since still goes off the new stock.
      if ('stock' in typed && before.stock_was) fields.stock_was = before.stock_was
      await send(row.id, once({ brand_id: place.value.brand_id, action: 'quick_edit', ...fields }))
      once = requestKeys()
      draftId = 0
      showToast(t('staffOffice.saved'), { done: true })
      if (edited.value === row) close()
    },
    { afterwards: reload },
  )

  const isEditing = computed(() => !!edited.value)
  return { isActing, act, edited, isEditing, draft, edit, close, saving, save }
}

/** What the sheet needs of it, whatever the rows are. */
export type OfficeEdit = Pick<ReturnType<typeof useOfficeEdit>, 'isEditing' | 'draft' | 'saving' | 'save' | 'close'>
