/** The jobs that brands offer, by type and city, and beside them the member's own applications. */
import { computed, ref } from 'vue'
import { bodyOf } from '@/api/helpers'
import { campusJobApi, type CampusApplication, type CampusJobRow } from '@/api/modules/campus-jobs'
import { usePagedList } from '@/composables/usePagedList'
import { numberOf } from '@/utils/fields'

export type JobView = 'jobs' | 'mine'

export function useJobBoard() {
  const view = ref<JobView>('jobs')
  const kind = ref(0)
  /** What is typed, and what was looked for: further pages must not follow the keyboard. */
  const words = ref('')
  const city = ref('')
  const month = ref<{ used: number; limit: number }>()

  const jobs = usePagedList<CampusJobRow>((page) => campusJobApi.getJobs({ city: city.value, job_type: kind.value, page, per_page: 10 }))
  const mine = usePagedList<CampusApplication>(
    async (page) => {
      const answer = await campusJobApi.getMyApplications({ page, per_page: 30 })
      const { month_used, month_limit } = bodyOf(answer)
      month.value = { used: numberOf(month_used), limit: numberOf(month_limit, 10) }
      return answer
    },
    { own: true, keyOf: (row) => row.application_id },
  )
  const current = computed(() => (view.value === 'jobs' ? jobs : mine))

  function search(type = kind.value): Promise<void> {
    kind.value = type
    city.value = words.value.trim()
    return jobs.reset()
  }

  function turnTo(next: JobView): Promise<void> {
    view.value = next
    return current.value.reload()
  }

  return { view, kind, words, month, jobs, mine, current, search, turnTo }
}
