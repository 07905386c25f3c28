/** A merchant's list that falls into a few kinds, with a tab for each that has any. */
import { onLoad } from '@dcloudio/uni-app'
import { computed, ref } from 'vue'
import { onPullDown } from '@/composables/onPullDown'
import { useRecord } from '@/composables/useRecord'
import { t, type TextKey } from '@/utils/i18n'
import { merchantOnly } from '@/subjects/merchants/merchant-only'

interface Source<Row, Kind extends string> {
  rows: () => Row[]
  kindOf: (row: Row) => Kind
  /** By kind, the key of its name. */
  names: Record<Kind, TextKey>
  load: () => Promise<unknown>
  failure: string
}

export function useKinds<Row, Kind extends string>({ rows, kindOf, names, load, failure }: Source<Row, Kind>) {
  const kind = ref<string | number>('all')
  const shown = (id: string | number) => rows().filter((row) => id === 'all' || kindOf(row) === id)
  const tabs = computed(() =>
    Object.entries<TextKey>({ all: 'common.all', ...names }).map(([id, name]) => ({ id, name: t(name), count: shown(id).length })),
  )

  const { record, state, open } = useRecord(
    async () => {
      await merchantOnly(load())
      return true
    },
    { failure },
  )
  onLoad(() => void open())
  onPullDown(open)

  return {
    kind,
    tabs,
    open,
    shown: computed(() => shown(kind.value)),
    /** What an earlier page has loaded stands at once. */
    isReady: computed(() => !!record.value || rows().length > 0),
    isLoading: computed(() => state.value === 'loading'),
  }
}
