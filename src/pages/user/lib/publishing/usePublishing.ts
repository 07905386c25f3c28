/** Writing an announcement step by step, keeping it as a draft, and sending it for review. */
import { computed, reactive, ref, toRefs } from 'vue'
import { ANNOUNCEMENT } from '@/api/codes/daren-announcement'
import { LEAST_LEVEL } from '@/api/codes/level'
import { bodyOf } from '@/api/helpers'
import type { UniversityRecord } from '@/api/modules/campus'
import { announcementApi, type AnnouncementDetail } from '@/api/modules/daren-announcement'
import { useAction } from '@/composables/useAction'
import { useKeptForm } from '@/composables/useKeptForm'
import { useEggs } from '@/composables/useEggs'
import { endLoading } from '@/composables/useLoadTimeout'
import { usePageTimers } from '@/composables/usePageTimers'
import { useUserStore } from '@/stores/user'
import { getAccessToken } from '@/utils/auth'
import { areRewardsBound, refreshCapabilities } from '@/utils/capabilities'
import { showToast } from '@/utils/dialog'
import { numberOf } from '@/utils/fields'
import { formatCount } from '@/utils/gold-eggs'
import { textsOf } from '@/utils/i18n'
import { levelName } from '@/subjects/eggs/member-level'
import { openLogin, openPage } from '@/utils/navigation'
import { isAlreadyTold, reasonOr } from '@/utils/request'
import { requestKeys } from '@/utils/request-key'
import { costOf, draftOf, emptyForm, formOf, problemOf, schoolsOf, type PublishForm } from './draft'

const say = textsOf('announcementPublishPage')
export const LIST = '/pages/user/announcement/list'
const LAST = 2

/** Where the server says nothing of whose it is, or how far, it will say so when it is sent. */
const canChange = ({ is_mine, status }: Partial<AnnouncementDetail>) =>
  numberOf(is_mine, 1) !== 0 && [ANNOUNCEMENT.draft, ANNOUNCEMENT.refused].some((open) => open === numberOf(status, ANNOUNCEMENT.draft))

export function usePublishing() {
  const id = ref(0)
  const state = ref<'loading' | 'error' | 'closed' | 'ready'>('loading')
  endLoading(state, 'error')
  const refusedReason = ref('')
  const form = reactive(emptyForm())
  const step = ref(0)
  /** By their numbers, as far as they are known. */
  const schoolNames = ref<Record<string, string>>({})
  const { leave } = usePageTimers()
  const once = requestKeys()
  const user = useUserStore()
  const { eggs, loadEggs } = useEggs()
  const keptForm = useKeptForm()
  const typed = reactive({ ...toRefs(form), step, schoolNames })
  /** Whom the page was opened for. */
  let target: Partial<PublishForm> = {}

  async function open({ id: wantedId, school_id }: Record<string, string>): Promise<void> {
    id.value = Number.parseInt(wantedId ?? '', 10) || 0
    if (school_id) target = { school_scope: 1, school_ids: school_id }
    // Since the login the member may have risen.
    if (getAccessToken()) void Promise.all([loadEggs(), user.getUserProfile().catch(() => {})])
    await refreshCapabilities()
    if (id.value) return load()
    form.in_eggs = areRewardsBound()
    begin()
    Object.assign(form, target)
    state.value = 'ready'
  }

  /** A budget in eggs must not come back as one in yuan. */
  const begin = () =>
    keptForm.keep(`announcement_draft_${id.value}${form.in_eggs ? '' : '_yuan'}`, typed, ...(Object.keys(typed) as (keyof typeof typed)[]))

  /** An empty form would write over what is stored: it shows once the record is in it, and is filled only once. */
  async function load(): Promise<void> {
    const isOpen = () => state.value === 'ready'
    if (!isOpen()) state.value = 'loading'
    try {
      const record = bodyOf<AnnouncementDetail>(await announcementApi.getDetail(id.value))
      if (isOpen() && canChange(record)) return
      Object.assign(form, formOf(record))
      refusedReason.value = record.refused_reason ?? ''
      for (const { school_id, school_name } of record.schools ?? []) schoolNames.value[school_id] = school_name
      if (canChange(record)) begin()
      Object.assign(form, target)
      state.value = canChange(record) ? 'ready' : 'closed'
    } catch {
      if (!isOpen()) state.value = 'error'
    }
  }

  function addSchool({ school_id = 0, school_name }: Pick<UniversityRecord, 'school_id' | 'school_name'>): void {
    schoolNames.value[school_id] = school_name
    form.school_ids = [...new Set([...schoolsOf(form), String(school_id)])].join(',')
  }

  /** Steps that were passed may have been emptied since. */
  function isComplete(until: number): boolean {
    for (let each = 0; each <= until; each++) {
      const problem = problemOf(form, each)
      if (!problem) continue
      step.value = each
      showToast(say(problem))
      return false
    }
    return true
  }
  /** Back to any step, forward over those that are filled in. */
  const goTo = (wantedStep: number) => {
    if (wantedStep < step.value || isComplete(wantedStep - 1)) step.value = wantedStep
  }

  const { busy, run: save } = useAction(
    async (isSent: boolean) => {
      if (!isComplete(LAST)) return
      if (!getAccessToken()) return void openLogin()
      const draft = draftOf(form)
      try {
        if (id.value) await announcementApi.update(id.value, draft)
        else id.value = Number(bodyOf(await announcementApi.create(once(draft))).id) || 0
        if (!id.value) return showToast(say('notCreated'))
        keptForm.forget()
        begin()
        if (isSent) await announcementApi.submitAudit(id.value)
      } catch (error) {
        if (!isAlreadyTold(error)) showToast(reasonOr(error, say('failed')))
        throw error
      }
      showToast(say(isSent ? 'sent' : 'saved'))
      await leave(() => openPage(LIST, { replace: true }), 800)
    },
    // It may have gone to the review all the same.
    { reread: () => id.value && load() },
  )

  /** The way back leads through the steps first. Answers whether it did. */
  function back(): boolean {
    if (!step.value || busy.value) return false
    step.value--
    return true
  }

  const cost = computed(() => costOf(form))
  /** What would be refused when it is sent, where eggs pay for it all. */
  const obstacle = computed(() => {
    if (!user.isLoggedIn || !form.in_eggs) return ''
    const { total } = cost.value
    if (user.userInfo.user_level < LEAST_LEVEL && (total || form.gift_description.trim()))
      return say('levelShort', { level: levelName(LEAST_LEVEL) })
    return eggs.value !== undefined && total > eggs.value ? say('eggsShort', { n: formatCount(total - eggs.value) }) : ''
  })
  return { state, refusedReason, form, schoolNames, addSchool, step, cost, obstacle, busy, open, load, goTo, back, save }
}
