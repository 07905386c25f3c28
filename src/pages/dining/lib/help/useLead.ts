/** A form that a restaurant answers by phone: which shop it goes to, what is missing, and whether it arrived. */
import { ref } from 'vue'
import { bodyOf, storeIn } from '@/api/helpers'
import type { StoreRecord } from '@/api/modules/brand'
import { squareApi } from '@/api/modules/square'
import { useAction } from '@/composables/useAction'
import { useKeptForm } from '@/composables/useKeptForm'
import { firstStoreOf } from '@/composables/first-store'
import { storeOf } from '@/subjects/brands/store'
import { getAccessToken } from '@/utils/auth'
import { showToast } from '@/utils/dialog'
import { countOf, recordOf, textIn, textOf, type Foreign, type PlainRecord } from '@/utils/fields'
import { t } from '@/utils/i18n'
import { openLogin } from '@/utils/navigation'
import { reasonOr } from '@/utils/request'
import { readStorageSafe } from '@/utils/storage'

const READING_MS = 2400
const PHONE = /^1\d{10}$/
export const isPhone = (text: string): boolean => PHONE.test(text.trim())

/** `missing` tells the first thing that is wrong, empty for none. What is in `form` waits under `name` until it has been sent. */
export function useLead(
  name: string,
  form: Record<string, string | number>,
  missing: () => string,
  send: (storeId: number) => Promise<{ id?: number } | undefined>,
) {
  const storeId = ref(0)
  const storeName = ref('')
  /** Nobody reads group meals there: guests call. */
  const phoneOnly = ref('')
  const isPaused = ref(false)
  const isDone = ref(false)
  const keptForm = useKeptForm()
  const say = (words: string) => showToast(words, { duration: READING_MS })

  async function open(query: Record<string, string | undefined>) {
    const brandId = countOf(query.brand_id, query.merchant_id, query.homepage_id)
    const chosen = countOf(query.store_id) || (brandId ? 0 : countOf(readStorageSafe('last_store_id', 0)))
    // A day may have passed by the next time.
    const fields = Object.keys(form).filter((field) => !field.endsWith('_date'))
    keptForm.keep(`${name}_${chosen || `brand_${brandId}`}`, form, ...fields)
    storeId.value = chosen || (brandId && (await firstStoreOf(brandId)))
    if (!storeId.value) return
    const answer = await squareApi.getSquareStore(storeId.value, {}, true).catch(() => undefined)
    const store: Foreign<StoreRecord> = storeIn<StoreRecord>(answer) ?? {}
    storeName.value = textIn(store, 'store_name', 'name')
    isPaused.value = !!storeOf(store).paused
    phoneOnly.value = store.takes_group_meals === false ? textIn(store, 'phone', 'store_phone', 'phone_hotline') : ''
  }

  const { busy, run: submit } = useAction(async () => {
    const problem = missing()
    if (problem) return say(problem)
    if (!getAccessToken()) return void openLogin()
    try {
      const answer: unknown = await send(storeId.value)
      const { id, code, message } = { ...recordOf(answer), ...bodyOf<PlainRecord>(answer as PlainRecord) }
      // Whoever says nothing has taken it.
      isDone.value = (answer ?? '') === '' || !!id || Number(code) === 200
      if (isDone.value) keptForm.forget()
      else say(textOf(message) || t('diningHelp.failed'))
    } catch (error) {
      say(reasonOr(error, t('diningHelp.failed')))
    }
  })

  return { storeId, storeName, phoneOnly, isPaused, isDone, open, busy, submit }
}
