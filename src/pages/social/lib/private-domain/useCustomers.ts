/** A merchant's list of customers: what is looked for, and adding somebody by hand. */
import { computed, reactive, ref } from 'vue'
import { isRefused } from '@/api/codes'
import { CUSTOMER_KNOWN } from '@/api/codes/customer'
import { extractList } from '@/api/helpers'
import { privateDomainApi, type PrivateDomainCustomer } from '@/api/modules/private-domain'
import { useAction } from '@/composables/useAction'
import { useListPage } from '@/composables/useListPage'
import { usePageTimers } from '@/composables/usePageTimers'
import { onSessionChanged } from '@/composables/useSessionChange'
import { getAccessToken } from '@/utils/auth'
import { showToast } from '@/utils/dialog'
import { textOf } from '@/utils/fields'
import { textsOf } from '@/utils/i18n'
import { merchantOnly } from '@/subjects/merchants/merchant-only'
import { hushFailure } from '@/utils/request/failure-words'
import { usePrivateDomainStore } from '../privateDomain'
import { customerRow, matches } from './customers'

const say = textsOf('privateCustomersPage')
const NOTHING = { keyword: '', tag: 0, level: '', time: '' }
const TYPED_MS = 400
const EMPTY = { name: '', phone: '', wechat_id: '', notes: '' }

/** Only what was chosen is sent. */
const chosen = (wish: object) => Object.fromEntries(Object.entries(wish).filter(([, value]) => value))

/** A server may say it in words alone. */
const isKnown = (error: unknown) => isRefused(error, CUSTOMER_KNOWN) || textOf((error as Error | null)?.message).includes('已存在')

export function useCustomers() {
  const store = usePrivateDomainStore()
  const wish = reactive({ ...NOTHING })
  // They tell of their own failure in the log: the list is there without them.
  const loadTags = () => merchantOnly(store.fetchTags()).catch(() => {})
  onSessionChanged(() => getAccessToken() && loadTags())

  const list = useListPage<PrivateDomainCustomer>(
    (page) => {
      const { keyword, tag, level, time } = wish
      return merchantOnly(
        privateDomainApi.getCustomers({ page, per_page: 20, ...chosen({ keyword: keyword.trim(), tag_id: tag, level, time }) }),
      )
    },
    {
      // The server may not know these filters: pages of which nobody fits are passed over.
      read: (answer) => extractList<PrivateDomainCustomer>(answer).filter((customer) => matches(customer, { ...wish, keyword: '' })),
      failure: '获取客户列表失败:',
      beside: loadTags,
    },
  )
  const hasFilters = computed(() => !!(wish.tag || wish.level || wish.time || wish.keyword.trim()))
  /** What is typed narrows at once what has been loaded. */
  const rows = computed(() => list.items.value.filter((customer) => matches(customer, wish)).map(customerRow))

  /** A server that doesn't know level and time counts everybody: then those count who are shown, once all have come. */
  const total = computed(() => {
    if (!wish.level && !wish.time) return list.total.value
    return list.state.value === 'end' ? rows.value.length : 0
  })

  function choose(change: Partial<typeof NOTHING>) {
    if (Object.entries(change).every(([name, value]) => wish[name as keyof typeof NOTHING] === value)) return
    Object.assign(wish, change)
    void search()
  }

  const { later } = usePageTimers()
  let callOff = () => {}
  const isTyping = ref(false)
  function search() {
    callOff()
    isTyping.value = false
    return list.reset()
  }
  /** Who else fits is asked for once the typing rests. */
  function type(keyword: string) {
    wish.keyword = keyword
    callOff()
    isTyping.value = true
    callOff = later(TYPED_MS, () => {
      isTyping.value = false
      void list.refresh()
    })
  }
  /** That nobody fits is known only once the server has been asked. */
  const state = computed(() => {
    if (rows.value.length) return list.state.value
    if (isTyping.value || list.isRefreshing.value) return 'loading'
    return list.state.value === 'end' ? 'empty' : list.state.value
  })

  const isAdding = ref(false)
  const draft = reactive({ ...EMPTY })
  function openForm() {
    Object.assign(draft, EMPTY)
    isAdding.value = true
  }
  const { busy: isSaving, run: save } = useAction(async () => {
    const [name, phone, wechat_id, notes] = [draft.name, draft.phone, draft.wechat_id, draft.notes].map((text) => text.trim()) as [
      ...[string, string, string, string],
    ]
    if (!name) return showToast(say('addCustomerNameRequired'))
    if (!phone && !wechat_id) return showToast(say('addCustomerContactRequired'))
    try {
      await privateDomainApi.createCustomer({ name, phone, wechat_id, notes })
    } catch (error) {
      if (isKnown(error)) {
        hushFailure()
        showToast(say('addCustomerDup'))
        // Perhaps by the tap before, whose answer got lost.
        void list.refresh()
      }
      throw error
    }
    showToast(say('addCustomerSuccess'), { done: true })
    isAdding.value = false
    void list.refresh()
    void loadTags()
  })

  return {
    wish,
    rows,
    hasFilters,
    choose,
    type,
    search,
    reset: () => choose(NOTHING),
    state,
    total,
    loadMore: list.loadMore,
    isAdding,
    draft,
    isSaving,
    openForm,
    save,
  }
}
