/** One cooperation and what the creator can do about it. After each step the record is loaded again: the server says how far it is. */
import { ref } from 'vue'
import { REFUSED } from '@/api/codes'
import { bodyOf, extractList, orMissing } from '@/api/helpers'
import { darenApi, type CooperationRecord } from '@/api/modules/daren'
import { useAction } from '@/composables/useAction'
import { usePageTimers } from '@/composables/usePageTimers'
import { useRecord } from '@/composables/useRecord'
import { confirmDialog, showToast } from '@/utils/dialog'
import { textsOf } from '@/utils/i18n'
import { isPlainObject } from '@/utils/fields'
import { logger } from '@/utils/log'
import { goBack } from '@/utils/navigation'
import { callPlatform } from '@/utils/platform'
import { isAlreadyTold, reasonOr } from '@/utils/request'
import { accepted, cooperationOf } from './cooperation'

const say = textsOf('darenCoopDetailPage')

/**
 * Functions, so that the words are looked up when the question is asked and not when the module
 * loads.
 */
const QUESTIONS = {
  accept: () => ({ title: say('confirmAccept'), note: say('acceptContent'), yes: say('accept'), no: say('notNow') }),
  reject: () => ({ title: say('confirmReject'), note: say('rejectContent'), yes: say('reject'), no: say('notNow'), danger: true }),
}

/**
 * `start` takes the page's parameters and opens the record; `respond`, `delivered` and `refused`
 * then work on what was loaded. The first two show the new status at once and let a reload follow,
 * so the page doesn't wait for the server to repeat what it has just accepted.
 */
export function useCooperation() {
  const { leave } = usePageTimers()
  const isDelivering = ref(false)
  const { record, state, open, reload } = useRecord(
    async (id: number) => {
      const answer: unknown = await orMissing(darenApi.getDarenCooperations({ id }), REFUSED.notThere)
      const { info, detail } = bodyOf(answer as { info?: unknown; detail?: unknown })
      // The array may be the answer itself or lie under `data`; without either, the empty list
      // makes `bare[0]` undefined.
      const bare: unknown[] = [answer, (answer as { data?: unknown } | undefined)?.data].find(Array.isArray) ?? []
      // Some servers answer with the list of all of them.
      const listed = extractList<CooperationRecord>(answer).find((each) => Number(each?.id) === id)
      // The order matters: a record sent alone comes first, then the row with this id, and only
      // then the first row of a bare array, whose id isn't compared. Null and other values that
      // are no plain object are passed over.
      const found = [info, detail, listed, bare[0]].find(isPlainObject) as CooperationRecord | undefined
      const cooperation = found && cooperationOf(found)
      // An empty status counts as 'active', which keeps the steps of a running cooperation open.
      return cooperation && { ...cooperation, status: cooperation.status || 'active' }
    },
    { failure: '加载合作详情失败:', keeps: true },
  )

  function start({ id: text = '' }: Record<string, string>): void {
    // '7' gives 7; a missing id, '0' and 'abc' all give 0. With text there, the page says that the
    // cooperation is missing; with none it shows a toast and goes back after 800 ms. Neither sends
    // a request.
    const id = Number.parseInt(text, 10) || 0
    if (id) return void open(id)
    if (text) {
      state.value = 'missing'
      return
    }
    showToast(say('missingId'))
    void leave(goBack, 800)
  }

  const { busy, run: respond } = useAction(async (action: 'accept' | 'reject') => {
    // Without a record, or when the question is declined, nothing is sent.
    if (!record.value || !(await confirmDialog(QUESTIONS[action]()))) return
    try {
      await darenApi.respondDarenCooperation(record.value.id, action)
    } catch (error) {
      logger.warn(action === 'accept' ? '接受合作失败:' : '拒绝合作失败:', error)
      if (!isAlreadyTold(error)) showToast(reasonOr(error, say('opFailedRetry')))
      // The record keeps its status, so the creator can still answer the offer.
      return
    }
    showToast(say(action === 'accept' ? 'acceptedToast' : 'rejectedToast'), { done: true })
    // Should it not load again, nobody is asked a second time.
    record.value = action === 'accept' ? accepted(record.value) : { ...record.value, status: 'rejected' }
    void reload()
  })

  function delivered(): void {
    isDelivering.value = false
    record.value = { ...record.value!, status: 'reviewing' }
    void reload()
  }

  /** The sheet stays while the work can still be handed in. */
  async function refused(): Promise<void> {
    // Awaited, because the next line judges by the status that the reload brings: the sheet stays
    // open for 'active' and closes for anything else.
    await reload()
    isDelivering.value = record.value?.status === 'active'
  }

  // Someone who backs out of the call, or a device that can't make one, causes no error on the
  // page.
  const call = () => callPlatform('makePhoneCall', { phoneNumber: record.value?.store_phone ?? '' }).catch(() => {})

  return { record, state, start, reload, busy, respond, isDelivering, delivered, refused, call }
}
