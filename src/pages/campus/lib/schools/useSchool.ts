/** One school, and beside it what is there for its students. What stands beside it may be missing: nobody has to hear of that. */
import { computed, ref } from 'vue'
import { REFUSED } from '@/api/codes'
import { orMissing } from '@/api/helpers'
import type { CampusActivity } from '@/api/modules/campus-channel'
import { studentApi } from '@/api/modules/campus-students'
import { universityApi } from '@/api/modules/university'
import { useRecord } from '@/composables/useRecord'
import { getAccessToken } from '@/utils/auth'
import { ownRecord } from '../students/own-record'

export type Standing = 'ask' | 'pending' | 'here' | 'elsewhere'

export function useSchool() {
  const key = ref('')
  const {
    record: school,
    state,
    open: load,
  } = useRecord((univKey: string) => orMissing(universityApi.getUniversity(univKey), REFUSED.notThere))
  const found = useRecord((univKey: string) => universityApi.getPlacements(univKey))
  const claims = useRecord(async () => (getAccessToken() ? universityApi.getMySamples() : { items: [] }))
  const work = useRecord((univKey: string) => universityApi.getTasks(univKey))
  const student = useRecord(() => ownRecord(studentApi.getStatus, { state: 'guest' as const }))

  const readBeside = () => Promise.all([found.open(key.value), claims.open(), work.open(key.value)])

  async function open(univKey = key.value): Promise<void> {
    key.value = univKey
    if (!univKey) return void (state.value = 'missing')
    void student.open()
    await load(univKey)
    if (school.value) void readBeside()
  }

  const codes = computed(() => new Map(claims.record.value?.items?.map((claim) => [claim.placement_id, claim])))
  /** Each with the code that the member holds for it. Whose school it is stands above them all. */
  const placements = computed<CampusActivity[]>(() =>
    (found.record.value?.items ?? []).map((placement) => ({
      ...placement,
      school_name: '',
      my_claim: placement.my_claim ?? codes.value.get(placement.id),
    })),
  )
  const tasks = computed(() => work.record.value?.items ?? [])
  const standing = computed<Standing>(() => {
    const { state: stand, school: own } = (student.record.value ?? {}) as Partial<Awaited<ReturnType<typeof studentApi.getStatus>>>
    if (stand === 'pending') return 'pending'
    if (stand !== 'verified') return 'ask'
    return own?.univ_key === key.value ? 'here' : 'elsewhere'
  })
  /** Nobody who has long been verified is asked to do it while that is still being read. */
  const isAsking = computed(() => student.state.value === 'loading')
  /** Unknown until the server has said it. */
  const isStudent = computed(() => student.record.value && (standing.value === 'here' || standing.value === 'elsewhere'))

  return { key, school, state, placements, tasks, standing, isAsking, isStudent, open, readBeside }
}
