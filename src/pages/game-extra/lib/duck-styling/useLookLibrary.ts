/** Ready outfits of the server: to be worn in the game, or kept as one's own look. */
import { computed, ref, shallowRef } from 'vue'
import { bodyOf, extractList } from '@/api/helpers'
import { userApi } from '@/api/modules/user'
import { useAction } from '@/composables/useAction'
import { getAccessToken } from '@/utils/auth'
import { showToast } from '@/utils/dialog'
import { numberIn, recordOf, textOf } from '@/utils/fields'
import { handleGameStartError } from '@/game-kit/start-error'
import { textsOf } from '@/utils/i18n'
import { resolveLookImage } from '@/game-kit/look-pictures'
import { takeFailure } from '@/utils/request'
import { SLOT_NAMES } from './catalogue'
import type { Picks } from './score'
import type { DuckStyling } from './useDuckStyling'
import type { LookRequest } from './useLookRequest'
import { READY, type OwnLook } from './useOwnLook'

export interface LibraryLook {
  code: string
  sortOrder: number
  slots: Partial<Picks>
  theme: string
  imageUrl: string
}

export function useLookLibrary(game: DuckStyling, ownLook: OwnLook, request: LookRequest) {
  const say = textsOf('duckStylingPage')
  const isOpen = ref(false)
  const status = ref<'' | 'loading' | 'ready' | 'degraded'>('')
  const looks = shallowRef<LibraryLook[]>([])
  /** The theme whose outfits are shown. */
  const style = ref('')
  const chosenCode = ref('')
  /** The one that is the member's. */
  const ownCode = ref('')
  const chosen = computed(() => looks.value.find(({ code }) => code === chosenCode.value))

  async function loadLookLibrary() {
    if (status.value === 'loading' || status.value === 'ready') return
    status.value = 'loading'
    const rows = await userApi
      .getStyleLookLibrary()
      .then((answer) => extractList(answer))
      .catch(() => {
        // The sheet says it itself.
        takeFailure()
        return []
      })
    looks.value = rows
      .map((row) => ({
        code: textOf(row.code),
        sortOrder: numberIn(row, 'sort_order'),
        slots: recordOf(row.slots) as Partial<Picks>,
        theme: textOf(row.theme),
        imageUrl: resolveLookImage(textOf(row.image_url)),
      }))
      .filter(({ code }) => code)
      .sort((one, other) => one.sortOrder - other.sortOrder)
    status.value = looks.value.length ? 'ready' : 'degraded'
  }

  function open(code = '') {
    chosenCode.value = code
    style.value = ''
    isOpen.value = true
    void loadLookLibrary()
  }

  function wearLibraryLook() {
    if (!chosen.value) return
    if (!game.wear(chosen.value.slots)) return showToast(say('libWearBlocked'))
    isOpen.value = false
    showToast(say('libWearDone'))
  }

  const { busy: saving, run: setLibraryLookAsMine } = useAction(async () => {
    const entry = chosen.value
    if (!entry) return
    if (!getAccessToken()) return void handleGameStartError({ needLogin: true, message: say('needLogin') })
    try {
      const { id } = bodyOf(await userApi.saveStyleLook({ library_code: entry.code }))
      const before = ownLook.saved.value
      ownLook.keep({
        at: Date.now(),
        brand: 0,
        item_names: [],
        score: 0,
        stars: 0,
        ...before,
        v: 1,
        theme: entry.theme,
        slots: entry.slots,
        unlocked: SLOT_NAMES.filter((slot) => entry.slots[slot]).length,
        render_status: READY,
        render_image: entry.imageUrl,
        remote_id: id ?? before?.remote_id,
        remote: true,
        isUnsent: false,
      })
      request.showLibraryLook(id, entry.imageUrl)
      ownCode.value = entry.code
      showToast(say('libSetDone'), { done: true })
    } catch {
      showToast(say('libSetFail'))
    }
  })

  return {
    isOpen,
    status,
    looks,
    style,
    chosenCode,
    chosen,
    ownCode,
    saving,
    open,
    loadLookLibrary,
    wearLibraryLook,
    setLibraryLookAsMine,
    canWear: game.isDressing,
  }
}
export type LookLibrary = ReturnType<typeof useLookLibrary>
