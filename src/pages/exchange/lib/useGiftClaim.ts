/** Taking a gift: where it goes, and in which of the variants of the same price. */
import { computed, reactive, ref, shallowRef, watch } from 'vue'
import { GIFT_STATUS } from '@/api/codes/exchange'
import { bodyOf } from '@/api/helpers'
import { exchangeApi } from '@/api/modules/exchange'
import { userApi, type AddressRecord } from '@/api/modules/user'
import { useAction } from '@/composables/useAction'
import { useAddressPicker } from '@/composables/useAddressPicker'
import { useKeptForm } from '@/composables/useKeptForm'
import { getAccessToken } from '@/utils/auth'
import { showToast } from '@/utils/dialog'
import { t, type TextKey } from '@/utils/i18n'
import { orderAddress, regionText, streetIn } from '@/subjects/orders/order-address'
import { isReceiverPhone } from '@/utils/phone'
import { hushFailure } from '@/utils/request/failure-words'
import { requestKeys } from '@/utils/request-key'
import { isOpenValue, toDetailView, type ProductDetailView } from './detail/view'
import { chooseValues, readSpecGroups, specText } from './gift'
import type { SpecGroup } from './specs/groups'
import type { useGift } from './useGift'

/** What the member hears at once, before filling in an address in vain. */
const WARNINGS: Record<number, TextKey> = { [GIFT_STATUS.unpaid]: 'giftClaimPage.unpaid', [GIFT_STATUS.returned]: 'giftClaimPage.expired' }

export function useGiftClaim({ token, gift, status, problem: missing, isThere, mayExist, open: openGift }: ReturnType<typeof useGift>) {
  const warning = computed(() => (isThere.value && WARNINGS[status.value] ? t(WARNINGS[status.value]!) : ''))
  const noGift = computed(() => (mayExist.value ? '' : missing.value))
  const form = reactive({ name: '', phone: '', region: '', detail: '' })
  const groups = shallowRef<SpecGroup[]>([])
  const selection = ref<Record<string, string>>({})
  const shelf = shallowRef<ProductDetailView>()
  const isTaken = ref(false)
  const isClaimed = computed(() => isTaken.value || (!noGift.value && status.value === GIFT_STATUS.claimed))
  /** There is no gift, or somebody else was faster. */
  const problem = computed(
    () => noGift.value || (isClaimed.value && !isTaken.value && gift.value.is_receiver === false ? t('giftReceivePage.status_2') : ''),
  )
  /** From then on a missing or broken number is told beside its field. */
  const hasLeftPhone = ref(false)
  const phoneProblem = computed(() => {
    const phone = String(form.phone).trim()
    if (!hasLeftPhone.value || isReceiverPhone(phone)) return ''
    return t(phone ? 'giftClaimPage.phoneWrong' : 'giftClaimPage.phoneMissing')
  })

  /** The saved address that the fields were filled from. */
  const addressId = ref<number>()
  function fill(address: AddressRecord): void {
    const { id, receiver, phone } = orderAddress(address)
    addressId.value = id
    Object.assign(form, { name: receiver, phone, region: regionText(address), detail: streetIn(address) })
  }
  const picker = useAddressPicker(fill, { current: () => addressId.value })

  const keptForm = useKeptForm()
  /** As a whole: of two addresses no field must mix with those of the other. */
  const address = computed({ get: () => ({ ...form }), set: (typed) => void Object.assign(form, typed) })
  const keep = () => keptForm.keep(`gift_address_${token.value}`, reactive({ address }), 'address')
  /** Empty while the friend likes what the giver chose. */
  const liked = reactive({ variant: '' })
  const keptChoice = useKeptForm()

  /** Without an answer, or with none saved, the fields wait for the member; what has been typed meanwhile stays. */
  async function fillUsual(): Promise<void> {
    const usual = bodyOf(await userApi.getDefaultAddress().catch(() => void hushFailure())) as AddressRecord
    if (!usual.id || Object.values(form).some(Boolean)) return
    fill(usual)
    // It may be another one next time.
    keptForm.forget()
    keep()
  }

  async function open(giftToken?: string): Promise<void> {
    const opening = openGift(giftToken)
    if (token.value) {
      keep()
      keptChoice.keep(`gift_variant_${token.value}`, liked, 'variant')
    }
    await opening
    if (problem.value) return
    if (!isClaimed.value && getAccessToken()) void fillUsual()
    if (warning.value) showToast(warning.value)
  }
  // Whichever try brings the gift: what was chosen since stays.
  watch(
    () => gift.value.product?.id,
    (id) => id && !isClaimed.value && void loadSpecs(gift.value.product!),
  )

  /** Without an answer the gift stays in the variant that the giver chose. */
  async function loadSpecs({ id, source, sku_text }: { id: number; source: string; sku_text?: string }) {
    const product = await exchangeApi.getProductDetail(id, source === 'merchant' ? { source } : undefined, true).catch(() => undefined)
    groups.value = readSpecGroups(bodyOf(product))
    shelf.value = { ...toDetailView(bodyOf(product), source === 'merchant'), skuGroups: groups.value }
    selection.value = chooseValues(groups.value, liked.variant || sku_text)
  }

  const once = requestKeys()
  const { busy, run: take } = useAction(
    async () => {
      const [name, phone, region, detail] = [form.name, form.phone, form.region, form.detail].map((text) => String(text).trim())
      hasLeftPhone.value = true
      if (!name || !isReceiverPhone(phone!) || !region || !detail) return showToast(t('giftClaimPage.incomplete'))
      await exchangeApi.claimGift(
        token.value,
        once({
          consignee_name: name,
          consignee_phone: phone!,
          consignee_address: region + detail,
          detail_address: detail,
          sku_text: specText(groups.value, selection.value),
        }),
      )
      isTaken.value = true
      keptForm.forget()
      keptChoice.forget()
      showToast(t('giftClaimPage.done'))
    },
    { unsaid: 'giftClaimPage.failed' },
  )

  function choose(key: string, value: string): void {
    selection.value = { ...selection.value, [key]: value }
    liked.variant = specText(groups.value, selection.value)
  }

  /** What the giver chose lies ready, though the shop may have no more of it. */
  const isOpen = (group: SpecGroup, value: string) =>
    specText(groups.value, { ...selection.value, [group.key]: value }) === gift.value.product?.sku_text ||
    isOpenValue(shelf.value!, selection.value, group, value)

  return { form, groups, selection, isOpen, isClaimed, problem, warning, phoneProblem, hasLeftPhone, picker, busy, open, choose, take }
}
