/** What is typed into an address form, and saving it once. */
import { onUnload } from '@dcloudio/uni-app'
import { computed, reactive, ref } from 'vue'
import { userApi, type AddressDraft } from '@/api/modules/user'
import type { Region } from '@/components/common/RegionPicker.vue'
import { useAction } from '@/composables/useAction'
import { findAddress } from '@/composables/useAddressPicker'
import { useKeptForm } from '@/composables/useKeptForm'
import { endLoading } from '@/composables/useLoadTimeout'
import { usePageTimers } from '@/composables/usePageTimers'
import { phoneIn } from '@/subjects/orders/order-address'
import { showToast } from '@/utils/dialog'
import { isYes } from '@/utils/fields'
import { t, type TextKey } from '@/utils/i18n'
import { goBack } from '@/utils/navigation'
import { requestKeys } from '@/utils/request-key'
import { receiverOf, streetOf } from './addresses'

const emptyForm = () => ({
  name: '',
  phone: '',
  province: '',
  city: '',
  district: '',
  province_code: '',
  city_code: '',
  district_code: '',
  detail: '',
  is_default: false,
})

export type AddressForm = ReturnType<typeof emptyForm>
const FIELDS = Object.keys(emptyForm()) as (keyof AddressForm)[]

/** `findProblem` gives the key of what is wrong, `done` the key of the words after saving. */
export function useAddressForm(findProblem: (form: AddressForm) => TextKey | undefined, done: TextKey) {
  const form = reactive(emptyForm())
  const hasRegion = computed(() => !!(form.province || form.city || form.district))
  const { leave } = usePageTimers()
  const keptForm = useKeptForm()
  const once = requestKeys()
  let id: string | undefined
  /** Nobody may type over an address that is not there yet: saving would write blanks into it. */
  const isReady = ref(true)
  const isLoading = ref(false)
  endLoading(isLoading, false)
  const isMissing = ref(false)

  async function open(addressId?: string) {
    id = addressId
    isReady.value = !id
    if (!id) keptForm.keep('address', form, ...FIELDS)
    if (!id || isLoading.value) return
    isLoading.value = true
    const address = await findAddress(id).catch(() => null)
    isLoading.value = false
    isMissing.value = address === undefined
    // Two tries may both be answered: the later answer must not write over what is typed.
    if (!address || isReady.value) return
    isReady.value = true
    const { province = '', city = '', district = '', is_default } = address
    Object.assign(form, {
      phone: phoneIn(address),
      province,
      city,
      district,
      name: receiverOf(address),
      detail: streetOf(address),
      is_default: isYes(is_default),
    })
    keptForm.keep(`address_${id}`, form, ...FIELDS)
  }

  // What was changed and not saved would look as if it were stored; a new one waits.
  onUnload(() => id && keptForm.forget())

  const setRegion = (region: Region) => void Object.assign(form, region)

  /** Only the fields that the server keeps. */
  function body(): AddressDraft {
    const { name, phone, province, city, district, detail, is_default } = form
    return { consignee: name.trim(), phone, province, city, district, detail_address: detail.trim(), is_default }
  }

  const { busy: saving, run: save } = useAction(
    async () => {
      if (!isReady.value) return
      const problem = findProblem(form)
      if (problem) return showToast(t(problem))
      await (id ? userApi.updateAddress(id, body()) : userApi.addAddress(once(body())))
      keptForm.forget()
      showToast(t(done), { done: true })
      await leave(goBack)
    },
    { unsaid: 'addressEditPage.saveFail' },
  )

  const retry = () => open(id)

  return { form, saving, hasRegion, isReady, isLoading, isMissing, open, retry, setRegion, save }
}
