/** A look that is handed in to have its picture drawn, until it stands on the profile. */
import { computed, ref } from 'vue'
import { isRefused } from '@/api/codes'
import { bodyOf, extractList } from '@/api/helpers'
import { LOOK_REFUSED, LOOK_STATUS } from '@/api/codes/looks'
import { userApi, type StyleRequest } from '@/api/modules/user'
import { useAction } from '@/composables/useAction'
import { usePageTimers } from '@/composables/usePageTimers'
import { showToast } from '@/utils/dialog'
import { textsOf } from '@/utils/i18n'
import { resolveLookImage } from '@/game-kit/look-pictures'
import type { ApiRequestError } from '@/utils/request'
import type { DuckStyling } from './useDuckStyling'
import { READY, type OwnLook, type SavedLook } from './useOwnLook'

const LEAST_PIECES = 3
const ASK_MS = 10_000

export type RenderState = 'idle' | 'submitting' | 'pending' | 'drawing' | 'refused' | 'library' | 'submitfail' | 'success'

export function useLookRequest({ state, look, isDressing }: DuckStyling, { saved, keep, saveLocalLook }: OwnLook) {
  const say = textsOf('duckStylingPage')
  const { every } = usePageTimers()
  const render = ref<RenderState>('idle')
  const picture = ref('')
  const requestId = ref<number>()
  const libraryCode = ref('')
  /** The look that the server keeps of what is shown. */
  const lookId = ref<number>()
  const isHome = ref(false)
  /** What was handed in last. */
  let askedLook: SavedLook | undefined
  /** What the server has taken in last: `requestId` names it. */
  let requestedOutfit = ''
  let stopAsking = () => {}

  async function requestLookRender() {
    if (!isDressing.value || render.value === 'submitting') return
    const { top, bottom } = state.value.picks
    const obstacle = !top ? 'reqNeedTop' : !bottom ? 'reqNeedBottom' : look.value.items.length < LEAST_PIECES ? 'reqNeedMore' : ''
    if (obstacle) return showToast(say(obstacle))
    askedLook = saveLocalLook()!
    const { slots, item_names } = askedLook
    const outfit = JSON.stringify(slots)
    stopAsking()
    render.value = 'submitting'
    isHome.value = false
    lookId.value = undefined
    try {
      const answer = bodyOf(await userApi.createStyleRequest({ slots, item_names }))
      const isKnown = Number(answer.status) === LOOK_STATUS.inLibrary
      requestId.value = isKnown ? undefined : answer.id
      libraryCode.value = isKnown ? (answer.library_code ?? '') : ''
      picture.value = isKnown ? resolveLookImage(answer.image_url) : ''
      render.value = isKnown ? 'library' : 'pending'
      requestedOutfit = outfit
      if (requestId.value) stopAsking = every(ASK_MS, follow)
    } catch (error) {
      const { message, isWordless } = error as ApiRequestError
      const isExplained = isRefused(error, LOOK_REFUSED) && !!message && !isWordless
      // The same look is being drawn already, and is still shown once it is ready.
      const isAwaited = isExplained && !!requestId.value && outfit === requestedOutfit
      render.value = isAwaited ? 'pending' : isExplained ? 'idle' : 'submitfail'
      if (isExplained) showToast(message)
      if (isAwaited) stopAsking = every(ASK_MS, follow)
    }
  }

  async function follow() {
    const request = extractList<StyleRequest>(await userApi.getStyleRequests({ quietly: true })).find(({ id }) => id === requestId.value)
    const status = Number(request?.status ?? LOOK_STATUS.waiting)
    if (status === LOOK_STATUS.drawing) render.value = 'drawing'
    if (status === LOOK_STATUS.refused) {
      stopAsking()
      render.value = 'refused'
    }
    // Without its picture it is of no use yet.
    if (status !== LOOK_STATUS.live || !request?.render_image) return
    stopAsking()
    render.value = 'success'
    picture.value = resolveLookImage(request.render_image)
    if (saved.value === askedLook) keep({ ...askedLook!, render_image: request.render_image, render_status: READY })
  }

  /** What the library or the desk has drawn becomes the look of the profile. */
  const { busy: settingHome, run: setAsHome } = useAction(async () => {
    try {
      await (lookId.value ? userApi.setCurrentStyleLook(lookId.value) : userApi.useStyleRequest(requestId.value!))
      isHome.value = true
      showToast(say('setAsHomeDone'), { done: true })
    } catch {
      showToast(say('setAsHomeFail'))
    }
  })

  function showLibraryLook(id: number | undefined, image: string) {
    stopAsking()
    requestId.value = undefined
    lookId.value = id
    isHome.value = false
    picture.value = image
    render.value = 'success'
  }

  return {
    render,
    picture,
    requestId,
    libraryCode,
    isHome,
    settingHome,
    requestLookRender,
    setAsHome,
    showLibraryLook,
    canSetHome: computed(() => !!(lookId.value || requestId.value)),
  }
}
export type LookRequest = ReturnType<typeof useLookRequest>
