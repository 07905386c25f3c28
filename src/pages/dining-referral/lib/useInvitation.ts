/** The programme's home: binds a friend who came by an invitation, then shows what the member's own invitations have brought. */
import { computed, ref, shallowRef } from 'vue'
import { bodyOf } from '@/api/helpers'
import { diningReferralApi, type DiningInvitation, type DiningReferralInvitee } from '@/api/modules/dining-referral'
import { bindInviter, isInvitationKept, keepInvitation } from '@/composables/dining-inviter'
import { useReading } from '@/composables/useAction'
import { onSessionChanged } from '@/composables/useSessionChange'
import { getAccessToken } from '@/utils/auth'
import { copyText } from '@/utils/clipboard'
import { showToast } from '@/utils/dialog'
import { flagIn, rowsOf } from '@/utils/fields'
import { t } from '@/utils/i18n'
import { getInviteCode } from '@/subjects/members/invite'
import { logger } from '@/utils/log'
import { isAlreadyTold, reasonOr } from '@/utils/request'
import { siteRoot } from '@/utils/server-address'
import { merchantIn, NO_ACCOUNT, readAccount } from './account'

const RECENT = 5

export function useInvitation() {
  const isMember = ref(!!getAccessToken())
  const merchantId = ref(0)
  const code = ref('')
  const account = shallowRef(NO_ACCOUNT)
  const inviter = ref('')
  /** Whoever opens what they sent themselves is at home here. */
  const isInvited = computed(() => !!inviter.value && inviter.value !== account.value.code.toUpperCase())
  const recent = shallowRef<DiningReferralInvitee[]>()
  const hasLoaded = ref(false)
  let invitation: DiningInvitation | undefined
  let waits = false
  let hasTried = false

  function open(query: Record<string, string | undefined>): void {
    merchantId.value = merchantIn(query)
    const { invite_code = '' } = query
    inviter.value = invite_code.toUpperCase()
    if (!invite_code) return
    invitation = {
      invite_code,
      merchant_id: merchantId.value,
      brand_id: merchantIn(query, 'brand_id'),
      homepage_id: merchantIn(query, 'homepage_id'),
      channel: 'miniprogram',
    }
    waits = !isMember.value && keepInvitation(invitation)
  }

  /** Once on this page, however it ends. */
  async function bind(): Promise<void> {
    // A visitor who took their time to come back is bound by now.
    if (!invitation || hasTried || (waits && !isInvitationKept(merchantId.value))) return
    hasTried = true
    try {
      const answer = await bindInviter(invitation)
      const isNew = flagIn(answer, 'changed')
      if (flagIn(answer, 'bound')) showToast(t(isNew ? 'diningReferralPage.bindOk' : 'diningReferralPage.bindExists'), { done: isNew })
    } catch (error) {
      if (!isAlreadyTold(error)) showToast(reasonOr(error, t('diningReferralPage.bindFail')))
    }
  }

  const { error, run: load } = useReading(
    async () => {
      isMember.value = !!getAccessToken()
      if (!isMember.value) {
        code.value ||= getInviteCode()
        return
      }
      await bind()
      const merchant_id = merchantId.value
      await diningReferralApi.getReferralAccount({ merchant_id }).then(
        (answer) => {
          account.value = readAccount(answer)
        },
        (error) => logger.warn('返佣账户加载失败:', error),
      )
      // A visitor passes on the code that brought them. It must not stay as the member's own.
      code.value = account.value.code || getInviteCode()
      await diningReferralApi.getReferralInvitees({ merchant_id, page: 1, page_size: RECENT }).then(
        (answer) => {
          recent.value = rowsOf(bodyOf(answer).list).slice(0, RECENT)
        },
        (error) => logger.warn('最近邀请加载失败:', error),
      )
      hasLoaded.value = true
    },
    { failure: '邀请页加载失败:' },
  )

  /** Nobody reads what another member has earned, or sends their code. */
  onSessionChanged(() => {
    account.value = NO_ACCOUNT
    recent.value = undefined
    hasLoaded.value = false
    code.value = ''
  })

  const link = computed(() => `${siteRoot}/h5web/brand/invite?invite_code=${encodeURIComponent(code.value)}`)
  const copyCode = () => code.value && copyText(code.value, t('diningReferralPage.copied'))
  const copyLink = () => code.value && copyText(link.value, t('diningReferralPage.linkCopied'))

  return {
    isMember,
    isInvited,
    merchantId,
    code,
    account,
    recent,
    hasLoaded: computed(() => hasLoaded.value || !!error.value),
    open,
    load,
    copyCode,
    copyLink,
  }
}
