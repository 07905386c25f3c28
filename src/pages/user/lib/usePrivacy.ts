/** What a member decides about personal data: switches, export, permissions, and leaving. */
import { reactive, ref } from 'vue'
import { REFUSED } from '@/api/codes'
import { userApi } from '@/api/modules/user'
import { getAccessToken } from '@/utils/auth'
import { endLocalSession, tellServerOfLogout } from '@/stores/user/logout'
import { showToast } from '@/utils/dialog'
import { t } from '@/utils/i18n'
import { getPermissionStatus, openPermissionSettings, type PermissionStatus } from '@/utils/location'
import { openPage } from '@/utils/navigation'
import { callPlatform } from '@/utils/platform'
import { getPrivacySettings, PRIVACY_SETTINGS_KEY, setPersonalizedRecommendation } from '@/utils/request'
import { saveExportFile, shareFile } from './export-file'

const LOGIN_PAGE = '/pages/login/index?logout=1'
const RECOMMENDATION = 'privacyPage.recommendLabel'
const RED = '#DC2626'

const switchOf = (name: string, label: string, desc: string, enabled = true) => ({
  label,
  labelKey: `privacyPage.${name}Label`,
  desc,
  descKey: `privacyPage.${name}Desc`,
  enabled,
})

/** What a wish to delete the account is refused with. */
const DIGITS_WRONG = [REFUSED.phoneDiffers, REFUSED.phoneMissing].map(String)
const ACCOUNT_GONE = [REFUSED.accountClosed, REFUSED.loginExpired].map(String)

export const DEFAULT_PRIVACY_SWITCHES = [
  switchOf('showProfile', '公开个人主页', '允许其他人查看你的个人主页'),
  switchOf('showPoints', '公开金蛋余额', '在排行榜中显示你的金蛋'),
  switchOf('friendRequest', '接受好友请求', '允许其他用户添加你为好友'),
  switchOf('activityNotice', '活动通知', '接收平台活动推送消息'),
  switchOf('recommend', '个性化推荐', '基于你的浏览记录进行推荐', false),
]
export type PrivacySwitchRow = (typeof DEFAULT_PRIVACY_SWITCHES)[number]

/** All five rows, each with what was stored for it: after a withdrawal only one is. */
function readSwitches(): PrivacySwitchRow[] {
  let stored: { labelKey?: string; enabled?: boolean }[] = []
  try {
    stored = getPrivacySettings()
  } catch {
    /* the defaults then */
  }
  return DEFAULT_PRIVACY_SWITCHES.map((row) => ({
    ...row,
    enabled: stored.find((entry) => entry?.labelKey === row.labelKey)?.enabled ?? row.enabled,
  }))
}

type PermissionKey = 'location' | 'camera' | 'album' | 'notification'
const PERMISSIONS: { key: PermissionKey; icon: string }[] = [
  { key: 'location', icon: 'location' },
  { key: 'camera', icon: 'camera' },
  { key: 'album', icon: 'image' },
  { key: 'notification', icon: 'notification' },
]

interface Failure {
  message?: string
  msg?: string
  bizCode?: number | string
  code?: number | string
  errno?: number | string
}
const wordsOf = (error: unknown) => (error as Failure).message || (error as Failure).msg || ''
const codeOf = (error: unknown) => {
  const { bizCode, code, errno } = error as Failure
  return String([bizCode, code, errno].find((value) => value !== undefined && value !== null && value !== '') ?? '')
}
const longToast = (title: string) => uni.showToast({ title, icon: 'none', duration: 2600, fail: () => {} })
const ask = (options: UniApp.ShowModalOptions) =>
  callPlatform('showModal', options as never).then(
    ({ confirm }) => confirm,
    () => false,
  )

export function usePrivacy() {
  const switches = reactive(readSwitches())
  const permissions = reactive(PERMISSIONS.map((row) => ({ ...row, status: 'unknown' })))
  const deleting = ref(false)
  /** The day on which the account ends, once the member asked for it. */
  const endsOn = ref('')
  const check = reactive({ visible: false, value: '', error: '', busy: false })

  function flip(row: PrivacySwitchRow, enabled: boolean) {
    row.enabled = enabled
    try {
      uni.setStorageSync(PRIVACY_SETTINGS_KEY, [...switches])
    } catch {
      /* holds until the app closes */
    }
    if (row.labelKey === RECOMMENDATION) setPersonalizedRecommendation(enabled)
    showToast(t(enabled ? 'privacyPage.privacyOn' : 'privacyPage.privacyOff'))
  }

  async function readPermissions() {
    const status: Partial<PermissionStatus> = await getPermissionStatus().catch(() => ({}))
    for (const row of permissions) row.status = status[row.key] ?? 'unknown'
  }

  async function changePermissions() {
    const { ok } = await openPermissionSettings().catch(() => ({ ok: false }))
    if (ok) showToast(t('privacyPage.authUpdated'))
    else if (
      await ask({
        title: t('privacyPage.authManage'),
        content: t('privacyPage.systemAuthHint'),
        confirmText: t('privacyPage.toSettings'),
        cancelText: t('privacyPage.deleteSuccessOk'),
      })
    )
      await openPermissionSettings().catch(() => {})
    await readPermissions()
  }

  const exportText = () =>
    JSON.stringify(
      {
        app: 'Pembrik',
        exported_at: new Date().toISOString(),
        privacy_settings: switches.map(({ labelKey, enabled }) => ({ label: t(labelKey), enabled })),
        authorizations: permissions.map(({ key, status }) => ({ name: t(`privacyPage.${key}Name`), status })),
      },
      null,
      2,
    )

  async function exportData() {
    const text = exportText()
    if (
      !(await ask({
        title: t('privacyPage.exportTitle'),
        content: t('privacyPage.exportIntro'),
        confirmText: t('privacyPage.exportStart'),
        cancelText: t('common.cancel'),
      }))
    )
      return
    const path = await saveExportFile(`velquor-personal-data-${Date.now()}.json`, text)
    if (path) {
      if (
        await ask({
          title: t('privacyPage.exportDoneTitle'),
          content: t('privacyPage.exportDoneFile', { path }),
          confirmText: t('privacyPage.exportShareAction'),
          cancelText: t('common.confirm'),
        })
      )
        longToast(
          t((await shareFile(path, t('privacyPage.exportShareTitle'))) ? 'privacyPage.exportShared' : 'privacyPage.exportShareUnavailable'),
        )
      return
    }
    if (
      !(await ask({
        title: t('privacyPage.exportClipboardTitle'),
        content: t('privacyPage.exportClipboardWarn'),
        confirmText: t('privacyPage.exportClipboardOk'),
        cancelText: t('common.cancel'),
      }))
    )
      return
    const isCopied = await callPlatform('setClipboardData', { data: text, showToast: false }).then(
      () => true,
      () => false,
    )
    if (isCopied)
      await ask({
        title: t('privacyPage.exportCopiedTitle'),
        content: t('privacyPage.exportCopiedWarn'),
        confirmText: t('common.confirm'),
        showCancel: false,
      })
    else showToast(t('privacyPage.exportFailed'))
  }

  const startAgain = () => openPage(LOGIN_PAGE, { relaunch: true })

  async function readDeletion() {
    if (!getAccessToken()) return
    const wish = await userApi.getDeleteAccountStatus().catch(() => undefined)
    if (wish) endsOn.value = wish.pending ? (wish.expected_complete_date ?? '') : ''
  }

  async function takeBack(send: () => Promise<unknown>) {
    const isBack = await send().then(
      () => true,
      () => false,
    )
    if (isBack) {
      endsOn.value = ''
      showToast(t('privacyPage.deleteCanceled'))
    } else {
      longToast(t('privacyPage.deleteCancelFailed'))
    }
  }

  async function startDeletion() {
    if (deleting.value) return
    if (endsOn.value) {
      if (
        await ask({
          title: t('privacyPage.deleteAccount'),
          content: t('privacyPage.deletePending', { date: endsOn.value }),
          confirmText: t('privacyPage.deleteCancelAction'),
          cancelText: t('common.cancel'),
        })
      )
        await takeBack(async () => userApi.cancelDeleteAccount({ phone_tail: (await userApi.getSecurityInfo()).phone_full!.slice(-4) }))
      return
    }
    if (
      await ask({
        title: t('privacyPage.deleteAccount'),
        content: t('privacyPage.deleteWarnContent'),
        confirmText: t('privacyPage.deleteWarnOk'),
        confirmColor: RED,
        cancelText: t('common.cancel'),
      })
    )
      Object.assign(check, { visible: true, value: '', error: '', busy: false })
  }

  function typeDigits(text: string): string {
    check.error = ''
    return (check.value = text.replace(/\D/g, '').slice(0, 4))
  }
  function closeCheck() {
    if (!check.busy) check.visible = false
  }

  async function confirmDeletion() {
    if (check.busy || deleting.value) return
    const phone_tail = check.value
    if (!/^\d{4}$/.test(phone_tail)) {
      check.error = t('privacyPage.deleteVerifyErrFormat')
      return
    }
    check.busy = deleting.value = true
    check.error = ''
    try {
      const answer = (await userApi.deleteAccount({ confirm: 1, phone_tail })) as {
        request_no?: string
        expected_complete_date?: string
        data?: { request_no?: string; expected_complete_date?: string }
      }
      Object.assign(check, { visible: false, busy: false })
      await decide(phone_tail, answer?.data ?? answer)
    } catch (error) {
      check.busy = false
      await explainRefusal(codeOf(error), wordsOf(error))
    } finally {
      deleting.value = false
    }
  }

  async function explainRefusal(code: string, message: string) {
    if (DIGITS_WRONG.includes(code)) {
      check.error = message || t('privacyPage.deleteVerifyErrMismatch')
      return
    }
    check.visible = false
    if (!ACCOUNT_GONE.includes(code)) return void longToast(message || t('privacyPage.deleteFailed'))
    await endLocalSession()
    await ask({
      title: t('privacyPage.deleteAccount'),
      content: message || t('privacyPage.deleteAlreadyGone'),
      confirmText: t('common.confirm'),
      showCancel: false,
    })
    startAgain()
  }

  async function decide(phone_tail: string, { request_no = '', expected_complete_date = '' } = {}) {
    const content = t('privacyPage.deleteSuccessContent', { no: request_no, date: expected_complete_date })
    if (
      await ask({
        title: t('privacyPage.deleteSuccessTitle'),
        content,
        confirmText: t('privacyPage.deleteSuccessOk'),
        cancelText: t('privacyPage.deleteCancelAction'),
      })
    ) {
      await endLocalSession()
      return startAgain()
    }
    await takeBack(() => userApi.cancelDeleteAccount({ phone_tail }))
  }

  async function withdrawConsent() {
    if (
      !(await ask({
        title: t('privacyPage.withdrawConsent'),
        content: t('privacyPage.withdrawConsentConfirm'),
        confirmText: t('privacyPage.withdrawConsentAction'),
        confirmColor: RED,
        cancelText: t('common.cancel'),
      }))
    )
      return
    tellServerOfLogout()
    await endLocalSession()
    try {
      uni.removeStorageSync(PRIVACY_SETTINGS_KEY)
    } catch {
      /* the next line overwrites it */
    }
    setPersonalizedRecommendation(false)
    uni.showToast({ title: t('privacyPage.withdrawConsentDone'), icon: 'none', duration: 1500, fail: () => {} })
    setTimeout(() => {
      const runtime = (globalThis as { plus?: { runtime?: { restart?: () => void } } }).plus?.runtime
      try {
        if (runtime?.restart) return runtime.restart()
      } catch {
        /* the login page will do */
      }
      startAgain()
    }, 900)
  }

  return {
    switches,
    permissions,
    deleting,
    endsOn,
    check,
    flip,
    readPermissions,
    changePermissions,
    exportData,
    readDeletion,
    startDeletion,
    typeDigits,
    closeCheck,
    confirmDeletion,
    withdrawConsent,
  }
}
