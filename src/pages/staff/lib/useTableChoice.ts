/** Where a party is to sit: the free tables on a panel, those that fit first. */
import { computed, ref, shallowRef } from 'vue'
import { extractList } from '@/api/helpers'
import type { StaffTable } from '@/api/modules/staff-floor'
import { textsOf } from '@/utils/i18n'
import { useRowReader } from './useRowReader'

const say = textsOf('staffFloor')
export const nameOfTable = ({ id, table_name, table_no }: StaffTable) => table_name || table_no || say('tableNumber', { id })

/** Seating without a table comes first: somebody may stand there with a full tray. */
export function tableChoices(tables: StaffTable[], guests: number) {
  const lacks = ({ capacity }: StaffTable) => !!capacity && capacity < guests
  const fitting = [...tables].sort((a, b) => Number(lacks(a)) - Number(lacks(b)) || (a.capacity ?? 0) - (b.capacity ?? 0))
  return [
    { id: '0', name: say('noTable'), note: say('noTableNote') },
    ...fitting.map((table) => ({
      id: String(table.id),
      name: nameOfTable(table),
      note: [table.capacity && say('people', { n: table.capacity }), table.location, lacks(table) && say('tooSmall', { n: guests })]
        .filter(Boolean)
        .join(' · '),
    })),
  ]
}

export function useTableChoice<Party extends { id: number }>(
  load: (party: Party) => Promise<unknown>,
  /** Who sits down there, and how many they are. */
  guestsOf: (party: Party) => { name: string; count: number },
  seat: (party: Party, tableId: number) => unknown,
) {
  const choices = shallowRef<ReturnType<typeof tableChoices>>([])
  const party = shallowRef<Party>()
  const title = computed(() => say('chooseTable', { name: party.value ? guestsOf(party.value).name : '' }))
  const isChoosing = ref(false)

  const ask = useRowReader(
    load,
    (answer, askedParty) => {
      choices.value = tableChoices(extractList<StaffTable>(answer), guestsOf(askedParty).count)
      party.value = askedParty
      isChoosing.value = true
    },
    { failure: '获取桌台失败:' },
  )

  function choose(id: string) {
    isChoosing.value = false
    if (party.value) void seat(party.value, Number(id))
  }

  return { title, choices, isChoosing, ask, choose }
}
