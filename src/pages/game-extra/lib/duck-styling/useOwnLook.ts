/** The member's own look, kept on this phone and by the server. */
import { onShow } from '@dcloudio/uni-app'
import { computed, ref, shallowRef } from 'vue'
import { bodyOf } from '@/api/helpers'
import { userApi } from '@/api/modules/user'
import { useAction } from '@/composables/useAction'
import { useUserStore } from '@/stores/user'
import { lookIn } from '@/subjects/members/style-look'
import { getAccessToken } from '@/utils/auth'
import { showToast } from '@/utils/dialog'
import { isPlainObject, recordOf, withoutNulls } from '@/utils/fields'
import { textsOf } from '@/utils/i18n'
import { readStorageSafe, writeStorageSafe } from '@/utils/storage'
import { wornPieces } from '@/game-kit/wardrobe'
import { SLOT_NAMES } from './catalogue'
import type { Picks } from './score'
import type { DuckStyling } from './useDuckStyling'

/** The profile reads it, too. */
const SAVED_LOOK = 'style2_look_v1'
/** A finished picture. Only this phone calls it so. */
export const READY = 3

export interface SavedLook {
  v: 1
  at: number
  theme: string
  /** Unknown of a look that another phone saved, where the server keeps its pieces alone. */
  score?: number
  stars?: number
  unlocked: number
  /** How many pieces are a brand's. */
  brand: number
  slots: Partial<Picks>
  item_names: string[]
  /** Whose it is: the next member on this phone has a look of their own. */
  of?: number
  /** The server has still to get it. */
  isUnsent?: boolean
  remote_id?: number
  render_status?: number | string
  remote?: boolean
  render_image?: string
}

function readSaved(): SavedLook | undefined {
  const record = recordOf(readStorageSafe<unknown>(SAVED_LOOK, {})) as unknown as SavedLook
  return isPlainObject(record.slots) ? record : undefined
}

export function useOwnLook({ state, theme, look, stars }: DuckStyling) {
  const say = textsOf('duckStylingPage')
  const user = useUserStore()
  const keptLook = shallowRef(readSaved())
  const saved = computed(() => (keptLook.value && [undefined, user.userInfo.id].includes(keptLook.value.of) ? keptLook.value : undefined))

  function keep(look: SavedLook) {
    const ownLook = (keptLook.value = { ...look, of: user.userInfo.id })
    writeStorageSafe(SAVED_LOOK, ownLook)
    return ownLook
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

  async function send(ownLook: SavedLook, before: SavedLook | undefined, quietly = false) {
    const { id, render_status } = bodyOf(await userApi.saveStyleLook(outfitOf(ownLook), { quietly }))
    if (saved.value !== ownLook) return
    keep({
      ...ownLook,
      isUnsent: false,
      remote_id: id ?? before?.remote_id,
      render_status: render_status ?? before?.render_status ?? '',
      remote: true,
    })
  }

  const { busy: saving, run: saveLook } = useAction(async () => {
    const before = saved.value
    const ownLook = saveLocalLook()
    if (!ownLook) return
    try {
      await send(ownLook, before)
      showToast(say('saveLookTitle'), { done: true })
    } catch {
      keep({ ...ownLook, isUnsent: true })
      showToast(say('saveLookLocalOnly'))
    }
  })
  /** Until the server has answered, a member may have one. */
  const isKnown = ref(!getAccessToken())
  /** The server knows what is worn on the profile, also from other phones. What it missed last time reaches it now. */
  async function catchUp() {
    const last = saved.value
    if (last?.isUnsent) return send(last, last, true)
    const worn = lookIn(bodyOf(await userApi.getCurrentStyleLook({ quietly: true })))
    isKnown.value = true
    if (!worn || saved.value !== last) return
    const { slots = {}, render_image, render_status, ...toldFacts } = worn
    // What the server leaves out of the look that was saved here, this phone still knows.
    const same = last && SLOT_NAMES.every((slot) => (last.slots[slot] || '') === (slots[slot] || '')) ? last : undefined
    const {
      id = same?.remote_id,
      theme: code = same?.theme ?? '',
      score = same?.score,
      stars: count = same?.stars,
    } = withoutNulls(toldFacts)
    const { at = 0, brand = 0, item_names = [] } = same ?? {}
    const facts = { v: 1 as const, of: user.userInfo.id, at, theme: code, score, stars: count, brand, item_names, remote: true }
    const looks = { slots: slots as Partial<Picks>, unlocked: wornPieces(slots).length, render_image, render_status }
    keptLook.value = { ...facts, ...looks, remote_id: id }
  }
  onShow(() => getAccessToken() && void catchUp().catch(() => {}))

  return { saved, isKnown, saving, saveLook, saveLocalLook, keep }
}
export type OwnLook = ReturnType<typeof useOwnLook>
