/** The dressed duck of the member, and the looks that were handed in to be drawn. */
import { computed, ref, shallowRef } from 'vue'
import { bodyOf } from '@/api/helpers'
import { userApi, type StyleLook, type StyleRequest } from '@/api/modules/user'
import { useUserStore } from '@/stores/user'
import { lookIn } from '@/subjects/members/style-look'
import { showToast } from '@/utils/dialog'
import { isPlainObject, recordOf, rowsOf } from '@/utils/fields'
import { t, type TextKey, sayIfKnown } from '@/utils/i18n'
import { reasonOr } from '@/utils/request'
import { readStorageSafe } from '@/utils/storage'
import { wornPieces } from '@/game-kit/wardrobe'

/** The dress-up game keeps the look here until the server has it. */
const SAVED_LOOK = 'style2_look_v1'
const LIVE = 2
const WAITING = 0

export const isUsable = ({ status, render_image }: StyleRequest) => Number(status) === LIVE && !!render_image
export const isNews = ({ is_read, status }: StyleRequest) => Number(is_read) === 0 && Number(status) !== WAITING
export const statusText = ({ status, status_text = '' }: StyleRequest) =>
  sayIfKnown(`profilePage.styleReqStatus${Number(status)}`, status_text)

/** That of another member on this phone is none of theirs. */
function savedLook(member: unknown): StyleLook | undefined {
  const saved = recordOf(readStorageSafe<unknown>(SAVED_LOOK, {})) as StyleLook & { of?: unknown }
  return isPlainObject(saved.slots) && [undefined, member].includes(saved.of) ? saved : undefined
}

export function useLooks() {
  const user = useUserStore()
  const look = shallowRef<StyleLook>()
  const requests = ref<StyleRequest[]>([])
  const unread = ref(0)
  const isOpen = ref(false)
  const isLoading = ref(false)
  /** Until the server has answered, nobody knows that there is none. */
  const isLookKnown = ref(false)
  const isListKnown = ref(false)
  let using = false

  const lookHint = computed(() => {
    const worn = wornPieces(look.value?.slots).length
    const hints: [holds: boolean, hint: TextKey][] = [
      [!!look.value?.render_image, 'profilePage.styleLookRenderHint'],
      [worn > 0, 'profilePage.styleLookLocalHint'],
      [isLookKnown.value, 'profilePage.styleLookEmpty'],
      [isLoading.value, 'profilePage.styleReqLoading'],
      [true, 'common.loadFailed'],
    ]
    const [, hint] = hints.find(([holds]) => holds)!
    return t(hint, { n: worn })
  })

  async function loadLook(): Promise<void> {
    try {
      look.value = lookIn(bodyOf(await userApi.getCurrentStyleLook({ quietly: true }))) ?? savedLook(user.userInfo.id)
      isLookKnown.value = true
    } catch {
      look.value ??= savedLook(user.userInfo.id)
    }
  }

  async function loadRequests(): Promise<void> {
    isLoading.value = true
    const body = await userApi.getStyleRequests({ quietly: true }).then(bodyOf, () => undefined)
    // A failed load keeps the rows.
    if (body) {
      requests.value = rowsOf(body.list) as StyleRequest[]
      isListKnown.value = true
    }
    unread.value = Number(body?.unread) || 0
    isLoading.value = false
  }

  async function toggleRequests(): Promise<void> {
    isOpen.value = !isOpen.value
    if (!isOpen.value) return
    if (!requests.value.length) await loadRequests()
    const news = requests.value.filter(isNews)
    if (!news.length) return
    await Promise.allSettled(news.map(({ id }) => userApi.readStyleRequest(id)))
    for (const request of news) request.is_read = 1
    unread.value = 0
  }

  async function wearRequest(request: StyleRequest): Promise<void> {
    if (!isUsable(request)) return showToast(t('profilePage.styleReqUseBlocked'))
    if (using) return
    using = true
    try {
      await userApi.useStyleRequest(request.id)
      showToast(t('profilePage.styleReqUseDone'), { done: true })
      look.value = { ...look.value, render_image: request.render_image }
      void loadLook()
    } catch (error) {
      showToast(reasonOr(error, t('profilePage.saveFailedRetry')))
    }
    using = false
  }

  return { look, lookHint, requests, unread, isOpen, isLoading, isListKnown, loadLook, loadRequests, toggleRequests, wearRequest }
}
