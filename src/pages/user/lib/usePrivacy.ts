/** What a member decides about personal data: switches, permissions, a copy of it, and taking the consent back. */
import { reactive } from 'vue'
import { endLocalSession, tellServerOfLogout } from '@/stores/user/logout'
import { nativeRuntime } from '@/utils/build-env'
import { putOnClipboard } from '@/utils/clipboard'
import { confirmDialog, noticeDialog, showToast } from '@/utils/dialog'
import { t, textsOf, type TextKey, type TextKeys, type KeyPart } from '@/utils/i18n'
import { getPermissionStatus, openPermissionSettings, type PermissionStatus } from '@/utils/location'
import { getPrivacySettings, PRIVACY_SETTINGS_KEY, setPersonalizedRecommendation } from '@/utils/request'
import { openAppSettingsPage } from '@/subjects/share'
import { removeStorageSafe, writeStorageSafe } from '@/utils/storage'
import { saveExportFile, shareFile } from './export-file'
import { startAgain } from './useAccountDeletion'

const say = textsOf('privacyPage')
const RECOMMENDATION = 'privacyPage.recommendLabel'

/**
 * The name goes into both text keys: `recommend` gives `privacyPage.recommendLabel` and
 * `privacyPage.recommendDesc`. `as const` keeps those keys as literal types, so they can be handed
 * to `t` without a cast.
 */
const switchOf = (
  name: KeyPart<'privacyPage', '', 'Desc'> & KeyPart<'privacyPage', '', 'Label'>,
  label: string,
  desc: string,
  enabled = true,
) => ({
  label,
  labelKey: `privacyPage.${name}Label` as const,
  desc,
  descKey: `privacyPage.${name}Desc` as const,
  enabled,
})

/**
 * These rows are templates, and readSwitches copies them, so a flip does not change the defaults.
 * A stored entry that matches none of them is not shown.
 */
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
  let stored: ReturnType<typeof getPrivacySettings> = []
  // When reading throws, `stored` stays empty and each row takes its default.
  try {
    stored = getPrivacySettings()
  } catch {
    /* the defaults then */
  }
  // `??` and not `||`, because a stored `false` is a choice that a default of `true` must not
  // override.
  return DEFAULT_PRIVACY_SWITCHES.map((row) => ({
    ...row,
    // An entry without a key is known by its label.
    enabled: stored.find((entry) => entry?.labelKey === row.labelKey || entry?.label === row.label)?.enabled ?? row.enabled,
  }))
}

type PermissionKey = 'location' | 'camera' | 'album' | 'notification'
const PERMISSIONS: { key: PermissionKey; icon: string }[] = [
  { key: 'location', icon: 'location' },
  { key: 'camera', icon: 'camera' },
  { key: 'album', icon: 'image' },
  { key: 'notification', icon: 'notification' },
]

/** Asks with the texts of this page. */
const ask = (title: TextKeys['privacyPage'], note: string, yes: TextKeys['privacyPage'], no: TextKey = 'common.cancel', danger = false) =>
  confirmDialog({ title: say(title), note, yes: say(yes), no: t(no), danger })

export function usePrivacy() {
  const switches = reactive(readSwitches())
  const permissions = reactive(PERMISSIONS.map((row) => ({ ...row, status: 'unknown' })))

  // `row` has to be one of `switches`, since the whole list is written and not the row that was
  // passed. Recommendation is also handed to the request layer, and it is recognised by its key
  // because labels are plain text.
  function flip(row: PrivacySwitchRow, enabled: boolean) {
    row.enabled = enabled
    writeStorageSafe(PRIVACY_SETTINGS_KEY, [...switches])
    if (row.labelKey === RECOMMENDATION) setPersonalizedRecommendation(enabled)
    showToast(say(enabled ? 'privacyOn' : 'privacyOff'))
  }

  async function readPermissions() {
    // A failed reading becomes an empty object, so the rows go back to `unknown` instead of
    // showing an old status.
    const status: Partial<PermissionStatus> = await getPermissionStatus().catch(() => ({}))
    for (const row of permissions) row.status = status[row.key] ?? 'unknown'
  }

  async function changePermissions(use: PermissionKey) {
    // A rejection counts like a plain refusal: both lead to the question whether to open the
    // settings of the system. The statuses are read again on either path.
    const { ok } = await openPermissionSettings(use).catch(() => ({ ok: false }))
    if (ok) showToast(say('authUpdated'))
    else if (await ask('authManage', say('systemAuthHint'), 'toSettings', 'privacyPage.deleteSuccessOk')) await openAppSettingsPage()
    await readPermissions()
  }

  // Labels are translated at the moment of the export, so the copy is in the language in use then,
  // whatever was stored beside the switches.
  const exportText = () =>
    JSON.stringify(
      {
        app: 'Pembrik',
        exported_at: new Date().toISOString(),
        privacy_settings: switches.map(({ labelKey, enabled }) => ({ label: t(labelKey), enabled })),
        authorizations: permissions.map(({ key, status }) => ({ name: say(`${key}Name`), status })),
      },
      null,
      2,
    )

  async function exportData() {
    // The text is made before the question is asked, so the copy shows the state and time at which
    // the export was begun, not those of the answer.
    const text = exportText()
    if (!(await ask('exportTitle', say('exportIntro'), 'exportStart'))) return
    const path = await saveExportFile(`velquor-personal-data-${Date.now()}.json`, text)
    // Without a path there is no file, and the same text is offered for the clipboard instead.
    return path ? offerFile(path) : offerCopy(text)
  }

  async function offerFile(path: string) {
    // The file is already written here. Declining skips the sharing only, and the file stays at
    // the path that was named.
    if (!(await ask('exportDoneTitle', say('exportDoneFile', { path }), 'exportShareAction', 'common.confirm'))) return
    const isShared = await shareFile(path, say('exportShareTitle'))
    showToast(say(isShared ? 'exportShared' : 'exportShareUnavailable'), { duration: 2600 })
  }

  /** Where no file can be written. */
  async function offerCopy(text: string) {
    // Nothing reaches the clipboard before the member has agreed to the warning.
    if (!(await ask('exportClipboardTitle', say('exportClipboardWarn'), 'exportClipboardOk'))) return
    if (await putOnClipboard(text)) await noticeDialog({ title: say('exportCopiedTitle'), note: say('exportCopiedWarn') })
    else showToast(say('exportFailed'))
  }

  async function withdrawConsent() {
    if (!(await ask('withdrawConsent', say('withdrawConsentConfirm'), 'withdrawConsentAction', 'common.cancel', true))) return
    // The server is told before the local session is ended, and its answer is not awaited, so a
    // slow or absent connection does not hold up the withdrawal.
    tellServerOfLogout()
    await endLocalSession()
    // The stored list is removed before recommendation is switched off. The other way round, the
    // removal would take away whatever the switching off had stored under this key.
    removeStorageSafe(PRIVACY_SETTINGS_KEY)
    setPersonalizedRecommendation(false)
    showToast(say('withdrawConsentDone'), { duration: 1500 })
    // Leaves the toast 900 ms on the screen before the app or the page is replaced.
    setTimeout(restart, 900)
  }

  return { switches, permissions, flip, readPermissions, changePermissions, exportData, withdrawConsent }
}

/** The installed app starts anew; elsewhere the login page will do. */
function restart(): void {
  // Outside the installed app there is no runtime and the optional chain ends in `undefined`. A
  // restart that throws ends the same way, at startAgain.
  const runtime = nativeRuntime<{ runtime?: { restart?: () => void } }>()?.runtime
  try {
    if (runtime?.restart) return runtime.restart()
  } catch {
    /* as where there is none */
  }
  startAgain()
}
