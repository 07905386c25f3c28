/** The birthday gift: a reading for each birthday, which the server tells. */
import { computed, ref, shallowRef } from 'vue'
import { gameApi } from '@/api/modules/game'
import { zodiacCardArt } from '@/components/game/fortune/card-art'
import { useReading } from '@/components/game/fortune/useReading'
import { captureProfileBirthday, getProfileBirthday, isBirthdayNoted } from '@/composables/profile-birthday'
import { showToast } from '@/utils/dialog'
import { zodiacFromBirthday } from '@/game-kit/birthday/zodiac'
import { textsOf } from '@/utils/i18n'
import { logger } from '@/utils/log'
import { normalizeBirthdayReading, type BirthdayReading } from './reading'

export function useBirthdayGift() {
  const say = textsOf('gameBirthdayGiftPage')
  const { isDrawing: isGenerating, begin, settle } = useReading('birthday_gift')
  const birthday = ref(getProfileBirthday())
  const reading = shallowRef<BirthdayReading>()
  const hasZodiacFailed = ref(false)

  const zodiacImage = computed(() => {
    const animal = zodiacFromBirthday(birthday.value)
    return animal && !hasZodiacFailed.value ? zodiacCardArt(animal) : ''
  })

  async function generateBirthdayGift() {
    const day = birthday.value
    if (!day) return showToast(say('selectBirthdayToast'))
    await begin(async () => {
      try {
        const answer = await gameApi.getBirthdayFortune({ birthday: day })
        hasZodiacFailed.value = false
        reading.value = normalizeBirthdayReading(answer)
        if (answer && !(await settle('生日礼物结算失败:'))) return
        const profile = await captureProfileBirthday(day, 'birthday_gift')
        if (isBirthdayNoted(profile, day)) showToast(say('profileCaptured'))
      } catch (error) {
        // The request client has told of it, and the form stays.
        logger.warn('生日礼物没有打开:', error)
      }
    })
  }

  function resetBirthdayGift() {
    reading.value = undefined
    hasZodiacFailed.value = false
  }

  return { birthday, reading, isGenerating, zodiacImage, hasZodiacFailed, generateBirthdayGift, resetBirthdayGift }
}
