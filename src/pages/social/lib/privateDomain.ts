/** A merchant's customers, tags, rules and figures, as all pages about them show them. Nothing of it outlives the session. */
import { defineStore } from 'pinia'
import { computed, reactive, toRefs } from 'vue'
import { isRefused, REFUSED } from '@/api/codes'
import type {
  CustomerTag,
  PrivateDomainCustomer,
  PrivateDomainRule,
  PrivateDomainStatistics,
  PrivateDomainTag,
  WechatWorkStatus,
} from '@/api/modules/private-domain'
import type { Id, Pagination } from '@/api/types'
import { getEndedSessions, onSessionCleared } from '@/utils/auth'
import { logger } from '@/utils/log'
import { requestClient } from '@/utils/request'

/** Tags just given are known by their number alone. */
type Customer = Omit<PrivateDomainCustomer, 'tags'> & { tags?: (CustomerTag | string | Id)[] }

/**
 * Made anew at each call, because the lists are changed in place: a shared set of defaults would
 * carry the pushed tags and rules past a reset.
 */
const createLists = () => ({
  customers: [] as Customer[],
  tags: [] as PrivateDomainTag[],
  rules: [] as PrivateDomainRule[],
  statistics: {} as Partial<PrivateDomainStatistics>,
  currentCustomer: null as Customer | null,
  pagination: { currentPage: 1, pageSize: 20, total: 0, totalPages: 0 },
})

/** Some answers are wrapped once more. */
const unwrapped = <T,>(answer: unknown): T | undefined => ((answer as { data?: T } | null)?.data || answer || undefined) as T | undefined

/**
 * Finds the list whether it is the answer itself, stands in data, or is under "list" in either.
 * Without any list the result is empty and not undefined.
 */
function listIn<T>(answer: unknown): T[] {
  const body = unwrapped<T[] | { list?: T[] }>(answer)
  return Array.isArray(body) ? body : (body?.list ?? [])
}

export const usePrivateDomainStore = defineStore('privateDomain', () => {
  // The flags and the connection are no part of createLists, so reset leaves them alone.
  const state = reactive({ ...createLists(), loading: false, statisticsLoading: false, wechatWorkConnected: false })

  const reset = () => void Object.assign(state, createLists())
  // The connection belongs to the merchant too, so the end of the session clears it besides the
  // lists.
  onSessionCleared(() => {
    reset()
    state.wechatWorkConnected = false
  })

  /** What comes for a merchant who has left meanwhile is nobody's. */
  async function ask<T>(
    failure: string,
    answer: Promise<T>,
    keep: (answer: T) => void,
    flag?: 'loading' | 'statisticsLoading',
  ): Promise<T> {
    // Taken before the wait. If a session ends meanwhile, the count differs and keep is not
    // called, though the caller still gets the answer.
    const session = getEndedSessions()
    if (flag) state[flag] = true
    try {
      const got = await answer
      if (session === getEndedSessions()) keep(got)
      return got
    } catch (error) {
      // Who has no shop is led on: a fact, not a fault.
      if (isRefused(error, REFUSED.notAllowed)) logger.warn(failure, error)
      else logger.error(failure, error)
      // Thrown on after the log, so that callers can tell a failure from an answer; keep has not
      // changed the state when the request failed.
      throw error
    } finally {
      // Runs after a failure as well, or the page would go on loading for good.
      if (flag) state[flag] = false
    }
  }

  const add = <T,>(list: T[], answer: unknown) => {
    const made = unwrapped<T>(answer)
    if (made) list.push(made)
  }
  function replace<T extends { id: Id }>(list: T[], id: Id, answer: unknown) {
    // Nothing changes when the answer is empty or the id is not in the list, as findIndex then
    // gives -1.
    const [made, index] = [unwrapped<T>(answer), list.findIndex((one) => one.id === id)]
    if (made && index >= 0) list[index] = made
  }

  // The params come last and so win over the stored page. Without them the page last answered is
  // asked for again, such as page 3 with 10 a page.
  const fetchCustomers = (params: object = {}) =>
    ask(
      '获取客户列表失败:',
      requestClient.get('/private-domain/customers', {
        page: state.pagination.currentPage,
        per_page: state.pagination.pageSize,
        ...params,
      }),
      (answer) => {
        const body = unwrapped<{ list?: Customer[]; pagination?: Pagination }>(answer)
        // An answer without pagination resets it to page 1 with 20 a page and a total of 0, so
        // that no later request builds on an old page.
        const { current_page, per_page, total, last_page } = body?.pagination ?? { current_page: 1, per_page: 20, total: 0, last_page: 0 }
        state.customers = body?.list ?? []
        state.pagination = { currentPage: current_page, pageSize: per_page, total, totalPages: last_page }
      },
      'loading',
    )
  // fetchCustomers stores the answer and sets the loading flag already, so nothing is left to keep
  // here. A keyword in params would win over the first argument.
  const searchCustomers = (keyword: string, params: object = {}) => ask('搜索客户失败:', fetchCustomers({ keyword, ...params }), () => {})
  const getCustomerDetail = (id: Id) =>
    ask(
      '获取客户详情失败:',
      requestClient.get(`/private-domain/customers/${id}`),
      (answer) => {
        // An empty answer clears the customer shown before.
        state.currentCustomer = unwrapped<Customer>(answer) ?? null
      },
      'loading',
    )
  const updateCustomerTags = (customerId: Id, tag_ids: Id[]) =>
    ask('更新客户标签失败:', requestClient.post(`/private-domain/customers/${customerId}/tags`, { tag_ids }), (answer) => {
      // The tags are taken from the answer, not from the numbers sent. If it names none, the old
      // ones stay.
      const tags = unwrapped<Customer>(answer)?.tags
      if (!tags) return
      // The open customer is fetched by itself and may be another object than the one in the list,
      // so both are changed. It may also be null.
      for (const customer of [...state.customers, state.currentCustomer]) if (customer?.id === customerId) customer.tags = tags
    })
  const batchTagCustomers = (customer_ids: Id[], tag_ids: Id[]) =>
    ask('批量打标签失败:', requestClient.post('/private-domain/customers/batch-tag', { customer_ids, tag_ids }), () => {
      // The answer is not read: the numbers sent are added behind the tags each named customer
      // has, and other customers stay the same objects.
      state.customers = state.customers.map((customer) =>
        customer_ids.includes(customer.id) ? { ...customer, tags: [...(customer.tags ?? []), ...tag_ids] } : customer,
      )
    })

  const fetchTags = () =>
    ask('获取标签列表失败:', requestClient.get('/private-domain/tags'), (answer) => {
      state.tags = listIn(answer)
    })
  const createTag = (body: object) =>
    ask('创建标签失败:', requestClient.post('/private-domain/tags', body), (answer) => add(state.tags, answer))
  // The answer takes the place of the old tag as a whole; the fields are not merged.
  const updateTag = (id: Id, body: object) =>
    ask('更新标签失败:', requestClient.put(`/private-domain/tags/${id}`, body), (answer) => replace(state.tags, id, answer))
  // Only success is ever returned. A failure is thrown by ask before that line, and the tag then
  // stays in the list.
  async function deleteTag(id: Id) {
    await ask('删除标签失败:', requestClient.delete(`/private-domain/tags/${id}`), () => {
      state.tags = state.tags.filter((tag) => tag.id !== id)
      // A customer without tags keeps none: the optional call leaves the field undefined.
      for (const customer of state.customers) customer.tags = customer.tags?.filter((tag) => (tag as Partial<CustomerTag>).id !== id)
    })
    return { success: true }
  }

  const fetchRules = () =>
    ask('获取规则列表失败:', requestClient.get('/private-domain/rules'), (answer) => {
      state.rules = listIn(answer)
    })
  const createRule = (body: object) =>
    ask('创建规则失败:', requestClient.post('/private-domain/rules', body), (answer) => add(state.rules, answer))
  const updateRule = (id: Id, body: object) =>
    ask('更新规则失败:', requestClient.put(`/private-domain/rules/${id}`, body), (answer) => replace(state.rules, id, answer))
  // The new status is written only after the server has agreed, and it is the one that was passed
  // in, so the answer may be empty. activeRulesCount follows from it.
  const updateRuleStatus = (id: Id, status: PrivateDomainRule['status']) =>
    ask('更新规则状态失败:', requestClient.put(`/private-domain/rules/${id}/status`, { status }), () => {
      for (const rule of state.rules) if (rule.id === id) rule.status = status
    })
  // As with tags, a refusal is thrown and leaves the rule where it is.
  async function deleteRule(id: Id) {
    await ask('删除规则失败:', requestClient.delete(`/private-domain/rules/${id}`), () => {
      state.rules = state.rules.filter((rule) => rule.id !== id)
    })
    return { success: true }
  }

  const fetchStatistics = (params: object = {}) =>
    ask(
      '获取统计数据失败:',
      requestClient.get('/private-domain/statistics', params),
      (answer) => {
        // Replaced as a whole, so figures from an earlier answer do not mix with the new ones. An
        // empty answer leaves an empty object.
        state.statistics = unwrapped(answer) ?? {}
      },
      'statisticsLoading',
    )
  // Handed to the caller alone and not stored. An empty answer gives an empty list.
  const getDailyStats = async (days = 7) =>
    unwrapped(await ask('获取日统计数据失败:', requestClient.get('/private-domain/statistics/daily', { days }), () => {})) ?? []

  // Does not go through ask, because a failure is an answer here: it is neither thrown nor logged,
  // and counts as not connected.
  async function checkWechatWorkStatus(): Promise<void> {
    const session = getEndedSessions()
    const status = await requestClient.get('/private-domain/wechat-work/status').catch(() => undefined)
    const { connected, configured } = unwrapped<WechatWorkStatus>(status) ?? {}
    // Either of the two is enough: a connection that is configured but not connected gives true.
    // What comes after the session has ended is dropped, as in ask.
    if (session === getEndedSessions()) state.wechatWorkConnected = !!(connected || configured)
  }

  return {
    ...toRefs(state),
    customerCount: computed(() => state.customers.length),
    activeRulesCount: computed(() => state.rules.filter(({ status }) => status === 'enabled').length),
    tagCount: computed(() => state.tags.length),
    fetchCustomers,
    searchCustomers,
    getCustomerDetail,
    updateCustomerTags,
    batchTagCustomers,
    fetchTags,
    createTag,
    updateTag,
    deleteTag,
    fetchRules,
    createRule,
    updateRule,
    updateRuleStatus,
    deleteRule,
    fetchStatistics,
    getDailyStats,
    checkWechatWorkStatus,
    reset,
  }
})
