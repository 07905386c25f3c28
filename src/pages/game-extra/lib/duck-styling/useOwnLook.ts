/** The member's own look: kept on this phone and by the server, and handed in to have its picture drawn. */
import { onShow } from '@dcloudio/uni-app'
import { computed, ref, shallowRef } from 'vue'
import { bodyOf, extractList } from '@/api/helpers'
import { LOOK_STATUS } from '@/api/codes/looks'
import { userApi, type StyleRequest } from '@/api/modules/user'
import { useAction } from '@/composables/useAction'
import { usePageTimers } from '@/composables/usePageTimers'
import { useUserStore } from '@/stores/user'
import { getAccessToken } from '@/utils/auth'
import { showToast } from '@/utils/dialog'
import { isPlainObject, recordOf } from '@/utils/fields'
import { textsOf } from '@/utils/i18n'
import { resolveLookImage } from '@/utils/look-pictures'
import { readStorageSafe, writeStorageSafe } from '@/utils/storage'
import { wornPieces } from '@/utils/wardrobe'
import type { Picks } from './score'
import type { DuckStyling } from './useDuckStyling'

/** The profile reads it, too. */
const SAVED_LOOK = 'style2_look_v1'
const REFUSED = 20001
const LEAST_PIECES = 3
const ASK_MS = 10_000
/** A finished picture. Only this phone calls it so. */
export const READY = 3

export interface SavedLook {
  v: 1
  at: number
  theme: string
  score: number
  stars: number
  unlocked: number
  /** How many pieces are a brand's. */
  brand: number
  slots: Partial<Picks>
  item_names: string[]
  /** Whose it is, while the server has still to get it: nobody else on this phone may send it. */
  unsentOf?: unknown
  remote_id?: number
  render_status?: number | string
  remote?: boolean
  render_image?: string
}
export type RenderState = 'idle' | 'submitting' | 'pending' | 'drawing' | 'refused' | 'library' | 'submitfail' | 'success'

function readSaved(): SavedLook | undefined {
  const record = recordOf(readStorageSafe<unknown>(SAVED_LOOK, {})) as unknown as SavedLook
  return isPlainObject(record.slots) ? record : undefined
}

export function useOwnLook({ state, theme, look, stars, isDressing }: DuckStyling) {
  const say = textsOf('duckStylingPage')
  const { every } = usePageTimers()
  const user = useUserStore()
  const saved = shallowRef(readSaved())
  const render = ref<RenderState>('idle')
  const picture = ref('')
  const requestId = ref<number>()
  const libraryCode = ref('')
  /** The look that the server keeps of what is shown. */
  const lookId = ref<number>()
  const isHome = ref(false)
  /** What was handed in last. */
  let asked: SavedLook | undefined
  let stopAsking = () => {}

  function keep(next: SavedLook) {
    saved.value = next
    writeStorageSafe(SAVED_LOOK, next)
    return next
  }
  const outfitOf = ({ slots, theme: code, score, stars: count, item_names }: SavedLook) => ({
    slots,
    theme: code,
    score,
    stars: count,
    item_names,
  })

  /** An empty outfit would wipe the look that is kept. */
  function saveLocalLook(): SavedLook | undefined {
    const { items } = look.value
    if (!items.length) return void showToast(say('lookEmpty'))
    return keep({
      v: 1,
      at: Date.now(),
      theme: theme.value.code,
      score: state.value.score,
      stars: stars.value,
      unlocked: items.length,
      brand: items.filter(({ brand }) => brand).length,
      slots: { ...state.value.picks },
      item_names: items.map(({ name }) => say(name)),
    })
  }

  async function send(own: SavedLook, before: SavedLook | undefined, quietly = false) {
    const { id, render_status } = bodyOf(await userApi.saveStyleLook(outfitOf(own), { quietly }))
    if (saved.value !== own) return
    keep({
      ...own,
      unsentOf: undefined,
      remote_id: id ?? before?.remote_id,
      render_status: render_status ?? before?.render_status ?? '',
      remote: true,
    })
  }

  const { busy: saving, run: saveLook } = useAction(async () => {
    const before = saved.value
    const own = saveLocalLook()
    if (!own) return
    try {
      await send(own, before)
      showToast(say('saveLookTitle'), { done: true })
    } catch {
      keep({ ...own, unsentOf: user.userInfo.id })
      showToast(say('saveLookLocalOnly'))
    }
  })
  /** The server knows what is worn on the profile, also from other phones. What it missed last time reaches it now. */
  async function catchUp() {
    const last = saved.value
    if (last?.unsentOf && last.unsentOf === user.userInfo.id) return send(last, last, true)
    const { look: worn } = bodyOf(await userApi.getCurrentStyleLook())
    if (!worn || saved.value !== last) return
    const { id, slots = {}, render_image, render_status, theme: code = '', score = 0, stars: count = 0 } = worn
    const facts = { v: 1 as const, at: 0, brand: 0, item_names: [], unlocked: wornPieces(slots).length, remote: true, remote_id: id }
    saved.value = { ...facts, slots: slots as Partial<Picks>, render_image, render_status, theme: code, score, stars: count }
  }
  onShow(() => getAccessToken() && void catchUp().catch(() => {}))

  async function requestLookRender() {
    if (!isDressing.value || render.value === 'submitting') return
    const { top, bottom } = state.value.picks
    const obstacle = !top ? 'reqNeedTop' : !bottom ? 'reqNeedBottom' : look.value.items.length < LEAST_PIECES ? 'reqNeedMore' : ''
    if (obstacle) return showToast(say(obstacle))
    asked = saveLocalLook()!
    const { slots, item_names } = asked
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
      if (requestId.value) stopAsking = every(ASK_MS, follow)
    } catch (error) {
      const { bizCode, message } = error as { bizCode?: number; message?: string }
      const isRefused = Number(bizCode) === REFUSED && !!message
      render.value = isRefused ? 'idle' : 'submitfail'
      if (isRefused) showToast(message)
    }
  }

  async function follow() {
    const request = extractList<StyleRequest>(await userApi.getStyleRequests()).find(({ id }) => id === requestId.value)
    const status = Number(request?.status ?? LOOK_STATUS.waiting)
    if (status === LOOK_STATUS.waiting) return
    render.value = status === LOOK_STATUS.drawing ? 'drawing' : status === LOOK_STATUS.refused ? 'refused' : 'success'
    if (status === LOOK_STATUS.drawing) return
    stopAsking()
    if (render.value === 'refused') return
    picture.value = resolveLookImage(request!.render_image)
    if (saved.value === asked) keep({ ...asked!, render_image: request!.render_image, render_status: READY })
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
    ...{ saved, render, picture, requestId, libraryCode, isHome, saving, settingHome },
    ...{ saveLook, requestLookRender, setAsHome, keep, showLibraryLook },
    canSetHome: computed(() => !!(lookId.value || requestId.value)),
  }
}
export type OwnLook = ReturnType<typeof useOwnLook>
