/** The scan of a shop's code, or its number typed: what campaign it belongs to. A visitor's waits for the login. */
import { ref } from 'vue'
import { isRefused } from '@/api/codes'
import { CAMPAIGN_OVER } from '@/api/codes/scene'
import { sceneApi, type SceneCampaign } from '@/api/modules/scene'
import { useAction } from '@/composables/useAction'
import { onSessionChanged } from '@/composables/useSessionChange'
import { getAccessToken } from '@/utils/auth'
import { showToast } from '@/utils/dialog'
import { isBlank, recordOf } from '@/utils/fields'
import { t, type TextKeys } from '@/utils/i18n'
import { openLogin } from '@/utils/navigation'
import { parseQuery } from '@/utils/query'
import { scanCode } from '@/utils/scan-code'

const isNumber = (text: string) => /^\d+$/.test(text)

/** The number may be the whole text, or stand in an address: as its query, or as a part of its path. Throws for any other text. */
export function codeIdIn(scanned: string): number | undefined {
  const text = scanned.trim()
  if (isNumber(text)) return Number(text)
  // Mini programs have no URL class.
  const [isAddress, path = '', query = ''] = /^[a-z][a-z\d+.-]*:\/\/[^/?#]+([^?#]*)(?:\?([^#]*))?/i.exec(text) ?? []
  if (!isAddress) throw new Error(`Not an address: ${text}`)
  const found = [parseQuery(query).qr_code_id ?? '', ...path.split('/')].find(isNumber)
  return found === undefined ? undefined : Number(found)
}

type Sent = Parameters<typeof sceneApi.reportSceneScan>[0]
interface Result {
  /** 200 for a campaign that was found, -1 for none, 0 before. */
  code: 200 | -1 | 0
  message: string
  campaign?: SceneCampaign
}
const NOTHING: Result = { code: 0, message: '' }

export function useSceneScan() {
  const result = ref<Result>(NOTHING)
  /** The last one that was found. */
  const campaign = ref<SceneCampaign>()
  const isTyping = ref(false)
  const typed = ref('')
  let waiting: Sent | undefined

  const fail = (word: TextKeys['sceneScanPage']) => {
    result.value = { code: -1, message: t(`sceneScanPage.${word}`) }
  }

  const { busy: parsing, run: send } = useAction(async (body: Sent) => {
    if (!getAccessToken()) {
      waiting = body
      return void openLogin()
    }
    waiting = undefined
    try {
      const answer = await sceneApi.reportSceneScan(body)
      if (isBlank(answer ?? {})) return fail('notFoundActivity')
      // Without one the last stays.
      const found = recordOf(answer).campaign ?? undefined
      campaign.value = found ?? campaign.value
      result.value = { code: 200, message: 'ok', campaign: found }
    } catch (error) {
      if (isRefused(error, CAMPAIGN_OVER)) {
        uni.hideToast()
        return fail('over')
      }
      fail(body.scene === undefined ? 'queryFail' : 'processFail')
      throw error
    }
  })
  onSessionChanged(() => getAccessToken() && waiting && send(waiting))

  function take(scanned: string) {
    try {
      const qr_code_id = codeIdIn(scanned)
      if (qr_code_id === undefined) fail('unrecognizedQr')
      else void send({ qr_code_id, scene: scanned })
    } catch {
      fail('processFail')
    }
  }

  const { busy: scanning, run: scan } = useAction(async () => {
    const scanned = await scanCode('scene', { onlyFromCamera: true }).catch(() => undefined)
    if (scanned?.result) take(String(scanned.result))
    else showToast(t('sceneScanPage.scanFailToast'))
  })

  function confirm() {
    const number = typed.value.trim()
    if (isNumber(number)) void send({ qr_code_id: Number(number) })
    else showToast(t('sceneScanPage.manualInputPh'))
  }

  function reset() {
    result.value = NOTHING
    isTyping.value = false
    typed.value = ''
  }

  return { result, campaign, isTyping, typed, parsing, scanning, scan, confirm, reset }
}
