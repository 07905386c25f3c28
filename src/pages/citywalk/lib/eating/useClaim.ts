/** Saying that a restaurant is one's own: whose it is now, and the papers that prove it. */
import { computed, reactive, ref, toRef, toRefs } from 'vue'
import { bodyOf, orMissing } from '@/api/helpers'
import { foodApi, type FoodShop, type ShopClaim } from '@/api/modules/food'
import { useAction } from '@/composables/useAction'
import { useKeptForm } from '@/composables/useKeptForm'
import { useRecord } from '@/composables/useRecord'
import { useUserStore } from '@/stores/user'
import { getAccessToken } from '@/utils/auth'
import { showToast } from '@/utils/dialog'
import { textIn } from '@/utils/fields'
import { textsOf } from '@/utils/i18n'
import { openLogin } from '@/utils/navigation'
import { isMobile } from '@/utils/phone'
import { uploadImageFile, type UploadError } from '@/utils/upload'
import { choosePictures } from '@/utils/upload/choose'
import { joined } from './food-shop'

const MOST_PROOFS = 6
export const sayOfClaim = textsOf('claimPage')
const say = sayOfClaim

/** The first that fails stops the rest, and says why. */
function useProofs() {
  const images = ref<string[]>([])
  const { busy: isSending, run: add } = useAction(async () => {
    if (!getAccessToken()) return void openLogin()
    for (const file of await choosePictures(MOST_PROOFS - images.value.length)) {
      const sent = await uploadImageFile(file, { scene: 'citywalk_food_claim' }).catch((error: UploadError) => error)
      const address = textIn(sent, 'url', 'path', 'fullUrl')
      if (!address) return showToast(textIn(sent, 'message') || say('uploadFailed'))
      if (!images.value.includes(address)) images.value = [...images.value, address]
    }
  })
  const remove = (index: number) => {
    images.value = images.value.filter((_, at) => at !== index)
  }
  return reactive({ images, most: MOST_PROOFS, tip: '', isSending, add, remove })
}

export function useClaim() {
  const id = ref(0)
  const user = useUserStore()
  const form = reactive({ contact_name: '', contact_mobile: '', subject_name: '', license_no: '', note: '' })
  const proofs = useProofs()
  const keptForm = useKeptForm()

  const {
    record: shop,
    state,
    open: load,
    reload,
  } = useRecord(async (shopId: number): Promise<FoodShop | undefined> => {
    const answer = bodyOf(await orMissing(foodApi.getFoodShop(shopId)))
    const found = answer.shop ?? (answer as Partial<FoodShop>)
    if (!found.id) return undefined
    const typed = reactive({ ...toRefs(form), images: toRef(proofs, 'images') })
    // Before it is filled in: another member begins without the name and number of this one.
    keptForm.keep(`food_claim_${shopId}`, typed, ...(Object.keys(typed) as (keyof typeof typed)[]))
    form.subject_name ||= found.brand?.name || found.name || ''
    form.contact_name ||= textIn(user.userInfo, 'nickname', 'real_name')
    form.contact_mobile ||= textIn(user.userInfo, 'mobile', 'phone')
    return joined(found)
  })
  function open(shopId: number): Promise<void> | void {
    id.value = shopId
    if (shopId) return load(shopId)
    state.value = 'missing'
  }

  const problem = computed(() => {
    if (!form.contact_name.trim()) return 'noContact'
    if (!isMobile(form.contact_mobile.trim())) return 'wrongMobile'
    if (!form.subject_name.trim()) return 'noSubject'
    return proofs.images.length ? '' : 'noProof'
  })

  const { busy, run: submit } = useAction(
    async () => {
      if (!getAccessToken()) return void openLogin()
      const hindrance = shop.value?.claim.block_reason || (problem.value && say(problem.value))
      if (hindrance) return showToast(hindrance)
      const typed = Object.fromEntries(Object.entries(form).map(([name, text]) => [name, text.trim()])) as typeof form
      const { message } = bodyOf(await foodApi.claimFoodShop(id.value, { ...typed, evidence_images: proofs.images }))
      keptForm.forget()
      const claim: ShopClaim = { status: 'pending', status_text: '', can_claim: false, is_mine: true }
      if (shop.value) shop.value = { ...shop.value, claim }
      showToast(message || say('submitted'), { done: true })
    },
    { unsaid: 'claimPage.failed', afterwards: reload },
  )

  return { id, shop, state, open, reload, form, proofs, problem, busy, submit }
}
