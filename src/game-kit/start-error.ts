/** Tells a member why a round of a game could not begin, and leads to what helps. */
import { buildLoginUrl } from '@/utils/auth'
import { confirmDialog, noticeDialog } from '@/utils/dialog'
import { t, textsOf, type TextKey } from '@/utils/i18n'
import { openPage } from '@/utils/navigation'
import { isAlreadyTold, reasonOr } from '@/utils/request'

const say = textsOf('gameRound')

/** What the server's refusal is about, in the words of either language, and the way out that the dialog offers. The first that fits counts. */
const WAYS_OUT: { about: RegExp; button: TextKey; path?: string; missing?: TextKey }[] = [
  { about: /等级|Lv\.|暂不支持参与|\blevel\b/i, button: 'gameRound.toLevels', path: '/pages/user/growth', missing: 'gameRound.noLevels' },
  { about: /次数|上限|明天|明日|tomorrow|limit/i, button: 'gameRound.tomorrow' },
  { about: /风控|暂未开放|冻结|not open|frozen/i, button: 'gameRound.gotIt' },
  { about: /余额|金蛋|不足|balance|eggs/i, button: 'gameRound.toEggs', path: '/pages/tab-task/index', missing: 'gameRound.noTasks' },
]

interface StartError {
  message?: string
  needLogin?: boolean
  silent?: boolean
  isTimeout?: boolean
}

/** Answers false in every case: there is no round. `title` says so where a round is no game that begins, but something bought. */
export function handleGameStartError(error: unknown, title = say('cannotStart')): false {
  const reason = (error ?? {}) as StartError
  if (reason.isTimeout) {
    // The dialog takes the place of the client's toast.
    uni.hideToast()
    void explain({ message: say('timeout') }, title)
  } else if (!reason.silent && !isAlreadyTold(error)) void explain(reason, title)
  return false
}

async function explain(error: StartError, title: string) {
  const reason = reasonOr(error, '')
  if (error.needLogin) {
    const wantsLogin = await confirmDialog({
      title: say('loginFirst'),
      note: reason || say('loginNote'),
      yes: say('toLogin'),
      no: say('later'),
    })
    if (wantsLogin) await openPage(buildLoginUrl(), { missing: say('noLogin') })
    return
  }
  const way = WAYS_OUT.find(({ about }) => about.test(reason))
  const isPressed = await noticeDialog({
    title,
    note: reason || say('cannotStartNote'),
    ok: t(way?.button ?? 'gameRound.gotIt'),
  })
  if (isPressed && way?.path) await openPage(way.path, { missing: t(way.missing!) })
}
