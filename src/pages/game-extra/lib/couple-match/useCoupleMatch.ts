/** A match of two names, and the invitation that brought somebody to it. */
import { reactive, ref, shallowRef } from 'vue'
import { gameApi, type CoupleMatch } from '@/api/modules/game'
import { inOwnLanguage } from '@/components/game/fortune/own-words'
import { useReading } from '@/components/game/fortune/useReading'
import { onPageQuery } from '@/composables/onPageQuery'
import { onSessionChanged } from '@/composables/useSessionChange'
import { getAccessToken, getStoredUserInfo } from '@/utils/auth'
import { noticeDialog, showToast } from '@/utils/dialog'
import { numberOf } from '@/utils/fields'
import { coupleDescription, matchCouple } from '@/game-kit/rules/couple-match'
import { textsOf } from '@/utils/i18n'
import { captureInviteCode } from '@/subjects/members/invite'
import { logger } from '@/utils/log'
import { readStorageSafe, writeStorageSafe } from '@/utils/storage'
import { isRefusal } from '@/utils/request'
import { claimOf, readClaim, type ClaimResult } from './claim'

const GAME = 'couple_match'
/** Who has been told of which invitation last. */
const TOLD_KEY = 'couple_match_invite'

export function useCoupleMatch() {
  const say = textsOf('coupleMatchPage')
  const { isDrawing: isMatching, begin, settle } = useReading(GAME)
  const form = reactive({ myName: '', partnerName: '', myBirthday: '', partnerBirthday: '' })
  const result = shallowRef<CoupleMatch>()
  const claim = shallowRef<ClaimResult>()
  const inviteCode = ref('')
  /** The page's own link names it. Else it came with the friend's link that first led to the app. */
  let isInvited = false

  async function claimCoupleInvite() {
    const code = inviteCode.value
    if (!getAccessToken()) {
      claim.value = claimOf('login')
      return
    }
    claim.value = undefined
    const { id, invite_code } = getStoredUserInfo() ?? {}
    const toldKey = `${id}:${code}`
    if (code === invite_code || readStorageSafe(TOLD_KEY, '') === toldKey) return
    try {
      claim.value = readClaim(await gameApi.claimGameInvite({ invite_code: code, game_key: GAME }))
    } catch (error) {
      logger.warn('邀请奖励没有领到:', error)
      const isOver = isRefusal(error)
      // Nobody hears again and again of a code that they never knew of.
      if (isOver && !isInvited) return writeStorageSafe(TOLD_KEY, toldKey)
      claim.value = claimOf(isOver ? 'failed' : 'unsent')
      return
    }
    const { type, text, followsText } = claim.value
    if (type === 'rewarded' || type === 'already') writeStorageSafe(TOLD_KEY, toldKey)
    await noticeDialog({ title: say('claimPopupTitle'), note: [text, followsText].filter(Boolean).join('\n') })
  }

  onPageQuery((query) => {
    inviteCode.value = captureInviteCode(query)
    isInvited = !!query.invite_code
    if (inviteCode.value) void claimCoupleInvite()
  })
  onSessionChanged(() => claim.value?.type === 'login' && claimCoupleInvite())

  async function startCoupleMatch() {
    const { myName, partnerName } = form
    if (!myName.trim() || !partnerName.trim()) return showToast(say('fillNamesToast'))
    await begin(
      async () => {
        try {
          const answer = await gameApi.getCoupleMatch({ name1: myName, name2: partnerName })
          result.value = answer && 'score' in answer ? answer : ownMatch(myName, partnerName)
        } catch (error) {
          // The request client has told of it, and the form stays.
          logger.warn('合盘没有结果:', error)
          return
        }
        await settle('合盘结算失败:', { score: numberOf(result.value.score), event_count: 4 })
      },
      { invite_code: inviteCode.value },
    )
  }

  return {
    form,
    result,
    claim,
    isMatching,
    startCoupleMatch,
    claimAgain: claimCoupleInvite,
    rematch: () => void (result.value = undefined),
  }
}

function ownMatch(one: string, other: string): CoupleMatch {
  const match = matchCouple(one, other)
  return { ...match, desc: inOwnLanguage(coupleDescription(match.score)) }
}
