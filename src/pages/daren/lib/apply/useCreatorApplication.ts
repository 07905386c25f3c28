/** Asking to become a creator: how the member stands, whether it would do, and sending the application. */
import { computed, reactive, ref, shallowRef } from 'vue'
import { bodyOf } from '@/api/helpers'
import { darenApi, type CreatorEligibility, type CreatorLevel } from '@/api/modules/daren'
import { useAction, useReading } from '@/composables/useAction'
import { useKeptForm } from '@/composables/useKeptForm'
import { endLoading } from '@/composables/useLoadTimeout'
import { usePageTimers } from '@/composables/usePageTimers'
import { getAccessToken } from '@/utils/auth'
import { showToast } from '@/utils/dialog'
import { t } from '@/utils/i18n'
import { logger } from '@/utils/log'
import { openPage } from '@/utils/navigation'
import { isAlreadyTold, reasonOr } from '@/utils/request'
import { rememberUploads } from '@/utils/upload/remembered'
import { firstStanding, obstacleOf, standingAfter } from '@/subjects/creators/creator-standing'

const HUB = '/pages/user/daren/index'

export interface Verdict {
  isEligible: boolean
  level: number
  levelName: string
  message: string
}

function verdictOf(answer?: CreatorEligibility): Verdict {
  const { eligible, suggested_level = 0, suggested_level_name = '', reason } = answer ?? {}
  return {
    isEligible: !!eligible,
    level: suggested_level,
    levelName: suggested_level_name,
    message: answer ? reason || t('darenApplyPage.notEligibleDefault') : t('darenApplyPage.networkError'),
  }
}

export function useCreatorApplication() {
  const standing = ref(firstStanding())
  const levels = shallowRef<CreatorLevel[]>([])
  const verdict = shallowRef<Verdict>()
  /** "open" while the member may apply. */
  const stage = ref<'loading' | 'failed' | 'open' | 'waiting' | 'creator'>('loading')
  endLoading(stage, 'failed')
  /** Until the server has said how the member stands, nothing is said of it, and only a reason is asked for. */
  const isKnown = ref(false)
  const form = reactive({ reason: '', images: [] as string[] })
  const { leave } = usePageTimers()
  const keptForm = useKeptForm('images')
  keptForm.keep('creator', form, 'reason', 'images')
  const upload = rememberUploads('creator_application')

  async function fetchStatus(): Promise<CreatorEligibility | undefined> {
    if (stage.value === 'failed') stage.value = 'loading'
    try {
      const answer = bodyOf(await darenApi.checkDaren())
      standing.value = standingAfter(standing.value, answer)
      if (answer.level_rules?.length) levels.value = answer.level_rules
      // Whoever was told to verify their name first may have done so since.
      if (verdict.value) verdict.value = verdictOf(answer)
      isKnown.value = true
      stage.value = answer.is_daren ? 'creator' : answer.is_pending ? 'waiting' : 'open'
      return answer
    } catch (error) {
      logger.warn('获取达人资格数据失败:', error)
      standing.value = { ...standing.value, isInvited: false }
      // The form stands there all the same: the server decides about what is sent.
      if (!isKnown.value) stage.value = getAccessToken() ? 'open' : 'failed'
      return undefined
    }
  }

  const { busy: checking, run: check } = useReading(async () => {
    const answer = await fetchStatus()
    if (!answer) logger.error('检查资格失败:')
    verdict.value = verdictOf(answer)
  })

  const obstacle = computed(() =>
    obstacleOf(isKnown.value ? standing.value : { ...standing.value, isVerified: true, isInvited: true }, form.reason),
  )

  const { busy: submitting, run: submit } = useAction(
    async () => {
      if (obstacle.value) return
      try {
        const images = await upload(form.images)
        await darenApi.applyDaren({ reason: form.reason, proof_materials: JSON.stringify(images) })
      } catch (error) {
        if (!isAlreadyTold(error)) showToast(reasonOr(error, t('darenApplyPage.submitFailed')))
        throw error
      }
      keptForm.forget()
      showToast(t('darenApplyPage.resultSuccess'), { done: true })
      await leave(() => openPage(HUB, { relaunch: true }), 1600)
    },
    // It may have arrived all the same.
    { failure: '提交申请失败:', reread: fetchStatus },
  )

  return { standing, isKnown, levels, verdict, stage, form, obstacle, fetchStatus, checking, check, submitting, submit }
}
