/** A distributor's invitation: the code, the poster that is made when it is wanted, and what came of both. */
import { computed, ref, watch } from 'vue'
import { bodyOf } from '@/api/helpers'
import { distributionApi } from '@/api/modules/distribution'
import { useAction } from '@/composables/useAction'
import { useRecord } from '@/composables/useRecord'
import { useRefreshOnShow } from '@/composables/useRefreshOnShow'
import { copyText } from '@/utils/clipboard'
import { showToast } from '@/utils/dialog'
import { textsOf } from '@/utils/i18n'
import { whileLoading } from '@/utils/request'
import { resolveImageUrl } from '@/utils/server-address'
import { ifDistributor } from '../answers'
import { inviteLink } from './link'

/** For a server that draws none. */
export const DEFAULT_POSTER = '/pages/distribution/static/share-poster-default.jpg'

export function useInvite() {
  const say = textsOf('distributionInvitePage')
  const poster = ref('')

  const info = useRecord(() => ifDistributor(distributionApi.getDistributionInviteInfo()), { failure: '获取邀请信息失败:', keeps: true })
  const results = useRecord(() => ifDistributor(distributionApi.getInviteResults()), { failure: '获取邀请统计失败:', keeps: true })
  const { refresh } = useRefreshOnShow(() => Promise.all([info.open(), results.open()]))

  const { run: makePoster } = useAction(async () => {
    try {
      const { poster_url } = bodyOf(await whileLoading(say('generating'), () => distributionApi.getDistributionInviteInfo()))
      poster.value = resolveImageUrl(poster_url) || DEFAULT_POSTER
      // One can ask for it from the bar below, far from where it stands.
      void uni.pageScrollTo({ scrollTop: 0 })
    } catch (error) {
      showToast(say('posterGenFailedToast'))
      throw error
    }
  })

  const code = computed(() => info.record.value?.invite_code ?? '')
  // Somebody else may have logged in.
  watch(code, () => {
    poster.value = ''
  })
  /** Its address was there, the picture wasn't: it can be made again. */
  function losePoster(): void {
    poster.value = ''
    showToast(say('posterBroken'))
  }

  const copyCode = () => copyText(code.value, say('codeCopiedToast'))
  const copyLink = () => copyText(inviteLink(code.value), say('linkCopiedToast'))

  return { say, code, poster, info, results, refresh, makePoster, losePoster, copyCode, copyLink }
}
