/** One school, and beside it what is there for its students. What stands beside it may be missing: nobody has to hear of that. */
import { computed, ref } from 'vue'
import { extractList, orFailed } from '@/api/helpers'
import type { CampusActivity, CampusTaskRow } from '@/api/modules/campus-channel'
import { studentApi } from '@/api/modules/campus-students'
import { universityApi, type CampusSample } from '@/api/modules/university'
import { openAgain, useRecord } from '@/composables/useRecord'
import { campusActivityOf } from '@/subjects/campus/records'
import { getAccessToken } from '@/utils/auth'
import { numberOf, withoutNulls } from '@/utils/fields'
import { ownRecord } from '../students/own-record'
import { orUnknown } from './unknown'

export type Standing = 'ask' | 'pending' | 'here' | 'elsewhere'

export function useSchool() {
  const key = ref('')
  const {
    record: school,
    state,
    open: load,
  } = useRecord(async (univKey: string) => {
    const answer = await orUnknown(orFailed(universityApi.getUniversity(univKey)))
    return answer && withoutNulls(answer)
  })
  const found = useRecord((univKey: string) => universityApi.getPlacements(univKey))
  const claims = useRecord(async () => (getAccessToken() ? universityApi.getMySamples() : { items: [] }))
  const work = useRecord((univKey: string) => universityApi.getTasks(univKey))
  const student = useRecord(() => ownRecord(studentApi.getStatus, { state: 'guest' as const }))

  const readBeside = (claimed?: CampusSample) => {
    if (claimed) claims.record.value = { items: [...extractList<CampusSample>(claims.record.value), claimed] }
    return Promise.all([found.open(key.value), claims.open(), work.open(key.value)])
  }

  async function open(univKey = key.value): Promise<void> {
    key.value = univKey
    if (!univKey) return void (state.value = 'missing')
    void student.open()
    await load(univKey)
    if (school.value) void readBeside()
  }
  openAgain({ record: school, state }, open)

  /** A code that was used or has run out stands in nobody's way: the sample may be there once more. */
  const codes = computed(() => {
    const open = extractList<CampusSample>(claims.record.value).filter(({ status, pickup_code }) => !numberOf(status) && pickup_code)
    return new Map(open.map((claim) => [Number(claim.placement_id), { ...claim, status: 0, pickup_code: String(claim.pickup_code) }]))
  })
  /** Each with the code that the member holds for it. Whose school it is stands above them all. */
  const placements = computed<CampusActivity[]>(() =>
    extractList<CampusActivity>(found.record.value).map((placement) => {
      const activity = campusActivityOf(placement)
      return { ...activity, school_name: '', my_claim: activity.my_claim ?? codes.value.get(activity.id) }
    }),
  )
  const tasks = computed(() => extractList<CampusTaskRow>(work.record.value))
  const standing = computed<Standing>(() => {
    const { state: stand, school: ownSchool } = (student.record.value ?? {}) as Partial<Awaited<ReturnType<typeof studentApi.getStatus>>>
    if (stand === 'pending') return 'pending'
    if (stand !== 'verified') return 'ask'
    // Not every server names the key of the member's own school.
    const isHere = ownSchool?.univ_key
      ? [key.value, school.value?.univ_key].includes(ownSchool.univ_key)
      : !!ownSchool?.school_name && ownSchool.school_name === school.value?.school_name
    return isHere ? 'here' : 'elsewhere'
  })
  /** Nobody who has long been verified is asked to do it while that is still being read. */
  const isAsking = computed(() => student.state.value === 'loading')
  /** Unknown until the server has said it. */
  const isStudent = computed(() => student.record.value && (standing.value === 'here' || standing.value === 'elsewhere'))

  return { key, school, state, placements, tasks, standing, isAsking, isStudent, open, readBeside }
}
