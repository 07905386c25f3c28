/** Feeding the duck of whoever shared the link. */
import { onLoad } from '@dcloudio/uni-app'
import { computed, ref } from 'vue'
import { bodyOf } from '@/api/helpers'
import { gameApi } from '@/api/modules/game'
import { useAction } from '@/composables/useAction'
import { useRecord } from '@/composables/useRecord'
import { useUserStore } from '@/stores/user'
import { getAccessToken } from '@/utils/auth'
import { showToast } from '@/utils/dialog'
import { playCoinCue } from '@/game-kit/sound'
import { t } from '@/utils/i18n'
import { openLogin } from '@/utils/navigation'
import { pageQuery } from '@/utils/page-query'

export function useFarmHelp() {
  const user = useUserStore()
  const ownId = () => Number(user.userInfo.id || user.userInfo.user_id) || 0
  const link = ref({ farm_owner: 0, invite_code: '' })
  const { record, state, open, reload } = useRecord((farm_owner: number) => gameApi.getDuckFarmHelp({ farm_owner }))
  onLoad((query) => {
    const { farm_owner, invite_code = '' } = pageQuery(query)
    link.value = { farm_owner: Number(farm_owner) || 0, invite_code }
    if (link.value.farm_owner) void open(link.value.farm_owner)
  })

  /** Not every server says afterwards that the duck has had enough. */
  const fedWords = ref('')
  const { busy, run: help } = useAction(
    async () => {
      if (!getAccessToken()) return openLogin()
      const { reward = 0 } = bodyOf(await gameApi.helpDuckFarm(link.value))
      fedWords.value = t('duckFarmPage.fed', { n: reward })
      record.value = { reason_text: fedWords.value }
      playCoinCue()
      showToast(fedWords.value)
      user.getUserProfile().catch(() => {})
    },
    { unsaid: 'duckFarmPage.notFed', afterwards: reload },
  )

  return {
    isGuest: computed(() => link.value.farm_owner > 0 && link.value.farm_owner !== ownId() && state.value !== 'loading'),
    /** Why the duck can't be fed now. */
    obstacle: computed(() => record.value?.reason_text ?? fedWords.value),
    busy,
    help,
    /** A link that is passed on stays that of the first farm. */
    query: () => {
      const owner = link.value.farm_owner || ownId()
      return owner ? `farm_owner=${owner}` : ''
    },
  }
}
