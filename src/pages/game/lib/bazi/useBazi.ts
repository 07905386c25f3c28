/** The birth chart: what the member tells, and what chance makes of it. */
import { computed, reactive, shallowRef } from 'vue'
import { gameApi } from '@/api/modules/game'
import { useReading, wait } from '@/components/game/fortune/useReading'
import { captureProfileBirthday, getProfileBirthday, isBirthdayNoted } from '@/composables/profile-birthday'
import { useUserStore } from '@/stores/user'
import { showToast } from '@/utils/dialog'
import { normalizeBirthday } from '@/game-kit/birthday/zodiac'
import { textsOf } from '@/utils/i18n'
import { logger } from '@/utils/log'
import { drawChart, drawRatings, FIRST_RATINGS, HOURS, type Chart } from './rules'

const READING_MS = 1500

export type Gender = 'male' | 'female' | ''

/**
 * Gender 2 becomes female, another non-zero number male, and 0 or anything that is not a number
 * stays blank. The birthday in the user store goes before the one kept for the profile.
 */
function knownOfMember(): { name: string; gender: Gender; birthday: string } {
  try {
    const { nickname = '', gender, birthday } = useUserStore().userInfo
    return {
      name: String(nickname),
      gender: Number(gender) === 2 ? 'female' : Number(gender) ? 'male' : '',
      birthday: normalizeBirthday(birthday) || getProfileBirthday(),
    }
  } catch {
    // A store that can't be read leaves a blank form instead of stopping the page.
    return { name: '', gender: '', birthday: '' }
  }
}

export function useBazi() {
  const say = textsOf('baziPage')
  const { isDrawing, begin, settle } = useReading('bazi')
  const form = reactive({ ...knownOfMember(), hour: '' })
  const chart = shallowRef<Chart>()
  const ratings = shallowRef(FIRST_RATINGS)

  // The hour starts empty, so a new form is never ready at once. The name may stay blank.
  const missing = computed(() => (['gender', 'birthday', 'hour'] as const).filter((field) => !form[field]))
  const canCalculate = computed(() => !missing.value.length)

  const loadStats = () =>
    gameApi.getUserStats({ game_type: 'bazi' }, { unheard: true }).catch((error: unknown) => logger.error('加载数据失败:', error))

  // The old chart stays until the wait is over. Settling is not awaited, so a slow server does not
  // hold back the new chart.
  async function calculateBazi() {
    if (!canCalculate.value) return
    await begin(async () => {
      await wait(READING_MS)
      chart.value = drawChart(Math.random)
      ratings.value = drawRatings(Math.random)
      void close(form.birthday)
    })
  }

  // Settling comes first, then the birthday is offered to the profile; the toast appears only if
  // the answer shows that it was noted.
  async function close(birthday: string) {
    await settle('八字结算失败:')
    const profile = await captureProfileBirthday(birthday, 'bazi')
    if (isBirthdayNoted(profile, birthday)) showToast(say('profileCaptured'))
  }

  return {
    form,
    chart,
    ratings,
    isDrawing,
    missing,
    canCalculate,
    loadStats,
    calculateBazi,
    chooseBaziGender: (gender: Gender) => void (form.gender = gender),
    // An index outside the list empties the hour, which makes it missing again.
    pickBaziHour: (index: number) => void (form.hour = HOURS[index] ?? ''),
  }
}
